/*
 * Plays the short way through the level: skips the film, crosses the meadow to the far left and
 * takes the exit.
 */
#pragma once

#include "../levelplay.h"

struct Level12_1Play : LevelPlay {
    static constexpr const char* level = "level12_1";

    explicit Level12_1Play(stage::Player& player) : LevelPlay(player, 90) {}

    void walk(stage::Point to) {
        waitForFloor({"meadow"});
        player.tap(to);
        player.run(7);
    }
    void leave() {
        walk({250, 960});
        act("exit");
    }

    void play() {
        act("button_skip");
        leave();
    }
};
