/*
 * Carries out the errands of one level as small methods that play() strings together: professor,
 * berry, animal, power, call and exit. An errand walks to a place on a named floor and then acts
 * there, so he has to be on that floor already, brought by rideUp(), rideDown() or
 * enterLaboratory(). The number for the lock is read from the drawings' data, so it follows the
 * art.
 */
#pragma once

#include "../levelplay.h"
#include "stage/clip.h"

#include <fstream>
#include <nlohmann/json.hpp>

struct Level14Play : LevelPlay {
    static constexpr const char* level = "level14";
    static constexpr stage::Point atProfessor{1000, 560}, inStudy{420, 540}, atCage{700, 560}, atLiftAbove{1660, 550},
        beforeEntrance{1530, 540};
    static constexpr stage::Point atBerryPot{560, 1050}, atFlowerPot{1540, 1050}, atSwitch{1200, 1050},
        atExit{420, 1050}, atLiftBelow{1640, 1050};

    explicit Level14Play(stage::Player& player) : LevelPlay(player, 90) {}

    void walk(const char* floor, stage::Point to) {
        waitForFloor({floor});
        player.tap(to);
        player.run(6);
    }
    void meetProfessor() {
        walk("floor_hall", beforeEntrance);
        walk("floor_laboratory", atProfessor);
        player.run(20);
    }
    void askProfessor() {
        walk("floor_laboratory", inStudy);
        act("professor");
        act("professor");
    }
    void visitAnimal() {
        walk("floor_laboratory", atCage);
        act("cage");
    }
    void rideDown() {
        walk("floor_laboratory", {1300, 550});
        walk("floor_hall", atLiftAbove);
        act("lift_up");
    }
    void rideUp() {
        walk("floor_below", atLiftBelow);
        act("lift_down");
    }
    void enterLaboratory() {
        walk("floor_hall", beforeEntrance);
        walk("floor_laboratory", atProfessor);
    }
    void growBerry() {
        walk("floor_below", atBerryPot);
        for (int i = 0; i < 5; ++i) act("pot_1");
    }
    void switchPowerOn() {
        walk("floor_below", atSwitch);
        act("power_switch");
    }
    void openExit() {
        walk("floor_below", atExit);
        // The first use of the exit brings up the lock; once the number is in, play() uses the
        // exit again to leave.
        act("exit");
        enterNumber();
    }
    /// As it's drawn on the two halves of the paper.
    static std::string number() {
        std::ifstream file(TEST_FILES "../../art/level14/drawings/signs.json");
        const auto signs = nlohmann::json::parse(file);
        // The order of the halves matters: number_1 holds the first digits.
        return signs.at("number_1").at("text").get<std::string>() + signs.at("number_2").at("text").get<std::string>();
    }
    void enterNumber() {
        ASSERT_TRUE(player.waitFor([&] { return canUse("wheel_1"); }, patience, "the lock"));
        const std::string digits = number();
        for (std::size_t i = 0; i < digits.size(); ++i) {
            const std::string place = std::to_string(i + 1);
            const auto* digit = dynamic_cast<const stage::Clip*>(player.find("digit_" + place));
            // Each digit takes five frames, and the clip runs from 1 to 9, then 0: a 1 is at frame
            // 1, a 7 at (7 + 9) % 10 * 5 + 1 = 31, a 0 at 46. The wheel is tapped until the frame
            // matches exactly.
            while (digit->currentFrame() != (digits[i] - '0' + 9) % 10 * 5 + 1) {
                ASSERT_TRUE(player.tap(("wheel_" + place).c_str(), 1));
                player.run(0.2);
            }
        }
    }

    void play() {
        meetProfessor();
        askProfessor();
        rideDown();
        growBerry();
        rideUp();
        enterLaboratory();
        visitAnimal();
        player.run(20);
        rideDown();
        switchPowerOn();
        act("call_accept");
        openExit();
        act("exit");
    }
};
