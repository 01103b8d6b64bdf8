#include "../wholelevel.h"
#include "play.h"
#include "stage/clip.h"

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
    walk({1080, 340});
    player.tap(atMushroom);
    player.run(0.4);
    player.tap(atLab);  // calls him back before he's at the pipe
    player.run(3);
    EXPECT_TRUE(canUse("laboratory_floor"));
    EXPECT_EQ(dynamic_cast<stage::Clip*>(player.find("tobrin_stows_flask"))->currentFrame(), 1) << "it's in his hand";
    climbDown();
    waitForFloor({"lower_floor"});
    player.tap(atLab);  // one tap leads back into the dark
    waitForFloor({"laboratory_floor"});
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
