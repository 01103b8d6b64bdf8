#include "../wholelevel.h"
#include "stage/random.h"

#include <initializer_list>

namespace {

constexpr double patience = 60;
constexpr stage::Point leftBank{600, 520}, onBridge{960, 640}, hollow{1650, 420}, rightBank{1500, 820},
    nearExit{1700, 830};

struct Level11 : WholeLevel {
    Level11() : WholeLevel("level11") { stage::fixRandom(0.5); }
    ~Level11() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    bool open(const char* what) {
        const auto* area = player.find(what);
        return area && area->shown() && area->touchable;
    }
    void walk(stage::Point to) {
        ASSERT_TRUE(player.waitFor([&] { return open("floor"); }, patience, "the hero"));
        player.tap(to);
        player.run(4);
    }
    void beginFight() {
        walk(leftBank);
        act("bridge");
        ASSERT_TRUE(player.waitFor([&] { return open("shield"); }, patience, "the magic form"));
    }
    /// A ball, until it has landed and the next one is ready.
    void shoot(const std::string& what, double seconds = 3.6) {
        ASSERT_TRUE(player.waitFor([&] { return open(what.c_str()); }, patience, what));
        shootAt(*player.find(what), seconds);
    }
    void shootAt(stage::DisplayObject& object, double seconds = 3.6) {
        player.tap(object.toRoot({object.pivotX, object.pivotY}));
        player.run(seconds);
    }

    void wakeButterfly() {
        shoot("butterfly");
        EXPECT_FALSE(open("butterfly"));
    }
    void sing(std::initializer_list<int> stones) {
        for (const int stone : stones) shoot("stone" + std::to_string(stone), 1);
    }
    stage::DisplayObject* dot(int number) { return player.find("dot" + std::to_string(number)); }
    void chargeTree(int balls) {
        for (int ball = 0; ball < balls; ++ball) shoot("tree_activator");
        EXPECT_TRUE(player.waitFor([&] { return dot(1)->shown(); }, 2, "the lights"));
    }
    void remember(int dots) {
        EXPECT_TRUE(player.waitFor([&] { return dot(dots)->alpha == 1; }, 4, "the last light"));
        EXPECT_TRUE(player.waitFor([&] { return dot(dots)->alpha == 0; }, 4, "the dark"));
        for (int i = 1; i <= dots; ++i) shootAt(*dot(i));
        EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 10, "the end of the round"));
        player.run(2);
    }
    void rememberTree() {
        chargeTree(3);
        remember(3);
        chargeTree(2);
        remember(4);
        chargeTree(1);
        remember(5);
    }
    stage::Clip* standingMushroom() {
        for (int i = 1; i <= 7; ++i) {
            auto* mushroom = dynamic_cast<stage::Clip*>(player.find("mushroom" + std::to_string(i)));
            if (mushroom && mushroom->visible && mushroom->currentFrame() <= 13) return mushroom;
        }
        return nullptr;
    }
    /// Also those that hide are aimed at, as it happens.
    void catchMushrooms() {
        for (int shots = 0; shots < 80 && open("mushrooms"); ++shots) {
            player.waitFor([&] { return standingMushroom() || !open("mushrooms"); }, 20, "a mushroom");
            if (auto* mushroom = standingMushroom()) shootAt(*mushroom);
        }
        EXPECT_FALSE(open("mushrooms"));
    }
    void waitForPeace() {
        EXPECT_TRUE(player.waitFor([&] { return open("shield"); }, patience, "the rune"));
        player.run(3);
    }
    void driveOut() {
        shoot("shield");
        EXPECT_FALSE(open("shield"));
        walk(onBridge);
        EXPECT_FALSE(open("exit"));
        walk(hollow);
        EXPECT_TRUE(open("exit")) << "he has gone to the tree";
        walk(rightBank);
        walk(nearExit);
        act("exit");
        expectEnd();
    }
};

TEST_F(Level11, IsPlayedToItsEnd) {
    startAlone();
    player.run(12);
    EXPECT_FALSE(open("bridge")) << "he's too far away";
    beginFight();
    shoot("shield");
    wakeButterfly();
    waitForPeace();
    rememberTree();
    waitForPeace();
    shoot("shield");
    EXPECT_TRUE(open("shield")) << "the spirit has power left";
    catchMushrooms();
    waitForPeace();
    shoot("music_activator");
    player.run(5);
    sing({1, 3, 5, 6, 4, 2});
    waitForPeace();
    driveOut();
}

/// The other way round, with wrong notes, a round that's lost, and the bear.
TEST_F(Level11, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    beginFight();
    for (int ball = 0; ball < 8; ++ball) {
        shoot("bear");
        player.run(14);
    }
    sing({1, 3, 2, 3, 1, 3, 5});
    shoot("music_activator");
    EXPECT_FALSE(open("stone1")) << "the melody plays";
    sing({1, 3, 5, 6, 4, 2});
    EXPECT_TRUE(open("butterfly")) << "the other puzzles go on";
    wakeButterfly();
    waitForPeace();
    EXPECT_TRUE(player.waitFor([&] { return !standingMushroom(); }, 20, "none")) << "the next one stands long enough";
    EXPECT_TRUE(player.waitFor([&] { return standingMushroom(); }, 20, "a mushroom"));
    player.run(0.5);
    player.tap({1545, 813});
    player.run(3.6);
    EXPECT_TRUE(player.find("mushroom3")) << "a ball at the marker hits, and calls others";
    catchMushrooms();
    waitForPeace();
    chargeTree(3);
    player.run(10);
    shootAt(*dot(2));
    EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 30, "the lost round"));
    rememberTree();
    waitForPeace();
    driveOut();
}

}  // namespace
