/*
 * Tries out the greenhouse of level2_1: its lock, its robots and the tomato, with wrong and random
 * taps too. SetUp brings the hero from the lab up to the middle floor before each test, which then
 * works from there with walk, openLock, press and takeTomato. The tests judge by what is on the
 * screen: whether a floor takes touches, which frame a clip is at, whether a thought is visible.
 */
#include "../hosted.h"
#include "../playedlevel.h"
#include "play.h"
#include "stage/clip.h"

#include <random>

namespace {

constexpr double walkTime = 15, greetingTime = 60;
constexpr stage::Point leftInLift{80, 1000}, nearProfessor{500, 1000};
constexpr stage::Point atLiftUpstairs{170, 700}, beforeDoor{520, 700}, outside{400, 700}, inGreenhouse{800, 700},
    deepInside{1500, 700};
constexpr stage::Point lens{815, 285};
constexpr double frontRow = 1120, sunk = 20;

/// The hero comes to the greenhouse by the lift.
struct Greenhouse : Hosted {
    static void SetUpTestSuite() { layOutGame("level2_1"); }
    // An ASSERT that fails here keeps the test body from running, so the tests can rely on the
    // hero being on the middle floor.
    void SetUp() override {
        const LevelData data{.runType = "app"};
        start(LevelModule::open("level2_1"), &data);
        ASSERT_TRUE(waitForState("gameplay_phase", "game", 30));
        player.tap(nearProfessor);
        player.run(1);
        ASSERT_TRUE(player.waitFor([&] { return takesTouch("floor_lab"); }, greetingTime, "the hero"));
        player.run(5);
        player.tap(leftInLift);
        ASSERT_TRUE(player.tap("lift_panel", walkTime));
        ASSERT_TRUE(player.tap("lift_up", 2));
        ASSERT_TRUE(player.waitFor([&] { return takesTouch("floor_landing"); }, walkTime, "the middle floor"));
    }

    bool takesTouch(const char* name) const { return player.find(name)->touchable; }
    void walk(stage::Point to) {
        player.tap(to);
        player.run(7);
    }
    // Wheels count from 0 here and from 1 in the names. The clip is the first child of the touch
    // area's parent, and its frames count from 1, so frame 1 shows 0 and frame 10 shows 9.
    int digit(int wheel) const {
        const auto* touch = player.find("lock_wheel_" + std::to_string(wheel + 1));
        return dynamic_cast<const stage::Clip*>(touch->parent()->children().front())->currentFrame() - 1;
    }
    void turnWheel(int wheel) {
        EXPECT_TRUE(player.tap(("lock_wheel_" + std::to_string(wheel + 1)).c_str(), 1));
        player.run(0.25);
    }
    void openLock() {
        EXPECT_TRUE(player.tap("door_lock", 2));
        const auto number = numberInPictures();
        // Turns each wheel until it shows its digit. HasFailure ends the loop when a wheel can't
        // be tapped; without it the loop would never finish.
        for (const int wheel : {0, 1, 2})
            while (digit(wheel) != number[static_cast<std::size_t>(wheel)] && !HasFailure()) turnWheel(wheel);
        player.run(2);
    }
    /// A robot that hoes takes its time to stop.
    void press(const char* switchName) {
        walk(beforeSwitches);
        EXPECT_TRUE(player.tap("control_panel", 2));
        EXPECT_TRUE(player.tap(switchName, 2));
        player.run(4.5);
    }
    // Off means sunk to exactly 1120 + 20 = 1140; there's no tolerance, so a robot still on its
    // way down counts as on.
    bool robotIsOff() const { return player.find("front_robot")->y == frontRow + sunk; }
    void takeTomato() {
        EXPECT_TRUE(player.tap("tomato", 2));
        EXPECT_TRUE(
            player.waitFor([&] { return !player.find("farm_tomato")->visible; }, walkTime, "the hero with the tomato"));
        player.run(2);
        EXPECT_TRUE(takesTouch("floor_greenhouse"));
        EXPECT_FALSE(takesTouch("tomato"));
    }

    static constexpr stage::Point beforeSwitches{720, 700};
};

TEST_F(Greenhouse, OpensWithItsNumberAlone) {
    walk(beforeDoor);
    EXPECT_FALSE(takesTouch("floor_greenhouse"));
    ASSERT_TRUE(player.tap("door_lock", 2));
    turnWheel(0);
    // Both wheels turn at once: the first goes from 1 to 2 and the second from 0 to 1, for a wheel
    // in motion doesn't block its neighbour.
    player.tap("lock_wheel_1");
    player.tap("lock_wheel_2");
    player.run(0.3);
    EXPECT_EQ(digit(0), 2);
    EXPECT_EQ(digit(1), 1) << "while another wheel was turning";
    walk(atLiftUpstairs);
    EXPECT_FALSE(player.find("lock_wheel_1")->shown()) << "he went away";
    walk(beforeDoor);
    EXPECT_EQ(digit(0), 2);
    // A wheel has ten digits: nine turns from 2 lead to 11, which shows as 1.
    for (int turns = 9; turns > 0; --turns) {
        ASSERT_TRUE(player.tap("door_lock", 2));
        turnWheel(0);
    }
    EXPECT_EQ(digit(0), 1) << "0 comes after 9";
    EXPECT_FALSE(takesTouch("floor_greenhouse"));

    openLock();
    EXPECT_TRUE(takesTouch("floor_greenhouse"));
    EXPECT_FALSE(takesTouch("door_lock"));
    walk(deepInside);
    EXPECT_EQ(player.find("farm_glass_wall")->alpha, 0);
    const auto* door = dynamic_cast<const stage::Clip*>(player.find("farm_door"));
    EXPECT_EQ(door->currentFrame(), 40);
    walk(outside);
    EXPECT_EQ(player.find("farm_glass_wall")->alpha, 1);
    EXPECT_EQ(door->currentFrame(), 20);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Greenhouse, AWrongNumberIsRefusedAndTheLockMakesWayForTheMagnifier) {
    walk(beforeDoor);
    ASSERT_TRUE(player.tap("door_lock", 2));
    player.run(1);
    const auto* thought = player.find("bubble_lens");
    EXPECT_TRUE(thought->visible);
    player.run(6);
    EXPECT_FALSE(thought->visible);
    turnWheel(0);
    player.run(3);
    EXPECT_FALSE(thought->visible) << "the others aren't set yet";
    // One turned wheel brought no refusal; it comes once the others have moved too. They stand at
    // 1, 1, 1 then, so the test needs the pictures to show another number.
    turnWheel(1);
    turnWheel(2);
    player.run(1.5);
    EXPECT_TRUE(thought->visible);
    player.run(1);
    EXPECT_EQ(digit(0), 1);
    ASSERT_TRUE(player.tap("button_notebook", 2));
    player.run(1);
    EXPECT_FALSE(player.find("lock_wheel_1")->shown());
    const auto* howToDrag = player.find("magnifier_drag");
    player.drag(lens, lens + stage::Point{100, 0});
    EXPECT_FALSE(howToDrag->visible);
    player.run(1);
    // The tap goes to the lens's new place, and without a drag it brings up the hint on how to
    // drag.
    player.tap(lens + stage::Point{100, 0});
    EXPECT_TRUE(howToDrag->visible);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Greenhouse, TheTomatoIsToBeHadWhileTheFrontRobotIsOff) {
    walk(beforeDoor);
    openLock();
    walk(inGreenhouse);
    const auto* thought = player.find("bubble_robo_gardener");
    EXPECT_TRUE(player.tap("tomato", 2));
    player.run(1);
    EXPECT_TRUE(thought->visible);
    player.run(6);
    EXPECT_FALSE(thought->visible);

    EXPECT_FALSE(player.find("water_1")->visible);
    press("switch_water");
    EXPECT_TRUE(player.find("water_1")->visible);
    press("switch_back_robot");
    EXPECT_FALSE(robotIsOff());
    // Each round switches the robot off, sees that it stays put for 12 seconds and switches it on
    // again. The pauses of 4, 3, 2 and 1 seconds let the next press meet it at different moments.
    // After the loop it's on, hence one more press.
    for (int times = 4; times > 0; --times) {  // at whatever it does
        press("switch_front_robot");
        ASSERT_TRUE(robotIsOff());
        const double place = player.find("front_robot")->x;
        player.run(12);
        ASSERT_EQ(player.find("front_robot")->x, place);
        press("switch_front_robot");
        ASSERT_FALSE(robotIsOff());
        player.run(times);
    }
    press("switch_front_robot");
    takeTomato();
    EXPECT_EQ(troubles(), "");
}

TEST_F(Greenhouse, TheTomatoCanBeHadAfterAnyTaps) {
    walk(beforeDoor);
    openLock();
    // A fixed seed repeats the same taps in each run, so a failure can be reproduced.
    std::mt19937 chance(21);
    const auto between = [&](int from, int to) { return std::uniform_int_distribution(from, to)(chance); };
    for (int taps = 600; taps > 0; --taps) {
        player.tap(stage::Point{between(450, 1900) * 1.0, between(210, 840) * 1.0});
        player.run(between(0, 20) * 0.05);
    }
    player.run(15);
    // Troubles from the random taps are dropped; the check at the end concerns what follows. The
    // taps may have taken the tomato or left the robot on or off, so both are looked at first.
    stage::clearTroubles();
    if (player.find("farm_tomato")->visible) {
        walk(beforeSwitches);
        if (!robotIsOff()) press("switch_front_robot");
        takeTomato();
    }
    walk(atLiftUpstairs);
    EXPECT_TRUE(player.tap("lift_panel", walkTime));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
