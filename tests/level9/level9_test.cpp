/*
 * Plays level 9 by the direct way, and again with detours and the secret. The errands come from
 * Level9Play, but the tests do much of the climbing and walking between them, so the order of the
 * lines matters: each relies on where the one before left the hero.
 */
#include "../wholelevel.h"
#include "play.h"

#include <vector>

namespace {

using Level9 = Played<Level9Play>;

TEST_F(Level9, IsPlayedToItsEnd) {
    startAlone();
    fallInside();
    takePitcher();
    act("climb_up");
    takeWater();
    waterSprout();
    act("way_up");
    expectEnd(patience);
}

TEST_F(Level9, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    walk("branch", besideSprout);
    act("red_eyes");
    act("way_up");  // too dry
    fallInside();
    walk("inside_to_web", besideWeb);
    act("touch_web");
    takePitcher();
    walk("inside", {620, 930});
    EXPECT_LT(player.find("hero")->x, 800) << "he stays behind the web";
    act("climb_up");

    takeWater();
    act("obelisk");
    act("flower");
    act("water");
    act("obelisk");                    // once more
    walk("branch_to_hole", atFlower);  // from where the butterfly flies into the web
    walk("branch_to_hole", besideSprout);
    act("hole");
    act("touch_web");
    walk("inside", {700, 960});
    act("climb_up");

    takeWater();
    waterSprout();
    // The direct way waters the sprout once before way_up; here a second watering must do no harm.
    takeWater();
    waterSprout();  // once more
    act("way_up");
    expectEnd(patience);
    // The whole list is compared, so the flower has to be in it exactly once, and nothing else.
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"flower"});
}

}  // namespace
