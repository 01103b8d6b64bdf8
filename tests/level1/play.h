/*
 * Holds the steps of the first level, which the tests join in their own order. freeTobrin comes
 * before the others, since the hero can't walk until he's out of the capsule; wakeOwl has to come
 * before leaveWithKey, for it brings the key down.
 */
#pragma once

#include "../levelplay.h"

struct Level1Play : LevelPlay {
    static constexpr const char* level = "level1";
    static constexpr double capsuleTime = 50;  // until the hero has climbed out
    static constexpr stage::Point beforeOwl{1420, 1000};

    explicit Level1Play(stage::Player& player) : LevelPlay(player, 20) {}

    void freeTobrin() {
        act("open_capsule", 40);
        waitForFloor({"floor"}, capsuleTime);
    }
    void findMedBot() {
        act("up_1");
        act("med_bot", 2);
    }
    void wakeOwl() {
        player.tap(beforeOwl);
        for (int i = 0; i < 2; ++i) {
            act("down_2");
            player.run(0.4);  // it still rolls
        }
        // With the 0.4 above, 2.2 seconds pass between the second push and the knock.
        player.run(1.8);
        act("knock_3", 0);
    }
    void leaveWithKey() {
        act("key");
        act("exit");
        waitForFloor({"floor"});
        act("exit");
    }

    void play() {
        act("button_skip");
        freeTobrin();
        findMedBot();
        wakeOwl();
        leaveWithKey();
    }
};
