#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"

#include <algorithm>

namespace {

constexpr double patience = 60;
// Where the hero goes, on the screen.
constexpr double labY = 950, greenhouseY = 724, roomsY = 535;
constexpr double atLift = 200, atProfessor = 1300, atScreen = 1000, atLock = 500, atSwitches = 740, atTomato = 1200,
                 inCorridor = 600, beforeRoom = 930, inRoom = 1250, atLamp = 1750;

struct Level2_1 : Hosted {
    void begin(const std::vector<std::string>& secrets = {}) {
        layOutGame("level2_1");
        const LevelData data{.secretsInfo = secrets, .runType = "app"};
        start(LevelModule::open("level2_1"), &data);
    }
    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)); }
    bool waitForHero() {
        const auto free = [&] {
            for (const char* floor : {"floor_lab", "floor_landing", "floor_corridor"})
                if (player.find(floor) && player.find(floor)->touchable) return true;
            return false;
        };
        return player.waitFor(free, patience, "the hero");
    }
    void walk(double x, double y) {
        ASSERT_TRUE(waitForHero());
        player.tap(stage::Point{x, y});
        const auto* hero = player.find("hero");
        stage::Point last;
        do {
            last = hero->position();
            player.run(0.1);
        } while (hero->position() != last);
    }
    void ride(const char* where) {
        act("lift_panel");
        act(where);
        player.run(1);
        ASSERT_TRUE(waitForHero());
    }
    void meetProfessor() {
        walk(atLift + 300, labY);
        walk(atLift, labY);
    }
    void openGreenhouse() {
        walk(atLock, greenhouseY);
        act("door_lock");
        for (const auto& [wheel, taps] : {std::pair("lock_wheel_1", 2), {"lock_wheel_2", 8}, {"lock_wheel_3", 1}})
            for (int i = 0; i < taps; ++i) {
                act(wheel);
                player.run(0.3);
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
        ASSERT_TRUE(waitForHero());
    }
    void giveTomatoAndLeave() {
        walk(atScreen, labY);
        act("table");
        act("exit");
    }
};

TEST_F(Level2_1, IsPlayedToItsEnd) {
    begin();
    meetProfessor();
    ride("lift_up");
    openGreenhouse();
    takeTomato();
    walk(atLift, greenhouseY);
    ride("lift_down");
    giveTomatoAndLeave();
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 20, "the end"));
    EXPECT_EQ(told, "level_complete: level2_1");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level2_1, TheProfessorsComputerShowsAFilmAndGivesWayToPatience) {
    begin();
    meetProfessor();
    walk(atScreen, labY);
    act("dir_install_arch");
    ASSERT_TRUE(player.waitFor([&] { return player.find("button_skip")->shown(); }, 10, "the film"));
    EXPECT_FALSE(player.find("floor_lab")->touchable);
    ASSERT_TRUE(waitForHero());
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
    layOutGame("level2_1", "bundle");
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 20, "the menu"));
    app.play(app.screenMainMenu->toGame("level2_1"));
    meetProfessor();
    walk(atProfessor, labY);
    act("ask_professor");
    player.run(0.5);
    EXPECT_TRUE(player.find("bubble_tomato")->visible);
    walk(atLift, labY);
    act("lift_panel");
    for (const char* hurried : {"lift_up", "lift_down", "lift_down"}) act(hurried);  // there's no cellar
    player.run(1);
    act("lift_up");
    ASSERT_TRUE(waitForHero());
    ride("lift_up");

    walk(inCorridor, roomsY);
    act("knock_2");
    act("robo_hand");
    player.run(2);
    EXPECT_TRUE(app.gameData.secretsUnlocked.empty()) << "it's dark";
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
    EXPECT_TRUE(player.find("bubble_robo_gardener")->visible) << "the robot is in the way";
    takeTomato();
    walk(atLift, greenhouseY);
    ride("lift_down");
    giveTomatoAndLeave();
    const auto& completed = app.gameData.levelsCompleted;
    EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, "level2_1"); }, 20, "the end"));
    EXPECT_EQ(app.gameData.secretsUnlocked, std::vector<std::string>{"robo_hand"});
    EXPECT_EQ(troubles(), "");
}

}  // namespace
