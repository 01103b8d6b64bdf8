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
    climbDown();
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
