/*
 * Plays the level in its plain order, in the menus with detours, and after random taps, and checks
 * single behaviours. The tests of one tap aim at something far off and then wait for a visible
 * sign that he got there, such as a bubble, a hand or a frame of a clip. The random games rely on
 * told, which holds the level's report.
 */
#include "../wholelevel.h"
#include "game/core/level.h"
#include "play.h"

#include <random>

namespace {

using Level14 = Played<Level14Play>;

TEST_F(Level14, IsPlayedToItsEnd) {
    startAlone();
    play();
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
        // Both bounds are included. The generator's numbers are fixed by the standard but the
        // distribution's aren't, so the same seed may lead to other taps with another library.
        const auto upTo = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
        player.usesFinger = seed % 2;
        // Higher seeds play longer: 500 taps with seed 1, 3000 with seed 6.
        for (unsigned i = 0; i < 500 * seed && told.empty(); ++i) {
            player.tap({1.0 * upTo(1920), 1.0 * upTo(1080)});
            player.run(0.1 * upTo(9));
        }
        // Whatever state the taps left, each step does the first thing in the chain that can be
        // used. The lock comes first and the floors last, so he walks only when none of the nearer
        // things is left to do. The 60 steps bound the attempt.
        for (int steps = 0; steps < 60 && told.empty(); ++steps) {
            if (canUse("wheel_1")) {
                enterNumber();
            } else if (canUse("call_accept")) {
                player.tap("call_accept");
            } else if (canUse("exit")) {
                player.tap("exit");
            } else if (canUse("power_switch")) {
                player.tap("power_switch");
            } else if (canUse("floor_hall") || canUse("floor_laboratory")) {
                player.tap({1300, 550});
                player.run(6);
                player.tap(atLiftAbove);
                player.run(6);
                if (canUse("lift_up")) player.tap("lift_up");
            } else if (canUse("floor_below")) {
                // Odd steps lead to the switch, even ones to the exit, so that both come within
                // reach in turn.
                player.tap(steps % 2 ? atSwitch : atExit);
            } else {
                player.tap({100, 300});  // beside whatever is open
            }
            player.run(8);
        }
        EXPECT_EQ(told, "level_complete: level14") << "seed " << seed;
        // With the old report left in place, both loops of the next seed would end at once.
        told.clear();
        host = nullptr;
    }
}

TEST_F(Level14, OneTapOnTheLiftFromTheLaboratoryRidesIt) {
    startAlone();
    meetProfessor();
    walk("floor_laboratory", atCage);
    player.tap({1735, 300});
    EXPECT_TRUE(player.waitFor([&] { return canUse("floor_below"); }, 25, "the lower floor"));
}

TEST_F(Level14, OneTapOnTheProfessorFromTheHallLeadsToHim) {
    startAlone();
    meetProfessor();
    walk("floor_laboratory", {1300, 550});
    walk("floor_hall", {1800, 550});
    player.run(3);
    player.tap({230, 400});
    const auto* advice = player.find("bg1_madproff_bubble_go_bottom");
    EXPECT_TRUE(player.waitFor([&] { return advice->shown(); }, 20, "the professor's advice"));
}

TEST_F(Level14, OneTapOnTheDeadKeypadFromTheLiftBringsHimBesideIt) {
    startAlone();
    act("lift_up");
    waitForFloor({"floor_below"});
    goFor("dead_lock");
    const auto* thinks = player.find("bubble_no_current");
    EXPECT_TRUE(player.waitFor([&] { return thinks->shown(); }, 15, "his thought"));
    // The lift's place is at x 1640, so below 450 he has crossed the floor to the lock.
    EXPECT_LT(player.find("hero")->x, 450);
}

TEST_F(Level14, OneTapLeadsThroughTheStudysDoorToWhatIsBehindIt) {
    startAlone();
    meetProfessor();
    const auto* touching = player.find("tobrin_touch");
    goFor("hologram");
    EXPECT_TRUE(player.waitFor([&] { return touching->shown(); }, 15, "his hand on the projector"));
    walk("floor_laboratory", inStudy);
    goFor("cage");
    const auto* animal = dynamic_cast<const stage::Clip*>(player.find("bg1_cage"));
    EXPECT_TRUE(player.waitFor([&] { return animal->currentFrame() > 150; }, 15, "the animal's answer"));
}

TEST_F(Level14, TheAnimalWantsABerry) {
    startAlone();
    meetProfessor();
    visitAnimal();
    player.run(20);
    // Without a berry the first visit brings no paper, even after 20 seconds; the second has to
    // give the paper and use up the berry.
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
    // The full paper has to replace the two halves, not lie beside them.
    EXPECT_TRUE(has("paper_full") && !has("paper_code_1") && !has("paper_code_2"));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
