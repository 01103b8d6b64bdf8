#pragma once

#include "stage/player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <initializer_list>
#include <string>
#include <utility>

/// What a player does in a level, step by step: for the level's own test, and for the one that plays the whole game.
/// Each has `play()`, which leads from the level's start to its end and takes its secret along.
struct LevelPlay {
    /// How long a player waits, at most, for what a step needs.
    LevelPlay(stage::Player& player, double patience) : player(player), patience(patience) {}
    LevelPlay(const LevelPlay&) = delete;

    void act(const std::string& what, double seconds) { EXPECT_TRUE(player.tap(what.c_str(), seconds)) << what; }
    void act(const std::string& what) { act(what, patience); }
    /// Taps a thing that he still has to walk to.
    void goFor(const char* what) {
        const auto* thing = player.find(what);
        ASSERT_TRUE(thing) << what;
        const stage::Point middle = thing->toRoot({});
        player.tap({std::clamp(middle.x, 5.0, stage::designWidth - 5), middle.y});
    }
    bool canUse(const std::string& what) const {
        const auto* object = player.find(what);
        return object && object->shown() && object->touchable;
    }

    /// Until the hero can walk on one of these.
    void waitForFloor(std::initializer_list<const char*> floors, double seconds) {
        const auto free = [&] { return std::ranges::any_of(floors, [&](const char* floor) { return canUse(floor); }); };
        EXPECT_TRUE(player.waitFor(free, seconds, "the hero"));
    }
    void waitForFloor(std::initializer_list<const char*> floors) { waitForFloor(floors, patience); }
    /// Taps a place in the hero's scene, wherever that's seen now, and waits until he stands.
    void walkInScene(stage::Point to) {
        const auto* hero = player.find("hero");
        player.tap(hero->parent()->to(*hero->root(), to));
        player.run(0.5);
        player.waitFor([&, x = -1.0]() mutable { return std::exchange(x, hero->x) == hero->x; }, 20, "his walk");
    }

    stage::Player& player;
    const double patience;
};
