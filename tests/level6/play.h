/*
 * Plays level 6 on top of the stove helpers, as errands on two storeys joined by a pipe. The
 * points at y 720 belong to the lower storey and those at 340 to the upper one, and walk() doesn't
 * check which one the hero is on. The caller therefore has to place climbUp() and climbDown()
 * rightly between the errands, as play() does.
 */
#pragma once

#include "stage/random.h"
#include "stoves.h"

struct Level6Play : Stoves {
    static constexpr stage::Point besideThePanel{100, 300};
    static constexpr stage::Point atMushroom{330, 720}, atHatch{940, 720}, atCrab{1000, 720}, atButton{1450, 720};
    static constexpr stage::Point atShyMushroom{430, 340}, atUpperDoor{560, 340}, atLab{800, 340},
        atTeleport{1450, 340};

    explicit Level6Play(stage::Player& player) : Stoves(player) { stage::fixRandom(0.5); }
    ~Level6Play() { stage::fixRandom(-1); }

    void walk(stage::Point to) {
        waitForFloor({"lower_floor", "floor_before_pit", "floor_behind_pit", "laboratory_floor"});
        player.tap(to);
        player.run(6);
    }
    void climbUp() {
        walk(atHatch);
        act("pipe_door_below");
    }
    void climbDown() {
        walk(atUpperDoor);
        act("pipe_door_above");
    }
    void visitCrab() {
        walk(atCrab);
        act("crab");
    }
    void useLab() {
        walk(atLab);
        act("lab");
        // If the stoves don't come, this leaves useLab() only; brewFlask() still goes on to
        // solve().
        ASSERT_TRUE(player.waitFor([&] { return stands("minigame_lab"); }, patience, "the stoves"));
    }
    void brewFlask() {
        useLab();
        solve();
        // solve() returns once the panel has closed, so this second use of the lab happens back in
        // the room.
        act("lab");
    }
    void pourFlask() {
        walk(atMushroom);
        act("mushroom");
    }
    // Starts without a walk, so the hero has to be near the bridge already, as he is after
    // visitCrab().
    void crossPit() {
        act("broken_bridge");
        walk(atButton);
        act("lift_button");
    }
    // The lift is used from where crossPit() left the hero, at its button.
    void rideUpAndLeave() {
        act("lift");
        walk(atTeleport);
        act("teleport");
    }

    void play() {
        climbUp();  // the robot opens the hatch
        climbUp();
        brewFlask();
        climbDown();
        pourFlask();
        visitCrab();
        crossPit();
        rideUpAndLeave();
    }
};
