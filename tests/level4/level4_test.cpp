#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"

#include <algorithm>

namespace {

constexpr stage::Point nearBlueBug{630, 950}, nearKeyBug{1430, 720}, belowTheCrate{1750, 720}, besideTheBox{200, 300};

struct Level4 : Hosted {
    void walk(stage::Point to) {
        player.run(0.1);
        player.tap(to);
        player.run(2);
    }
    void comeDown() {
        act(player, "lift");
        act(player, "battery_green");
    }
    void wakeRobotAndLeave() {
        act(player, "robot");
        player.run(1);
        walk(belowTheCrate);
        act(player, "exit");
        act(player, "exit");
    }
};

TEST_F(Level4, IsPlayedToItsEnd) {
    layOutGame("level4", "local");
    const LevelData data{.runType = "app"};
    start(LevelModule::open("level4"), &data);
    comeDown();
    walk(nearBlueBug);
    act(player, "battery_blue");
    act(player, "battery_orange");
    act(player, "jump_up");
    act(player, "battery_purple");
    act(player, "robot");  // a look at the closed box
    player.run(1);
    player.tap(besideTheBox);
    player.run(1);
    walk(nearKeyBug);
    act(player, "key");
    wakeRobotAndLeave();
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 10, "the end"));
    EXPECT_EQ(told, "level_complete: level4");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level4, IsPlayedInTheMenusFromOneFileWithTheKeyFirst) {
    layOutGame("level4", "bundle");
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 20, "the menu"));
    app.play(app.screenMainMenu->toGame("level4"));
    act(player, "lift");
    act(player, "jump_up");
    walk(nearKeyBug);
    act(player, "key");
    act(player, "battery_purple");
    walk(nearKeyBug);
    act(player, "robot");
    player.run(2);
    player.tap(besideTheBox);
    act(player, "jump_down");
    act(player, "battery_orange");
    walk(nearBlueBug);
    act(player, "battery_blue");
    act(player, "battery_green");
    act(player, "jump_up");
    walk(nearKeyBug);
    act(player, "robot");
    wakeRobotAndLeave();
    const auto& completed = app.gameData.levelsCompleted;
    EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, "level4"); }, 10, "the end"));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
