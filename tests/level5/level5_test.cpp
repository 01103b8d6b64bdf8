/*
 * Plays level5 to its end twice, first alone and then through the menus with a secret and many
 * side steps. Both runs weave visits to the neighbour between the other steps, since what can be
 * found there changes while the hero is away or after he has put something on the table. Checks in
 * between look at whether things can be touched or are shown.
 */
#include "../wholelevel.h"
#include "play.h"

#include <vector>

namespace {

using Level5 = Played<Level5Play>;

TEST_F(Level5, IsPlayedToItsEnd) {
    startAlone();
    callMagnet();
    const auto waits = [&] { return player.find("platform")->touchable; };
    EXPECT_TRUE(player.waitFor(waits, patience, "the magnet"));
    // The first call is left to lapse on purpose, so the magnet has to be called again.
    EXPECT_TRUE(player.waitFor([&] { return !waits(); }, patience, "the magnet's impatience"));
    callMagnet();
    act("platform");

    visitNeighbour();
    EXPECT_FALSE(player.find("table")->touchable) << "nobody has put anything on it";
    leaveNeighbour();
    const auto remembers = [&] { return player.find("bg2_bottle_waits_bubble")->visible; };
    EXPECT_TRUE(player.waitFor(remembers, 15, "the thought of the way back"));
    player.run(0.1);
    EXPECT_TRUE(player.find("floor_wet")->touchable) << "he can go while he thinks";
    useTable();
    visitNeighbour();
    goFor("water");  // one tap leads out to it, and another back to the table
    EXPECT_TRUE(player.waitFor([&] { return player.find("item_bottle_full"); }, patience, "the water"));
    waitForFloor({"floor_wet"});
    goFor("table");
    const auto* given = player.find("bg2_tobrin_put_full_bottle");
    EXPECT_TRUE(player.waitFor([&] { return given->visible; }, patience, "the gift"));
    leaveNeighbour();
    useTable();
    climbToPump();
    climbDown();
    leave();
    expectEnd();
}

TEST_F(Level5, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    callMagnet();
    walk(onPlatform);  // where it takes them by itself

    climbToPump();
    climbDown();
    walk(atExit);
    act("exit");
    visitNeighbour();
    act("hatch");
    act("battery");
    for (const char* poster : {"cook_poster", "portrait"}) {
        act(poster);
        player.run(1);
        // Tapped beside it to put the poster away before he walks on.
        player.tap(besidePoster);
        walk(atTable);
    }
    leaveNeighbour();
    visitNeighbour();
    act("hatch");  // takes the bottle as the table does
    walk(atTable);
    EXPECT_FALSE(player.find("strange_thing")->shown()) << "it comes while he's away";
    leaveNeighbour();
    // Only this return finds the strange thing there to be tapped.
    visitNeighbour();
    act("strange_thing");
    leaveNeighbour();
    walk(atWater);
    act("water");
    visitNeighbour();
    walk(atUpperPipe);
    act("hatch");  // gives it back
    leaveNeighbour();
    useTable();
    climbToPump();
    climbDown();
    visitNeighbour();
    leaveNeighbour();
    leave();
    expectEnd();
    // Compared as a whole list, so a second or a repeated secret would fail too.
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"strange_thing"});
}

}  // namespace
