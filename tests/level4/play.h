/*
 * Holds the places and the recurring steps from which the tests of level4 are put together, and in
 * play() the whole way through it. The constructor fixes the random numbers, so the level behaves
 * alike each time.
 */
#pragma once

#include "../levelplay.h"
#include "stage/random.h"

struct Level4Play : LevelPlay {
    static constexpr const char* level = "level4";
    static constexpr stage::Point atBlueBug{630, 950}, atOrangeBattery{900, 960}, atKeyBug{1340, 740},
        atCrate{1690, 720}, besideTheBox{200, 300}, onTheBox{960, 580};

    explicit Level4Play(stage::Player& player) : LevelPlay(player, 60) { stage::fixRandom(0.5); }
    ~Level4Play() { stage::fixRandom(-1); }

    void walk(stage::Point to) {
        /* Either floor will do, since the same step is used below and above. */
        waitForFloor({"lower_floor", "upper_floor"});
        player.tap(to);
        player.run(2);
    }
    void lookIntoBox() {
        act("robot");
        player.run(2);
        player.tap(onTheBox);
        player.run(0.1);
        const auto* cover = player.find("box_cover");
        /* The filter is looked for 0.1 s after the tap, and on the parent as well, since either
           may carry it. */
        EXPECT_TRUE(cover->filter || cover->parent()->filter) << "it refuses while something is missing";
        player.run(1);
        player.tap(besideTheBox);
    }
    void wakeRobotAndLeave() {
        act("robot");
        walk(atCrate);
        act("exit");
        act("exit");
    }

    void play() {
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
    }
};
