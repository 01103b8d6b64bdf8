/*
 * Plays the level from the first tap to the last picture in one fixed order. A typical step calls
 * go, which waits for a ground to take taps, taps a point there and lets time pass, and then act,
 * which comes from LevelPlay, on a thing by name. The hero's place carries over from step to step:
 * rideUp and dive lead on to the next ground, leaveWater and rideDown lead back.
 */
#pragma once

#include "../levelplay.h"

struct Level14_1Play : LevelPlay {
    static constexpr const char* level = "level14_1";
    static constexpr stage::Point atTable{330, 1030}, atLeftValve{850, 1030}, atRightValve{1140, 1030},
        atLiftBelow{1500, 1030}, atRocket{560, 1040};
    static constexpr stage::Point atLiftAbove{1420, 665}, atCrab{640, 660}, atAquaDoor{1730, 665};
    static constexpr stage::Point toTheLeft{500, 300}, toTheCrab{1150, 400}, toThePipe{1250, 380},
        underTheHook{1050, 300};

    explicit Level14_1Play(stage::Player& player) : LevelPlay(player, 90) {}

    // A failed wait returns from go alone, since ASSERT_TRUE leaves just the function it stands
    // in; the caller still goes on to its act. Arrival isn't checked, so seconds has to cover the
    // way.
    void go(const char* ground, stage::Point to, double seconds = 7) {
        ASSERT_TRUE(player.waitFor([&] { return canUse(ground); }, patience, ground));
        player.tap(to);
        player.run(seconds);
    }

    void switchPowerOn() {
        go("floor_down", atTable);
        act("table");
    }
    void fillTank() {
        go("floor_down", atLeftValve);
        act("left_valve");
        for (int i = 0; i < 3; ++i) {
            player.run(1);
            go("floor_down", atRightValve);
            act("right_valve");
        }
    }
    void rideUp() {
        go("floor_down", atLiftBelow);
        act("lift_down");
    }
    void rideDown() {
        go("floor_up", atLiftAbove);
        act("lift_up");
    }
    void chaseCrab() {
        go("floor_up", atCrab);
        act("crabs_den");
    }
    void dive() {
        go("floor_up", atAquaDoor);
        act("airlock");
    }
    void meetPike() { go("water", toTheLeft, 12); }
    void takeBoot() {
        go("water", toTheCrab);
        act("boot");
    }
    void hangBootOnHook() {
        // Returns under the hook for 3 seconds at a time, at most 20 times, while the hook can't
        // be used. Then act is tried either way.
        for (int tries = 0; tries < 20 && !canUse("hook"); ++tries) go("water", underTheHook, 3);
        act("hook");
        player.run(20);  // until the pike is gone
    }
    void freeCap() {
        go("water", {700, 320});
        act("cap");
    }
    void takeShell() {
        go("water", {560, 250});
        act("tree_hole");
        act("shell");
        act("tree_exit");
    }
    void leaveWater() {
        go("water", toThePipe, 8);
        act("pipe");
    }
    void flyHome() {
        go("floor_down", atRocket);
        act("hatch");
        ASSERT_TRUE(player.waitFor([&] { return canUse("outro"); }, 200, "the last picture"));
        player.tap({960, 540});
    }

    void play() {
        switchPowerOn();
        fillTank();
        rideUp();
        chaseCrab();
        dive();
        meetPike();
        takeBoot();
        hangBootOnHook();
        freeCap();
        takeShell();
        leaveWater();
        rideDown();
        flyHome();
    }
};
