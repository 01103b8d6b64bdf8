#include "../wholelevel.h"
#include "play.h"

namespace {

using Level4 = Played<Level4Play>;

TEST_F(Level4, IsPlayedToItsEnd) {
    startAlone();
    play();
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
