/*
 * Plays level 7: up to the platform for the robots' note and the rod, down to the road, through
 * the pipe door and on to the ring lock. walk() is told which floor it needs and waits for that
 * one. breakOut() is the whole way from the platform to the end, so a test can enter there after
 * its own beginning. Only tapRing() depends on timing, and it reads the ring's rotation for that.
 */
#pragma once

#include "../levelplay.h"
#include "engine/util.h"
#include "game/level7/objects/ringlock.h"

struct Level7Play : LevelPlay {
    static constexpr const char* level = "level7";
    static constexpr stage::Point atStick{1130, 880}, atDoor{1400, 880}, atBlock{1200, 880}, atLights{640, 520},
        besideTheLock{200, 300}, onTheLocksBox{960, 740};
    static constexpr double moveTime = 1.1;  // of the lock's carriage

    explicit Level7Play(stage::Player& player) : LevelPlay(player, 60) {}

    void walk(const char* floor, stage::Point to) {
        waitForFloor({floor});
        player.tap(to);
        player.run(5);
    }
    /// They give their note when the lights in the corners of their panel shine.
    void wakeFlyRobots() {
        walk("platform_floor", atLights);
        act("fly_robots");
        for (const char* light : {"light_0", "light_2", "light_4", "light_6"}) act(light);
        act("robots_note");
    }
    void throwStick() {
        act("box");
        act("stick_above");
    }
    void openPipe() {
        walk("road", atStick);
        act("stick_below");
        walk("road", atDoor);
        act("pipe_door");
    }
    /// Taps while the ring's lamp is under the carriage, or far from it.
    void tapRing(int ring, bool right) {
        // Rings count from 1 here, as in the names of their objects, while ringlock::speed() is
        // asked from 0 on.
        const auto* circle = player.find("ring_" + std::to_string(ring));
        // A bar of 0.5, and not 0, keeps a right tap away from the edge of the lamp's reach.
        const auto isNear = [&] { return ringlock::nearness(circle->rotation * Util::TO_DEGREES) > 0.5; };
        ASSERT_TRUE(player.waitFor([&] { return isNear() == right; }, patience, "the ring"));
        // Below 0.5 the lamp may still be partly in reach; the short wait carries one that is just
        // leaving further off.
        if (!right) player.run(0.2);
        act("lock_button");
        // The carriage has to finish its move before the next ring is tapped.
        player.run(moveTime);
    }
    void openLock() {
        walk("road", atBlock);
        act("ring_lock");
    }
    void leaveByPipe() {
        walk("road", atDoor);
        act("pipe_door");
    }
    /// From the platform, once the rod lies below.
    void breakOut() {
        act("ride_down");
        openPipe();
        // openPipe() has already used the door once, with the rod. It's used again before the
        // pipe's end.
        act("pipe_door");
        act("pipe_end");
        openLock();
        player.run(4);
        for (int ring = 1; ring <= ringlock::rings; ++ring) tapRing(ring, true);
        leaveByPipe();
    }

    void play() {
        act("ride_up");
        wakeFlyRobots();
        throwStick();
        breakOut();
    }
};
