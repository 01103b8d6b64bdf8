#include "../wholelevel.h"

#include "game/core/level.h"
#include "stage/clip.h"

#include <random>

namespace {

constexpr double patience = 90;
constexpr stage::Point atProfessor{1000, 560}, inStudy{480, 520}, atCage{700, 560}, atLiftAbove{1660, 550},
    beforeEntrance{1530, 540};
constexpr stage::Point atBerryPot{560, 1050}, atFlowerPot{1540, 1050}, atSwitch{1200, 1050}, atExit{420, 1050},
    atLiftBelow{1640, 1050};
constexpr int number[] = {3, 5, 8, 2, 6, 4};

struct Level14 : WholeLevel {
    Level14() : WholeLevel("level14") {}

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(const char* floor, stage::Point to) {
        const auto free = [&] { return player.find(floor) && player.find(floor)->touchable; };
        ASSERT_TRUE(player.waitFor(free, patience, floor));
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
        act("exit");
        enterNumber();
    }
    void enterNumber() {
        ASSERT_TRUE(player.waitFor([&] { return stands("wheel_1"); }, patience, "the lock"));
        for (int i = 0; i < 6; ++i) {
            const std::string place = std::to_string(i + 1);
            const auto* digit = dynamic_cast<const stage::Clip*>(player.find("digit_" + place));
            while (digit->currentFrame() != (number[i] - 1) * 5 + 1) {
                ASSERT_TRUE(player.tap(("wheel_" + place).c_str(), 1));
                player.run(0.2);
            }
        }
    }
    bool stands(const char* name) {
        const auto* object = player.find(name);
        return object && object->touchable && object->shown();
    }
};

TEST_F(Level14, IsPlayedToItsEnd) {
    startAlone();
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
    expectEnd(patience);
}

TEST_F(Level14, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    walk("floor_hall", atLiftAbove);  // past the professor
    act("lift_up");
    switchPowerOn();
    act("call_reject");
    walk("floor_below", atFlowerPot);
    for (int i = 0; i < 3; ++i) act("pot_2");
    act("flask_1");
    player.run(4);
    act("flask_1");
    growBerry();
    walk("floor_below", {470, 1050});
    act("flask_2");
    walk("floor_below", atSwitch);
    act("call_accept");
    openExit();  // the number can be known
    rideUp();
    meetProfessor();
    visitAnimal();
    askProfessor();
    for (int i = 0; i < 5; ++i) act("hologram");
    rideDown();
    rideUp();
    enterLaboratory();
    walk("floor_laboratory", inStudy);
    act("professor");  // at his desk
    rideDown();
    walk("floor_below", atExit);
    act("exit");
    expectEnd(patience);
}

TEST_F(Level14, IsFinishedAfterWhateverThePlayerDid) {
    for (unsigned seed = 1; seed <= 6; ++seed) {
        startAlone();
        std::mt19937 random(seed);
        const auto upTo = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
        player.usesFinger = seed % 2;
        for (unsigned i = 0; i < 500 * seed && told.empty(); ++i) {
            player.tap({1.0 * upTo(1920), 1.0 * upTo(1080)});
            player.run(0.1 * upTo(9));
        }
        for (int steps = 0; steps < 60 && told.empty(); ++steps) {
            if (stands("wheel_1")) {
                enterNumber();
            } else if (stands("call_accept")) {
                player.tap("call_accept");
            } else if (stands("exit")) {
                player.tap("exit");
            } else if (stands("power_switch")) {
                player.tap("power_switch");
            } else if (stands("floor_hall") || stands("floor_laboratory")) {
                player.tap({1300, 550});
                player.run(6);
                player.tap(atLiftAbove);
                player.run(6);
                if (stands("lift_up")) player.tap("lift_up");
            } else if (stands("floor_below")) {
                player.tap(steps % 2 ? atSwitch : atExit);
            } else {
                player.tap({100, 300});  // beside whatever is open
            }
            player.run(8);
        }
        EXPECT_EQ(told, "level_complete: level14") << "seed " << seed;
        told.clear();
        host = nullptr;
    }
}

TEST_F(Level14, TheAnimalWantsABerry) {
    startAlone();
    meetProfessor();
    visitAnimal();
    player.run(20);
    EXPECT_FALSE(has("paper_code_1"));
    player.key('M', 'M');
    player.key('O', 'O');
    player.key('S', 'S');
    player.key('S', 'S');
    player.key('Q', 'Q');
    visitAnimal();
    player.run(40);
    EXPECT_TRUE(has("paper_code_1") && !has("berry"));
    askProfessor();
    player.run(25);
    EXPECT_TRUE(has("paper_full") && !has("paper_code_1") && !has("paper_code_2"));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
