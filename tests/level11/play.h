/*
 * Plays one level from start to end by tapping things on the stage and letting time pass, checking
 * on the way what can and can't be used. shoot() waits until a thing can be used, while shootAt()
 * fires without asking; sing(), remember() and catchMushrooms() build on them. play() sets the
 * order, and waitForPeace() separates its main stages by waiting until the shield can be used
 * again.
 */
#pragma once

#include "../levelplay.h"
#include "stage/clip.h"
#include "stage/random.h"

#include <initializer_list>

struct Level11Play : LevelPlay {
    static constexpr const char* level = "level11";
    static constexpr stage::Point leftBank{600, 520}, onBridge{960, 640}, hollow{1650, 420}, rightBank{1500, 820},
        nearExit{1700, 830};

    // The fixed random value is shared state outside this object: it's set here and replaced with
    // -1 by the destructor, so two such plays mustn't overlap.
    explicit Level11Play(stage::Player& player) : LevelPlay(player, 60) { stage::fixRandom(0.5); }
    ~Level11Play() { stage::fixRandom(-1); }

    void walk(stage::Point to) {
        waitForFloor({"floor"});
        player.tap(to);
        player.run(4);
    }
    void beginFight() {
        walk(leftBank);
        act("bridge");
        ASSERT_TRUE(player.waitFor([&] { return canUse("shield"); }, patience, "the magic form"));
    }
    /// A ball, until it has landed and the next one is ready.
    void shoot(const std::string& what, double seconds = 3.6) {
        // A failed ASSERT leaves this method alone, so its caller still goes on to the next step.
        ASSERT_TRUE(player.waitFor([&] { return canUse(what.c_str()); }, patience, what));
        shootAt(*player.find(what), seconds);
    }
    void shootAt(stage::DisplayObject& object, double seconds = 3.6) {
        player.tap(object.toRoot({object.pivotX, object.pivotY}));
        player.run(seconds);
    }

    void wakeButterfly() {
        shoot("butterfly");
        EXPECT_FALSE(canUse("butterfly"));
    }
    /// At the pace at which the melody is heard.
    void sing(std::initializer_list<int> stones) {
        ASSERT_TRUE(player.waitFor([&] { return canUse("stone1"); }, patience, "the stones"));
        // 0.6 seconds a stone instead of the usual 3.6: six stones and the pause take 6 * 0.6 +
        // 0.4 = 4 seconds.
        for (const int stone : stones) shootAt(*player.find("stone" + std::to_string(stone)), 0.6);
        player.run(0.4);
    }
    stage::DisplayObject* dot(int number) { return player.find("dot" + std::to_string(number)); }
    /// However many balls it takes.
    void chargeTree() {
        shoot("tree_activator");
        EXPECT_TRUE(player.waitFor([&] { return dot(1)->shown(); }, 6, "the lights"));
    }
    /// The last light while it's still shown, the others in the dark, faster than the balls follow.
    void remember(int dots) {
        EXPECT_TRUE(player.waitFor([&] { return dot(dots)->alpha == 1; }, 4, "the last light"));
        // The order matters: with 3 dots, dot 3 is hit first while it's lit, then, once dot 1 is
        // dark, dots 1 and 2 half a second apart.
        shootAt(*dot(dots));
        EXPECT_TRUE(player.waitFor([&] { return dot(1)->alpha == 0; }, 4, "the dark"));
        for (int i = 1; i < dots; ++i) shootAt(*dot(i), 0.5);
        EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 10, "the end of the round"));
        player.run(2);
    }
    void rememberTree() {
        chargeTree();
        remember(3);
        chargeTree();
        remember(4);
        chargeTree();
        remember(5);
    }
    stage::Clip* standingMushroom() {
        for (int i = 1; i <= 7; ++i) {
            auto* mushroom = dynamic_cast<stage::Clip*>(player.find("mushroom" + std::to_string(i)));
            // Up to frame 13 a mushroom counts as standing. The lowest number wins, and a missing
            // one is passed over, as the cast of null gives null.
            if (mushroom && mushroom->visible && mushroom->currentFrame() <= 13) return mushroom;
        }
        return nullptr;
    }
    /// Also those that hide are aimed at, as it happens.
    void catchMushrooms() {
        // The 80 rounds bound the loop, and one without a shot counts as well. The wait may also
        // end because the mushrooms are done or time is up, so the target is looked up anew.
        for (int shots = 0; shots < 80 && canUse("mushrooms"); ++shots) {
            player.waitFor([&] { return standingMushroom() || !canUse("mushrooms"); }, 20, "a mushroom");
            if (auto* mushroom = standingMushroom()) shootAt(*mushroom);
        }
        EXPECT_FALSE(canUse("mushrooms"));
    }
    void waitForPeace() {
        EXPECT_TRUE(player.waitFor([&] { return canUse("shield"); }, patience, "the rune"));
        player.run(3);
    }
    void driveOut() {
        shoot("shield");
        EXPECT_FALSE(canUse("shield"));
        walk(onBridge);
        EXPECT_FALSE(canUse("exit"));
        walk(hollow);
        EXPECT_TRUE(canUse("exit")) << "he has gone to the tree";
        walk(rightBank);
        walk(nearExit);
        act("exit");
    }

    void play() {
        player.run(12);
        EXPECT_FALSE(canUse("bridge")) << "he's too far away";
        beginFight();
        shoot("shield");
        wakeButterfly();
        waitForPeace();
        rememberTree();
        waitForPeace();
        shoot("shield");
        EXPECT_TRUE(canUse("shield")) << "the spirit has power left";
        catchMushrooms();
        waitForPeace();
        shoot("music_activator");
        player.run(5);
        sing({1, 3, 5, 6, 4, 2});
        waitForPeace();
        driveOut();
    }
};
