/*
 * Plays a level with a village, a coast and several rooms: straight to the lift, through the
 * houses and along the coast, and after thousands of random taps. The fixture's told stays empty
 * until the level reports something, which is what stops the random loops before expectEnd() is
 * asked.
 */
#include "../wholelevel.h"
#include "play.h"
#include "stage/clip.h"
#include "stage/random.h"

#include <algorithm>
#include <random>
#include <vector>

namespace {

using Level13_1 = Played<Level13_1Play>;

TEST_F(Level13_1, IsPlayedToItsEnd) {
    startAlone();
    leave();
    expectEnd(30);
}

TEST_F(Level13_1, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    player.run(60);  // until the lift has come, which nobody needs to take at once
    walk(byFarmer);
    act("farmers_house");
    act("ladder");
    act("album");
    player.run(2);
    player.tap(stage::Point{60, 1000});  // beside it
    player.run(2);
    act("ladder");
    act("leave_farmer");
    takeFlask();
    walk(byChief);
    act("chiefs_house");
    act("chief");
    act("chiefs_wife");
    act("leave_chief");
    walk(byBarrow);
    act("barrow");
    walk(westOfVillage);
    act("to_coast");
    walk(byRobot);
    act("robot");
    walk(byFire);
    act("campfire");
    act("campfire");
    walk(byDoor);
    act("fisherman_house_in");
    act("fisherman_paper");
    player.run(2);
    player.tap(stage::Point{60, 1000});
    player.run(2);
    act("fisherman_house_out");
    waitForFloor({"coast_floor"});
    goFor("to_village");
    waitForFloor({"village_floor"});
    leave();
    expectEnd(30);
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"flask"});
}

// Unlike the long test, which takes the ladder itself, this one taps the album from the room
// below, and goFor() has to lead him up.
TEST_F(Level13_1, OneTapOnTheAlbumLeadsUpToTheLoft) {
    startAlone();
    walk(byFarmer);
    act("farmers_house");
    ASSERT_TRUE(player.waitFor([&] { return canUse("leave_farmer"); }, 10, "the room"));
    player.run(2);  // until the view rests
    goFor("album");
    player.run(12);
    EXPECT_FALSE(player.find("hero")->visible) << "he looks at it";
    player.tap(stage::Point{60, 1000});  // beside it
    player.run(3);
    EXPECT_TRUE(canUse("album"));
}

/// From the left edge of the village, too, and one tap is enough.
TEST_F(Level13_1, TheLiftThatStillComesUpIsTaken) {
    startAlone();
    walk(westOfVillage);
    const auto* garden = dynamic_cast<const stage::Clip*>(player.find("bg2_garden"));
    // A frame beyond 1 shows the lift on its way. leave() would wait until it can be used; here
    // it's tapped without that wait.
    ASSERT_TRUE(player.waitFor([&] { return garden->currentFrame() > 1; }, patience, "the lift"));
    goFor("lift");
    expectEnd(40);
}

TEST_F(Level13_1, FinishesAfterThousandsOfRandomTaps) {
    startAlone({"flask"});
    std::minstd_rand chance{13};
    for (int i = 0; i < 4000 && told.empty(); ++i) {
        player.usesFinger = i >= 2000;
        // Braces fix the order, x before y, so a seed gives the same points. The factor 1.0 makes
        // doubles, as braces forbid narrowing an unsigned value.
        player.tap(stage::Point{chance() % 1920 * 1.0, chance() % 1080 * 1.0});
        player.run(0.3);
    }
    for (int tries = 0; tries < 20 && told.empty(); ++tries) {
        player.tap(stage::Point{20, 1060});  // beside whatever is open
        player.run(8);
        for (const char* way : {"ladder", "leave_farmer", "leave_herbalist", "leave_chief", "fisherman_house_out"}) {
            // While the way out of the farmer's house can be used he's already in the lower room,
            // and the ladder would take him up again. The std::string makes this compare letters,
            // not addresses.
            if (way == std::string("ladder") && canUse("leave_farmer")) continue;
            if (canUse(way)) player.tap(way);
            player.run(8);
        }
        // From the coast he first returns to the village, where the next line can look for the
        // lift.
        if (canUse("coast_floor")) walk(eastOfCoast), player.tap("to_village", 1), player.run(8);
        if (canUse("village_floor")) walk(byGarden), canUse("lift") && player.tap("lift");
        player.run(10);
    }
    expectEnd(30);
}

}  // namespace
