/*
 * Plays level 10 along fixed routes, through awkward moments, and at random. The fixed tests join
 * the steps of Level10Play, sometimes spelling one out to look at the level in between. Wanderer
 * knows no route: it first taps all over the screen, then visits whatever is usable until the
 * level reports its end. Its choices come from a seeded generator, so a run can be repeated.
 */
#include "../wholelevel.h"
#include "play.h"

#include <algorithm>
#include <initializer_list>
#include <random>
#include <vector>

namespace {

using Level10 = Played<Level10Play>;

/// Somebody who knows nothing: he goes here and there and taps what he can, until the level is over.
struct Wanderer : Level10 {
    struct Errand {
        stage::Point from;
        const char* what;
    };

    std::minstd_rand chance{10};

    // True when one of the floors can be used, which also tells in which place the hero is.
    bool atFloor(std::initializer_list<const char*> floors) {
        return std::ranges::any_of(floors, [&](const char* floor) { return canUse(floor); });
    }
    bool over() const { return !told.empty(); }
    // Time passes even when nothing could be tapped, so the loops that call this always move on.
    void tryIt(const char* what) {
        if (canUse(what)) player.tap(what);
        player.run(1);
    }
    // Works on its own copy of the list, since shuffling changes it. An errand may lead elsewhere,
    // as to_village does; the rest of the list is then dropped, because its places belong to the
    // floor he left.
    void runErrands(std::vector<Errand> errands, std::initializer_list<const char*> floors) {
        std::ranges::shuffle(errands, chance);
        for (const Errand& errand : errands) {
            if (over()) return;
            rest();
            if (!atFloor(floors)) return;
            walk(errand.from);
            tryIt(errand.what);
        }
    }
    /// Until he can do something again.
    void rest() {
        // The end of the level counts as free, or the last wait would run out its 180 seconds. The
        // ladder is here for the farmer's upper room, where neither a floor nor leave_farmer can
        // be used.
        const auto free = [&] {
            return over() || atFloor({"coast_floor", "village_floor", "village_floor_after", "chiefs_floor",
                                      "fisherman_house_out", "leave_farmer", "ladder"});
        };
        EXPECT_TRUE(player.waitFor(free, 180, "the hero"));
    }
    // Each round first gets him out of whatever house he's in, then runs the errands of the coast
    // or the village. The limit of 150 rounds turns a dead end into a failed test instead of an
    // endless one.
    void wander() {
        for (int round = 0; round < 150 && !over(); ++round) {
            rest();
            // The album without leave_farmer means that he's upstairs. The comma keeps both calls
            // under the condition.
            if (canUse("album") && !canUse("leave_farmer")) tryIt("ladder"), rest();
            if (canUse("fisherman_house_out")) tryIt("bucket"), rest(), tryIt("fisherman_house_out");
            if (canUse("leave_farmer")) {
                for (int talk = 0; talk < 3 && canUse("ask_farmer"); ++talk) tryIt("ask_farmer"), rest();
                tryIt("leave_farmer");
            }
            if (canUse("chiefs_floor")) {
                tryIt("take_salt"), rest();
                walk({1500, 660});
                tryIt("leave_chief");
            }
            if (canUse("coast_floor"))
                runErrands({{byFisherman, "ask_fisherman"},
                            {byFisherman, "fish"},
                            {byShore, "water"},
                            {byDoor, "fisherman_house_in"},
                            {eastOfCoast, "to_village"}},
                           {"coast_floor"});
            else if (atFloor({"village_floor", "village_floor_after"}))
                runErrands({{byGate, "exit"},
                            {byCrone, "ask_crone"},
                            {byHerbalist, "ask_herbalist"},
                            {byGarden, "weeds"},
                            {byWorms, "worms"},
                            {byPumpkin, "pumpkin"},
                            {byFarmer, "farmers_house"},
                            {byChief, "chiefs_house"},
                            {westOfVillage, "to_coast"}},
                           {"village_floor", "village_floor_after"});
        }
    }

    // At most 6 x 600 = 3600 taps, 0.3 seconds apart, come before the wandering. The level may
    // well end during them, so each loop also asks over.
    void playAtRandom(unsigned seed) {
        startAlone();
        chance.seed(seed);
        for (int burst = 0; burst < 6 && !over(); ++burst) {
            for (int i = 0; i < 600 && !over(); ++i) {
                // Braces fix the order of the two draws, x before y; without that a seed could
                // give other points elsewhere.
                player.tap(stage::Point{chance() % 1920 * 1.0, chance() % 1080 * 1.0});
                player.run(0.3);
            }
            player.tap(stage::Point{20, 1060});  // beside whatever is open
            player.run(2);
        }
        wander();
        expectEnd(30);
    }
};

TEST_F(Wanderer, FinishesAfterThousandsOfRandomClicks) {
    playAtRandom(10);
}

TEST_F(Wanderer, FinishesAfterThousandsOfRandomTouches) {
    player.usesFinger = true;
    playAtRandom(11);
}

TEST_F(Level10, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(60);
}

TEST_F(Level10, ChiefsDoorIsTriedAgainWhileTheCroneStillScolds) {
    startAlone();
    goToVillage();
    walk(byChief);
    act("chiefs_house");
    waitFree();
    // Tapped at once when he's free, without the half second that act would add, to fall into the
    // scolding.
    player.tap("chiefs_house");
    waitFree();
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level10, TheBrewGetsReadyWhileHeKnocks) {
    startAlone();
    goToVillage();
    getFlask();
    walk(byHerbalist);
    act("ask_herbalist");
    const auto* smoke = dynamic_cast<stage::Clip*>(player.find("green_smoke"));
    // Waits for a late frame of the smoke, so that the knock and the end of the brewing meet.
    ASSERT_TRUE(player.waitFor([&] { return smoke->currentFrame() > 140; }, 30, "the end of the smoke"));
    player.tap("ask_herbalist");
    player.run(2);
    waitFree();
    cleanGarden();
    // The weeds go only if he got the brew, so this shows that the badly timed knock didn't lose
    // it.
    EXPECT_FALSE(canUse("weeds")) << "he has no brew";
}

TEST_F(Level10, OneTapOnTheGardenLeadsOutOfTheChiefsHouseFromBesideHim) {
    startAlone();
    goToVillage();
    for (const char key : {'M', 'O', 'S', 'S', 'D'}) player.key(key, key);
    walk(byChief);
    act("chiefs_house");
    waitFree();
    act("chiefs_house");
    waitForFloor({"chiefs_floor"});
    player.run(2);  // until the view rests
    walk({1900, 562});
    // Makes sure that he really stands at the far side of the chief, or the single walk below
    // would prove nothing.
    ASSERT_GT(player.find("hero")->x, 1800);
    walk({1650, 930});
    waitForFloor({"village_floor"}, 20);
}

TEST_F(Level10, NoTapLeavesHimHiddenBehindTheOldStone) {
    startAlone();
    goToVillage();
    const stage::Rect hidden{680, 700, 110, 130};
    // The grid has 7 x 5 points and reaches past the hidden area at the left, right and bottom, so
    // it also tries taps that might send him in from beside it.
    for (double x = 640; x <= 820; x += 30)
        for (double y = 770; y <= 890; y += 30) {
            walk({x, y});
            EXPECT_FALSE(hidden.contains(player.find("hero")->position())) << x << ", " << y;
        }
}

TEST_F(Level10, IsPlayedInTheMenusFishFirstWithAllThatCanBeTried) {
    startInMenus();
    walk(byDoor);
    act("fisherman_house_in");  // it's locked
    getWormBank();
    act("ask_fisherman");  // he still has no worms
    goToVillage();
    walk(byGarden);
    act("weeds");  // the monster
    walk(byChief);
    act("chiefs_house");  // the crone scolds
    getFlask();
    // This is getBrew spelled out, to look at the closing door and at the bubble between the two
    // visits.
    walk(byHerbalist);
    act("ask_herbalist");
    waitFree();
    EXPECT_FALSE(canUse("ask_herbalist")) << "her door is still closing";
    act("ask_herbalist");
    player.run(2);
    EXPECT_TRUE(player.find("bubble_travnica_wait")->shown()) << "she brews";
    player.run(12);
    act("ask_herbalist");
    waitFree();
    cleanGarden();
    walk(byGarden);
    walk(byPumpkin);
    act("pumpkin");  // it's the farmer's
    getShovel();
    digWorms();
    goToCoast();
    giveWorms();
    goToVillage();
    player.run(5);
    // The fish goes to the crone before the pumpkin, the reverse of play, so the level must take
    // her gifts in either order.
    goToCoast();
    takeFish();
    goToVillage();
    giveToCrone();
    walk(byFarmer);
    act("farmers_house");
    act("ladder");
    act("album");
    player.run(2);
    player.tap(stage::Point{60, 1000});  // beside it
    player.run(2);
    act("ladder");
    // The ladder takes a while, and the tap outside the house is meant for the lower room.
    EXPECT_TRUE(player.waitFor([&] { return canUse("leave_farmer"); }, 20, "the way down"));
    player.tap(stage::Point{1500, 400});  // outside the house
    player.run(1);
    goToCoast();
    getWater();
    goToVillage();
    growPumpkin();
    takePumpkin();
    giveToCrone();
    player.run(30);
    getSalt();
    act("leave_chief");
    waitFree();
    // This is leave spelled out, with a look at the herbalist's door on the way to the gate.
    walk(byHerbalist);
    EXPECT_FALSE(canUse("ask_herbalist")) << "she's at the feast";
    walk(byGate);
    act("exit");
    expectEnd(60);
}

}  // namespace
