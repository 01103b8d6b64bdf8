/*
 * Fetches the flask from the herbalist's house and then leaves by the lift. A walk may start on
 * the coast's or the village's floor, and leave() waits by the garden until the lift can be used.
 */
#pragma once

#include "../levelplay.h"

struct Level13_1Play : LevelPlay {
    static constexpr const char* level = "level13_1";
    // Places on the floors, in the scene.
    static constexpr stage::Point byFarmer{814, 830}, byHerbalist{604, 740}, byChief{1357, 739}, byBarrow{1180, 990};
    static constexpr stage::Point westOfVillage{170, 885}, byGarden{1380, 1040};
    static constexpr stage::Point eastOfCoast{1820, 921}, byRobot{1050, 1000}, byFire{1144, 884}, byDoor{1564, 785};

    explicit Level13_1Play(stage::Player& player) : LevelPlay(player, 60) {}

    void act(const char* what) {
        // Named in full, as a plain act() would call itself without end.
        LevelPlay::act(what);
        player.run(0.5);
    }
    void walk(stage::Point to) {
        waitForFloor({"coast_floor", "village_floor"});
        walkInScene(to);
    }
    void takeFlask() {
        walk(byHerbalist);
        act("herbalists_house");
        player.run(4);
        act("flask");
        act("leave_herbalist");
    }
    void leave() {
        walk(byGarden);
        ASSERT_TRUE(player.waitFor([&] { return canUse("lift"); }, patience, "the lift"));
        act("lift");
    }

    void play() {
        takeFlask();
        leave();
    }
};
