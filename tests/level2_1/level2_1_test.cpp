/*
 * Plays level2_1 along other ways than play takes: without the secret, at the professor's
 * computer, and with detours and refused tries. The steps come from Level2_1Play, which also knows
 * where to walk; the checks between them look at bubbles, arrows and the secrets kept in
 * app->gameData. expectEnd closes the two tests that go through to the exit.
 */
#include "../wholelevel.h"
#include "play.h"

#include <vector>

namespace {

using Level2_1 = Played<Level2_1Play>;

TEST_F(Level2_1, IsPlayedToItsEnd) {
    startAlone();
    meetProfessor();
    ride("lift_up");
    openGreenhouse();
    takeTomato();
    goFor("lift_panel");
    act("lift_down");
    player.run(1);
    waitForHero();
    giveTomatoAndLeave();
    expectEnd();
}

TEST_F(Level2_1, TheProfessorsComputerShowsAFilmAndGivesWayToPatience) {
    startAlone();
    meetProfessor();
    player.run(10);
    walk(sleepingScreen.x, sleepingScreen.y);  // it sends him there
    act("dir_install_arch");
    ASSERT_TRUE(player.waitFor([&] { return player.find("button_skip")->shown(); }, 10, "the film"));
    EXPECT_FALSE(player.find("floor_lab")->touchable);
    waitForHero();
    // The folder answers with an error three times. The fourth tap is followed by 12 seconds of
    // waiting, and after that the folder leads to thumbnail_5.
    for (int refused = 0; refused < 3; ++refused) {
        act("lock_folder");
        act("os_error");
        player.run(1);
    }
    act("lock_folder");
    player.run(12);  // it starts anew
    act("lock_folder");
    act("thumbnail_5");
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level2_1, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    meetProfessor();
    walk(atProfessor, labY);
    act("ask_professor");
    player.run(0.5);
    EXPECT_TRUE(player.find("bubble_tomato")->visible);
    walk(atLift, labY);
    act("lift_panel");
    EXPECT_LT(player.find("lift_down_arrow")->alpha, player.find("lift_up_arrow")->alpha);
    for (const char* hurried : {"lift_up", "lift_down", "lift_down"}) act(hurried);  // there's no cellar
    player.run(1);
    act("lift_up");
    waitForHero();
    ride("lift_up");

    walk(inCorridor, roomsY);
    act("knock_2");
    // Taps the hand's own spot on the screen, so that nothing coming of it isn't due to a missed
    // place.
    player.tap(player.find("robo_hand")->toRoot({}));
    player.run(2);
    EXPECT_TRUE(app->gameData.secretsUnlocked.empty()) << "it's dark";
    walk(beforeRoom, roomsY);
    act("robo_hand");
    walk(inRoom, roomsY);
    for (const char* deed : {"knock_1", "energy_ball_area", "bed"}) act(deed);
    walk(atLamp, roomsY);
    act("lamp");
    walk(atLift, roomsY);
    ride("lift_down");
    ride("lift_down");

    walk(atProfessor, labY);
    act("ask_professor");
    player.run(0.5);
    EXPECT_TRUE(player.find("bubble_folder")->visible) << "the greenhouse is still locked";
    walk(atLift, labY);
    ride("lift_up");
    openGreenhouse();
    walk(atTomato, greenhouseY);
    act("tomato");
    player.run(1);
    // Trying too early brings up just the thought; takeTomato below switches the robot off and
    // fetches the tomato.
    EXPECT_TRUE(player.find("bubble_robo_gardener")->visible) << "the robot is in the way";
    takeTomato();
    walk(atLift, greenhouseY);
    ride("lift_down");
    giveTomatoAndLeave();
    expectEnd();
    // Comparing the whole list also fails when the secret is entered twice.
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"robo_hand"});
}

}  // namespace
