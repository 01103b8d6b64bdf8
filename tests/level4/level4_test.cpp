#include "../wholelevel.h"
#include "stage/random.h"

#include <algorithm>

namespace {

constexpr double patience = 60;
constexpr stage::Point atBlueBug{630, 950}, atOrangeBattery{900, 960}, atKeyBug{1340, 740}, atCrate{1690, 720},
    besideTheBox{200, 300};

struct Level4 : WholeLevel {
    Level4() : WholeLevel("level4") { stage::fixRandom(0.5); }
    ~Level4() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)); }
    void walk(stage::Point to) {
        const auto free = [&] {
            return player.find("lower_floor")->touchable || player.find("upper_floor")->touchable;
        };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.tap(to);
        player.run(2);
    }
    void lookIntoBox() {
        act("robot");
        player.run(2);
        player.tap(besideTheBox);
    }
    void wakeRobotAndLeave() {
        act("robot");
        walk(atCrate);
        act("exit");
        act("exit");
    }
};

TEST_F(Level4, IsPlayedToItsEnd) {
    startAlone();
    act("lift");
    act("battery_green");
    walk(atBlueBug);
    act("battery_blue");
    walk(atOrangeBattery);
    act("battery_orange");
    act("jump_up");
    act("battery_purple");
    walk(atKeyBug);
    lookIntoBox();
    act("key");
    wakeRobotAndLeave();
    expectEnd(10);
}

TEST_F(Level4, IsPlayedInTheMenusFromOneFileWithTheKeyFirst) {
    startInMenus();
    act("lift");
    act("jump_up");
    walk(atKeyBug);
    act("key");
    act("battery_purple");
    walk(atKeyBug);
    lookIntoBox();
    act("jump_down");
    act("battery_orange");
    walk(atBlueBug);
    act("battery_blue");
    act("battery_green");
    act("jump_up");
    walk(atKeyBug);
    act("robot");
    wakeRobotAndLeave();
    expectEnd();
}

}  // namespace
