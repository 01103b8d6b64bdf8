/*
 * Plays the level in two orders, checks that single taps lead across floors and out of the water,
 * and finishes it after random taps. The single checks wait for a sign on the stage, such as a
 * thought or a moving valve. The last fixture goes by what can be used at the moment instead of by
 * a plan, until told holds the level's report or the steps run out.
 */
#include "../wholelevel.h"
#include "play.h"

#include <random>
#include <vector>

namespace {

using Level14_1 = Played<Level14_1Play>;

TEST_F(Level14_1, IsPlayedToItsEnd) {
    startAlone({"shell"});
    play();
    expectEnd();
}

// The pike is met before the crab is chased, so he has to surface and dive a second time for the
// boot; the tank is filled after that.
TEST_F(Level14_1, TheAquariumCanComeFirst) {
    startInMenus();
    player.usesFinger = true;
    switchPowerOn();
    rideUp();
    dive();
    meetPike();
    leaveWater();  // without the boot
    chaseCrab();
    dive();
    takeBoot();
    hangBootOnHook();
    freeCap();
    leaveWater();
    rideDown();
    fillTank();
    flyHome();
    expectEnd();
}

TEST_F(Level14_1, OneTapLeadsByLiftToTheCrabAndBackToTheValve) {
    startAlone();
    switchPowerOn();
    waitForFloor({"floor_down"});
    player.run(5);  // until the lights are on
    goFor("crabs_den");
    const auto* knocking = player.find("tobrin_knock");
    EXPECT_TRUE(player.waitFor([&] { return knocking->shown(); }, 25, "his knocking"));
    waitForFloor({"floor_up"});
    goFor("left_valve");
    const auto* valve = dynamic_cast<const stage::Clip*>(player.find("valve_left"));
    // A frame beyond 1 is taken as the sign that the valve is being turned.
    EXPECT_TRUE(player.waitFor([&] { return valve->currentFrame() > 1; }, 25, "his turning the valve"));
}

TEST_F(Level14_1, OneTapLeadsFromTheWaterToTheValve) {
    startAlone();
    switchPowerOn();
    rideUp();
    dive();
    ASSERT_TRUE(player.waitFor([&] { return canUse("water"); }, patience, "water"));
    goFor("left_valve");
    const auto* valve = dynamic_cast<const stage::Clip*>(player.find("valve_left"));
    EXPECT_TRUE(player.waitFor([&] { return valve->currentFrame() > 1; }, 40, "his turning the valve"));
}

TEST_F(Level14_1, HeThinksWhyTheBareHookThePikeAndThePipeDontHelp) {
    startAlone();
    const auto thinks = [&](const char* thought) { return player.find(thought)->shown(); };
    switchPowerOn();
    rideUp();
    chaseCrab();
    dive();
    meetPike();
    // One swim needn't bring him near enough, so it's repeated, up to 20 times, until the hook can
    // be used.
    for (int tries = 0; tries < 20 && !canUse("bare_hook"); ++tries) go("water", underTheHook, 3);
    act("bare_hook");
    EXPECT_TRUE(player.waitFor([&] { return thinks("bubble_bait"); }, 5, "the thought of a bait"));
    // The boot makes the difference: before he has taken it, the pike can't be used.
    EXPECT_FALSE(canUse("pike_on_guard"));
    takeBoot();
    act("pike_on_guard");
    EXPECT_TRUE(player.waitFor([&] { return thinks("bubble_hook"); }, 5, "the thought of a hook"));
    act("pipe_too_narrow");
    EXPECT_TRUE(player.waitFor([&] { return thinks("bubble_boot_no"); }, 9, "the thought of the boot"));
    ASSERT_TRUE(player.waitFor([&] { return canUse("water"); }, patience, "water"));
    EXPECT_FALSE(canUse("pipe"));
    EXPECT_FALSE(canUse("bare_hook"));
}

TEST_F(Level14_1, TheLastPictureFollowsASkippedFilmAtOnce) {
    startAlone();
    waitForFloor({"floor_down"});
    for (const char letter : {'M', 'O', 'S', 'S', 'R'}) player.key(letter, letter);
    ASSERT_TRUE(player.tap("button_skip", 10));
    // The short limit is the point: an outro that comes later than 1.7 seconds fails.
    EXPECT_TRUE(player.waitFor([&] { return player.find("outro"); }, 1.7, "the last picture"));
    act("outro");
    expectEnd();
}

TEST_F(Level14_1, TheCrabInItsDenMakesADiverThinkOfKnocking) {
    startAlone();
    switchPowerOn();
    rideUp();
    dive();
    meetPike();
    act("crab_in_den");
    EXPECT_TRUE(player.waitFor([&] { return player.find("bubble_knock")->shown(); }, 5, "the thought of knocking"));
    leaveWater();
    chaseCrab();
    dive();
    EXPECT_FALSE(canUse("crab_in_den"));
}

/// Walks or swims from place to place and uses what can be used there.
struct Level14_1AfterAnything : Level14_1 {
    bool use(const char* what, double seconds = 8) {
        // The result is true only if something was tapped, so a chain of || stops at the first
        // thing used, and its order is the order of preference.
        if (!canUse(what) || !player.tap(what)) return false;
        player.run(seconds);
        return true;
    }
    int upTo(int most) { return std::uniform_int_distribution(0, most)(random); }
    void step() {
        const auto visit = [&](std::vector<stage::Point> places) {
            // upTo() includes its bound, hence the minus one; the list mustn't be empty.
            player.tap(places[static_cast<std::size_t>(upTo(static_cast<int>(places.size()) - 1))]);
            player.run(7);
        };
        if (use("outro") || use("tree_exit")) return;
        if (canUse("floor_down")) {
            // Places named twice are twice as likely: the right valve and the rocket come up 2
            // times in 7, the others once in 7.
            visit({atTable, atRightValve, atRightValve, atLeftValve, atRocket, atRocket, atLiftBelow});
            use("table", 30) || use("hatch", 90) || use("right_valve") || use("left_valve") || use("lift_down");
        } else if (canUse("floor_up")) {
            visit({atCrab, atAquaDoor, atLiftAbove, atLiftAbove});
            use("crabs_den", 14) || use("airlock", 14) || use("lift_up");
        } else if (canUse("water")) {
            visit({toTheLeft, toTheCrab, underTheHook, underTheHook, {700, 320}});
            // The pipe comes up only when none of the other three was used, and then one time in
            // four, as upTo(3) gives 0 to 3.
            use("boot", 12) || use("hook", 24) || use("cap", 16) || (upTo(3) == 0 && use("pipe", 16));
        } else {
            player.tap({100, 300});  // beside whatever is open
            player.run(5);
        }
    }
    std::mt19937 random;
};

TEST_F(Level14_1AfterAnything, IsFinished) {
    for (unsigned seed = 1; seed <= 3; ++seed) {
        startAlone();
        // The fixture's generator serves both the taps and step(), so one seed sets the whole
        // game.
        random.seed(seed);
        player.usesFinger = seed % 2;
        for (unsigned i = 0; i < 500 * seed && told.empty(); ++i) {
            player.tap({1.0 * upTo(1920), 1.0 * upTo(1080)});
            player.run(0.1 * upTo(9));
        }
        for (int i = 0; i < 1500 && told.empty(); ++i) step();
        EXPECT_EQ(told, "level_complete: level14_1") << "seed " << seed;
        told.clear();
        host = nullptr;
    }
}

}  // namespace
