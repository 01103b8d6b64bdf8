/*
 * Plays level9_2 by the short way: he walks to the capsule, its button is pressed instead of the
 * blocks being solved, and the ending is skipped.
 */
#pragma once

#include "../levelplay.h"

struct Level9_2Play : LevelPlay {
    static constexpr const char* level = "level9_2";
    static constexpr stage::Point atCapsule{1050, 700}, onBridge{480, 880};

    explicit Level9_2Play(stage::Player& player) : LevelPlay(player, 60) {}

    void walk(stage::Point to) {
        waitForFloor({"floor"});
        player.tap(to);
        player.run(9);
    }
    void openCapsule() {
        walk(atCapsule);
        act("capsule_button");
    }

    void play() {
        openCapsule();
        act("button_skip");
    }
};
