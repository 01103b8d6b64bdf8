#include "../wholelevel.h"

namespace {

constexpr double patience = 60;
constexpr stage::Point rottenEnd{1600, 710}, besideSprout{1290, 690}, atPool{560, 790}, atBank{300, 870},
    atFlower{870, 690}, besideWeb{1100, 960};

struct Level9 : WholeLevel {
    Level9() : WholeLevel("level9") {}

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(const char* floor, stage::Point to) {
        const auto free = [&] { return player.find(floor) && player.find(floor)->touchable; };
        ASSERT_TRUE(player.waitFor(free, patience, floor));
        player.tap(to);
        player.run(9);
    }
    void fallInside() {
        walk("branch", rottenEnd);
        act("rotten_wood");
    }
    void takePitcher() {
        walk("inside_to_web", besideWeb);
        act("pitcher");
    }
    void takeWater() {
        walk("branch_to_hole", atPool);
        act("water");
    }
    void waterSprout() {
        walk("branch_to_hole", besideSprout);
        act("way_up");
    }
};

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
    takeWater();
    waterSprout();  // once more
    act("way_up");
    expectEnd(patience);
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"flower"});
}

}  // namespace
