#include "game/level4_1/scene.h"

#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"
#include "game/level4_1/objects/minigamemagnet.h"

#include <algorithm>

namespace {

constexpr double patience = 30;
constexpr stage::Point atGate{1600, 800}, atBooth{540, 800}, atLeftHeap{900, 900}, atRightHeap{1400, 900};
constexpr double rideTime = 3.5, workTime = 2;  // of the crane, with its energy back
constexpr const char *unlock = "630485", *right = "157", *left = "137", *lift = "315", *drop = "375";

struct Level4_1 : Hosted {
    void start() {
        layOutGame("level4_1");
        const LevelData data{.runType = "app"};
        Hosted::start(LevelModule::open("level4_1"), &data);
    }
    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(stage::Point to) {
        const auto free = [&] { return player.find("yard") && player.find("yard")->touchable; };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.run(1);
        player.tap(to);
        player.run(8);
    }
    void raiseAlarm() {
        walk(atGate);
        act("console");
        act("scan");
        act("scan");
        player.run(3);
    }
    void sitDown() {
        walk(atBooth);
        act("booth_in");
        act("stool");
        ASSERT_TRUE(player.waitFor([&] { return player.find("crane_console")->touchable; }, patience, "the console"));
    }
    void comeDown() {
        act("beside_crane_console");
        act("booth_out");
    }
    /// Draws over the dots of the crane's console, and waits.
    void draw(const std::string& dots, double wait) {
        auto* console = player.find("crane_console");
        const auto place = [&](char dot) { return console->toRoot(MinigameMagnet::dotPlace(dot - '0')); };
        player.press(place(dots.front()));
        for (const char dot : dots) {
            player.move(place(dot));
            player.run(0.1);
        }
        player.release(place(dots.back()));
        player.run(wait);
    }
    double craneX() { return player.find("crane")->x; }
    void takeCard(stage::Point from) {
        walk(from);
        act("card");
    }
    void leave() {
        walk(atGate);
        act("console");  // the card goes in
        act("console");
        act("scan");
        act("exit");
    }
};

TEST_F(Level4_1, IsPlayedToItsEnd) {
    start();
    raiseAlarm();
    sitDown();
    act("crane_help");
    EXPECT_TRUE(player.find("crane_console")->touchable) << "he can look at the strokes without getting up";
    draw(right, 1);
    draw(unlock, 7);
    draw(left, rideTime);
    draw(lift, workTime);
    draw(drop, workTime);
    comeDown();
    takeCard(atLeftHeap);
    leave();
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, patience, "the end"));
    EXPECT_EQ(told, "level_complete: level4_1");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level4_1, IsPlayedInTheMenusFromOneFileWithTheBombFirst) {
    layOutGame("level4_1", "bundle");
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 20, "the menu"));
    app.play(app.screenMainMenu->toGame("level4_1"));
    player.usesFinger = true;
    act("button_skip");
    sitDown();
    draw("584036", 7);  // backwards
    draw(lift, workTime);
    const double atBomb = craneX();
    draw(left, rideTime);
    EXPECT_EQ(craneX(), atBomb) << "the bomb takes all its energy";
    draw(drop, workTime);
    draw(left, rideTime);
    EXPECT_LT(craneX(), atBomb);
    comeDown();
    raiseAlarm();
    raiseAlarm();
    sitDown();
    draw(right, rideTime);
    draw(left, rideTime);
    draw(lift, workTime);
    draw(right, rideTime);
    draw(drop, workTime);
    comeDown();
    takeCard(atRightHeap);
    leave();
    const auto& completed = app.gameData.levelsCompleted;
    EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, "level4_1"); }, patience, "the end"));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
