#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/screens/splashscreen.h"

namespace {

constexpr double filmTime = 120;    // at most
constexpr double capsuleTime = 50;  // until the hero has climbed out
constexpr double actionTime = 20;
constexpr stage::Point beforeOwl{1420, 1000};

struct Level1 : Hosted {
    static void SetUpTestSuite() { layOutGame("level1"); }
    void start(const std::vector<std::string>& secrets) {
        const LevelData data{.secretsInfo = secrets, .runType = "app"};
        Hosted::start(LevelModule::open("level1"), &data);
    }
    bool waitForHero(double seconds = actionTime) {
        return player.waitFor([&] { return player.find("floor")->touchable; }, seconds, "the hero");
    }
    void freeTobrin() {
        EXPECT_TRUE(player.tap("open_capsule", 40));
        ASSERT_TRUE(waitForHero(capsuleTime));
    }
    void findMedBot() {
        EXPECT_TRUE(player.tap("up_1", actionTime));
        EXPECT_TRUE(player.tap("med_bot", 2));
    }
    void wakeOwl() {
        player.tap(beforeOwl);
        for (int i = 0; i < 2; ++i) {
            EXPECT_TRUE(player.tap("down_2", actionTime));
            player.run(1.1);
        }
        EXPECT_TRUE(player.tap("knock_3"));
    }
    void leaveWithKey() {
        EXPECT_TRUE(player.tap("key", actionTime));
        EXPECT_TRUE(player.tap("exit", actionTime));
        ASSERT_TRUE(waitForHero());
        EXPECT_TRUE(player.tap("exit", actionTime));
    }
};

TEST_F(Level1, TobrinWatchesTheFilmAndLeaves) {
    start({});
    ASSERT_TRUE(player.waitFor([&] { return player.find("button_skip"); }, 10, "the film"));
    ASSERT_TRUE(waitForState("gameplay_phase", "game", filmTime));
    freeTobrin();
    wakeOwl();
    leaveWithKey();
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, actionTime, "the end"));
    EXPECT_EQ(told, "level_complete: level1");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level1, TheOwlWakesOnlyWhenHisCapsuleIsDown) {
    start({"med_bot"});
    ASSERT_TRUE(player.tap("button_skip", 10));
    freeTobrin();
    player.tap(beforeOwl);
    EXPECT_TRUE(player.tap("exit", actionTime));
    player.run(0.2);
    EXPECT_TRUE(player.find("help_key")->visible);
    EXPECT_TRUE(player.tap("knock_3", actionTime));
    ASSERT_TRUE(waitForHero());
    EXPECT_TRUE(player.find("guide_zoom")->visible);
    player.run(12);
    EXPECT_FALSE(player.find("red_key")->visible);
    player.run(80);
    EXPECT_FALSE(player.find("guide_zoom")->visible);
    EXPECT_TRUE(player.find("help_owl")->visible);
    wakeOwl();
    player.run(12);
    EXPECT_TRUE(player.find("red_key")->visible);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level1, IsTheFirstLevelOfANewGame) {
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->splashScreen->is("show"); }, 20,
                               "the title scene"));
    const stage::Point obelisk{964, 628};
    player.move(obelisk);
    player.run(0.2);
    player.tap(obelisk);
    ASSERT_TRUE(player.tap("button_skip", 20));
    freeTobrin();
    findMedBot();
    wakeOwl();
    leaveWithKey();
    EXPECT_TRUE(player.waitFor([&] { return !app.gameData.levelsCompleted.empty(); }, actionTime, "the next level"));
    EXPECT_EQ(app.gameData.levelsCompleted, std::vector<std::string>{"level1"});
    EXPECT_EQ(app.gameData.secretsUnlocked, std::vector<std::string>{"med_bot"});
}

}  // namespace
