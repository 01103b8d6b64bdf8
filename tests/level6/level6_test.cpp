#include "../wholelevel.h"
#include "play.h"

namespace {

using Level6 = Played<Level6Play>;

TEST_F(Level6, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(patience);
}

TEST_F(Level6, IsPlayedInTheMenusFromOneFileWithAllDetours) {
    startInMenus();
    visitCrab();  // it gets its mushroom
    visitCrab();
    climbUp();
    climbUp();
    walk(atShyMushroom);
    act("shy_mushroom");
    useLab();
    player.tap(besideThePanel);
    act("display");
    player.run(1);
    player.tap(besideThePanel);
    goFor("green_mushroom");  // he climbs down to it
    const auto* wish = player.find("wish_for_red_bubble");
    EXPECT_TRUE(player.waitFor([&] { return wish->visible; }, patience, "his thought of a red one"));
    climbUp();
    brewFlask();
    climbDown();
    visitCrab();
    pourFlask();
    climbUp();
    climbDown();
    visitCrab();
    crossPit();
    climbUp();  // the lift waits
    climbDown();
    walk(atButton);
    act("lift");
    climbDown();  // alone, when the robot is upstairs
    climbUp();
    walk({1080, 340});
    walk(atTeleport);
    act("teleport");
    expectEnd(patience);
}

}  // namespace
