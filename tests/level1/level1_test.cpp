/*
 * Plays the first level in three ways: with the whole film watched, with the owl knocked at too
 * early, and from the menus of a new game. The steps come from Level1Play, while Played supplies
 * the start and the final checks.
 */
#include "../wholelevel.h"
#include "play.h"

namespace {

constexpr double filmTime = 120;  // at most

using Level1 = Played<Level1Play>;

TEST_F(Level1, TobrinWatchesTheFilmAndLeaves) {
    startAlone();
    ASSERT_TRUE(player.waitFor([&] { return player.find("button_skip"); }, 10, "the film"));
    ASSERT_TRUE(waitForState("gameplay_phase", "game", filmTime));
    freeTobrin();
    wakeOwl();
    leaveWithKey();
    expectEnd();
}

TEST_F(Level1, TheOwlWakesOnlyWhenHisCapsuleIsDown) {
    startAlone({"med_bot"});
    act("button_skip", 10);
    act("open_capsule", 40);
    act("button_skip", 10);  // he's awake at once
    waitForFloor({"floor"}, 5);
    player.tap(beforeOwl);
    act("exit");
    player.run(0.2);
    EXPECT_TRUE(player.find("help_key")->visible);
    // Lets the hint about the key pass before the next one is called up.
    player.run(4);
    act("high_owl");
    player.run(0.2);
    EXPECT_TRUE(player.find("help_high_owl")->visible);
    act("knock_3");
    waitForFloor({"floor"});
    EXPECT_TRUE(player.find("guide_zoom")->visible);
    // The same 12 seconds are given here and after wakeOwl, so the key's appearance depends on the
    // owl and not on the wait.
    player.run(12);
    EXPECT_FALSE(player.find("red_key")->visible);
    EXPECT_TRUE(player.waitFor([&] { return player.find("help_owl")->visible; }, 90, "the hint"));
    EXPECT_FALSE(player.find("guide_zoom")->visible);
    wakeOwl();
    player.run(12);
    EXPECT_TRUE(player.find("red_key")->visible);
    EXPECT_FALSE(canUse("knock_3")) << "the nest is empty";
    act("exit");
    player.run(0.2);
    EXPECT_TRUE(player.find("help_fallen_key")->visible);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level1, IsTheFirstLevelOfANewGame) {
    layOutGame(name);
    startApp();
    tapObelisk();
    play();
    EXPECT_TRUE(player.waitFor([&] { return !app->gameData.levelsCompleted.empty(); }, patience, "the next level"));
    EXPECT_EQ(app->gameData.levelsCompleted, std::vector<std::string>{"level1"});
    // The secret is there because play visits the med bot, which the first test leaves out.
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"med_bot"});
}

}  // namespace
