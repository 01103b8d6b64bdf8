/*
 * Leads the hero leftwards over the river to the herbalist and the exit, with her bag as an extra.
 * Each walk() waits for the floor, taps and lets 4 seconds pass, without checking where he got to.
 */
#pragma once

#include "../levelplay.h"
#include "stage/random.h"

struct Level13Play : LevelPlay {
    static constexpr const char* level = "level13";
    static constexpr stage::Point atRiver{1060, 690}, beyondRiver{700, 560}, nearHerbalist{480, 500},
        nearExit{200, 470}, bag{421, 330};

    explicit Level13Play(stage::Player& player) : LevelPlay(player, 60) { stage::fixRandom(0.5); }
    ~Level13Play() { stage::fixRandom(-1); }

    void walk(stage::Point to) {
        waitForFloor({"floor"});
        player.tap(to);
        player.run(4);
    }
    void takeBag() {
        act("herbalist");
        player.run(1);
        EXPECT_FALSE(player.find("floor")->touchable) << "he listens";
        /* The floor can't be touched while he listens, so the wait inside walk() also waits out
           the talk. */
        walk(nearHerbalist);
        EXPECT_FALSE(player.find("herbalist")->touchable) << "she has told all";
        player.tap(bag);
        player.run(2);
    }
    void leave() {
        walk(nearExit);
        act("exit");
    }
    double heroX() { return player.find("hero")->x; }

    void play() {
        walk(atRiver);
        walk(beyondRiver);
        walk(nearHerbalist);
        takeBag();
        leave();
    }
};
