/*
 * Plays level 5 as a chain of errands, each of which ends where the next can begin. play() gives
 * their order; they're built from walk(), which waits for a floor, taps a point and lets time
 * pass, and from the inherited act(), which uses a thing by its name. The constructor fixes the
 * random number at 0.5 and the destructor hands over -1, so the setting lasts as long as the
 * object.
 */
#pragma once

#include "../levelplay.h"
#include "stage/random.h"

struct Level5Play : LevelPlay {
    static constexpr const char* level = "level5";
    static constexpr stage::Point nearButton{600, 860}, nearPlatform{480, 870}, onPlatform{230, 870};
    static constexpr stage::Point atStairs{960, 960}, atWater{1240, 960}, atPipe{1400, 960}, atExit{1700, 960};
    static constexpr stage::Point atPump{1480, 420}, atUpperStairs{1150, 400}, atTable{500, 430}, atUpperPipe{260, 430};
    static constexpr stage::Point besidePoster{100, 700};

    explicit Level5Play(stage::Player& player) : LevelPlay(player, 60) { stage::fixRandom(0.5); }
    ~Level5Play() { stage::fixRandom(-1); }

    void walk(stage::Point to) {
        // The walk's end isn't watched: the fixed run of 4 has to be enough for the way, or the
        // next act() begins too early.
        waitForFloor({"quay", "floor_wet", "floor_dry", "floor_up_left", "floor_up_right"});
        player.tap(to);
        player.run(4);
    }

    void callMagnet() {
        walk(nearButton);
        act("button");
        walk(nearPlatform);
    }
    // Ends at the table, so that act("table") can follow directly. The hero stays above until
    // leaveNeighbour() is called.
    void visitNeighbour() {
        walk(atPipe);
        act("crawl_up");
        walk(atTable);
    }
    void leaveNeighbour() {
        walk(atUpperPipe);
        act("crawl_down");
    }
    void useTable() {
        visitNeighbour();
        act("table");
        leaveNeighbour();
    }
    /// A full bottle for a valve.
    void trade() {
        // useTable() climbs up and comes down again each time, so the table is used once on each
        // of two visits, not twice in a row.
        walk(atWater);
        act("water");
        useTable();
        useTable();
    }
    void climbToPump() {
        walk(atStairs);
        act("climb_up");
        walk(atPump);
        act("pump");
    }
    void climbDown() {
        walk(atUpperStairs);
        act("climb_down");
    }

    void leave() {
        walk(atExit);
        act("exit");
        act("exit");
    }

    void play() {
        callMagnet();
        act("platform");
        visitNeighbour();
        leaveNeighbour();
        useTable();
        visitNeighbour();
        act("strange_thing");
        leaveNeighbour();
        trade();
        climbToPump();
        climbDown();
        leave();
    }
};
