/*
 * Plays level9 as one fixed chain in which each helper waits until he can walk on the floor it
 * names, sends him there, and then waits for the thing it taps.
 */
#pragma once

#include "../levelplay.h"

struct Level9Play : LevelPlay {
    static constexpr const char* level = "level9";
    static constexpr stage::Point rottenEnd{1600, 710}, besideSprout{1290, 690}, atPool{560, 790}, atBank{300, 870},
        atFlower{870, 690}, besideWeb{1100, 960};

    explicit Level9Play(stage::Player& player) : LevelPlay(player, 60) {}

    void walk(const char* floor, stage::Point to) {
        waitForFloor({floor});
        player.tap(to);
        /* His arrival isn't checked; this gives him time for it, and the act() that follows waits
           up to 60 more. */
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

    void play() {
        fallInside();
        takePitcher();
        act("climb_up");
        takeWater();
        act("obelisk");
        act("flower");
        act("water");
        waterSprout();
        act("way_up");
    }
};
