/*
 * Plays level2_1 and reads the lock's number from the drawings at run time, so neither play nor
 * the tests hold it. walk ends when the hero stands still and ride when a floor is ready again,
 * and the larger steps are built from them. Each step expects him where the previous one left him:
 * openGreenhouse and takeTomato on the middle floor, giveTomatoAndLeave in the lab.
 */
#pragma once

#include "../levelplay.h"
#include "stage/loader.h"

#include <nlohmann/json.hpp>

/// What the magnifier finds at the three signs, as it's drawn.
inline std::vector<int> numberInPictures() {
    const auto drawings = nlohmann::json::parse(*stage::readFile(TEST_FILES "../../art/level2_1/drawings/notes.json"));
    std::vector<int> digits;
    // The signs are in the order of the wheels, as openGreenhouse takes the first digit for
    // lock_wheel_1. A missing sign or a text that doesn't begin with a number throws.
    for (const char* sign : {"digit_drop", "digit_leaf", "digit_moon"})
        digits.push_back(std::stoi(drawings.at(sign).at("text").get<std::string>()));
    return digits;
}

struct Level2_1Play : LevelPlay {
    static constexpr const char* level = "level2_1";
    // Where the hero goes, on the screen.
    static constexpr double labY = 950, greenhouseY = 724, roomsY = 535;
    static constexpr double atLift = 200, atProfessor = 1300, atScreen = 1000, atLock = 500, atSwitches = 740,
                            atTomato = 1200, inCorridor = 600, beforeRoom = 930, inRoom = 1250, atLamp = 1750;

    static constexpr stage::Point sleepingScreen{1270, 690};  // on its clock

    explicit Level2_1Play(stage::Player& player) : LevelPlay(player, 60) {}

    void waitForHero() { waitForFloor({"floor_lab", "floor_landing", "floor_corridor"}); }
    void walk(double x, double y) {
        waitForHero();
        player.tap(stage::Point{x, y});
        const auto* hero = player.find("hero");
        stage::Point last;
        // Looks every 0.1 seconds until two positions are equal, so no walking time has to be
        // known. He has to be moving by the first look, or he counts as arrived.
        do {
            last = hero->position();
            player.run(0.1);
        } while (hero->position() != last);
    }
    void ride(const char* where) {
        act("lift_panel");
        act(where);
        // Gives the ride time to begin, since the floor he leaves could still satisfy the wait
        // below.
        player.run(1);
        waitForHero();
    }
    void meetProfessor() {
        walk(atLift + 300, labY);
        walk(atLift, labY);
    }
    void openGreenhouse() {
        walk(atLock, greenhouseY);
        act("door_lock");
        int wheel = 0;
        for (const int digit : numberInPictures()) {
            ++wheel;
            // Wheels start at 0, so a digit takes as many taps as its value: 3 takes three, 0
            // none.
            for (int taps = digit; taps > 0; --taps) {
                act("lock_wheel_" + std::to_string(wheel));
                player.run(0.3);
            }
        }
        ASSERT_TRUE(player.waitFor([&] { return player.find("floor_greenhouse")->touchable; }, 10, "the open door"));
    }
    void takeTomato() {
        walk(atSwitches, greenhouseY);
        act("control_panel");
        act("switch_front_robot");
        player.run(5);  // it finishes its stroke
        walk(atTomato, greenhouseY);
        act("tomato");
        waitForHero();
    }
    void giveTomatoAndLeave() {
        walk(atScreen, labY);
        act("table");
        act("exit");
    }

    void play() {
        meetProfessor();
        ride("lift_up");
        ride("lift_up");
        walk(beforeRoom, roomsY);
        act("robo_hand");
        walk(atLift, roomsY);
        ride("lift_down");
        openGreenhouse();
        takeTomato();
        walk(atLift, greenhouseY);
        ride("lift_down");
        giveTomatoAndLeave();
    }
};
