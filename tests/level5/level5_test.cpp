#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"
#include "stage/random.h"

#include <algorithm>

namespace {

constexpr double patience = 60;
constexpr stage::Point nearButton{600, 860}, nearPlatform{300, 870};
constexpr stage::Point atStairs{960, 960}, atWater{1240, 960}, atPipe{1400, 960}, atExit{1700, 960};
constexpr stage::Point atPump{1480, 420}, atUpperStairs{1150, 400}, atTable{500, 430}, atUpperPipe{260, 430};
constexpr stage::Point besidePoster{100, 700};

struct Level5 : Hosted {
    Level5() { stage::fixRandom(0.5); }
    ~Level5() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(stage::Point to) {
        const auto free = [&] {
            return std::ranges::any_of(
                std::initializer_list<const char*>{"quay", "floor_wet", "floor_dry", "floor_up_left", "floor_up_right"},
                [&](const char* floor) {
                    const auto* area = player.find(floor);
                    return area && area->shown() && area->touchable;
                });
        };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.tap(to);
        player.run(4);
    }

    void callMagnet() {
        walk(nearButton);
        act("button");
        walk(nearPlatform);
    }
    void visitNeighbour() {
        walk(atPipe);
        act("crawl_up");
        walk(atTable);
    }
    void leaveNeighbour() {
        walk(atUpperPipe);
        act("crawl_down");
    }
    void fillBottle() {
        walk(atWater);
        act("water");
    }
    void climbToPump() {
        walk(atStairs);
        act("climb_up");
        walk(atPump);
        act("pump");
    }
    void climbDown() {
        walk(atUpperStairs);
        act("climb_down");
    }
};

TEST_F(Level5, IsPlayedToItsEnd) {
    layOutGame("level5");
    const LevelData data{.runType = "app"};
    start(LevelModule::open("level5"), &data);
    callMagnet();
    const auto waits = [&] { return player.find("platform")->touchable; };
    EXPECT_TRUE(player.waitFor(waits, patience, "the magnet"));
    EXPECT_TRUE(player.waitFor([&] { return !waits(); }, patience, "the magnet's impatience"));
    callMagnet();
    act("platform");

    visitNeighbour();
    EXPECT_FALSE(player.find("table")->touchable) << "nobody has put anything on it";
    leaveNeighbour();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    fillBottle();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    climbToPump();
    climbDown();
    walk(atExit);
    act("exit");
    act("exit");
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 20, "the end"));
    EXPECT_EQ(told, "level_complete: level5");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level5, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    layOutGame("level5", "bundle");
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 20, "the menu"));
    app.play(app.screenMainMenu->toGame("level5"));
    callMagnet();
    act("platform");

    climbToPump();
    climbDown();
    walk(atExit);
    act("exit");
    visitNeighbour();
    act("battery");
    for (const char* poster : {"cook_poster", "portrait"}) {
        act(poster);
        player.run(1);
        player.tap(besidePoster);
        walk(atTable);
    }
    leaveNeighbour();
    visitNeighbour();
    act("table");
    walk(atTable);
    EXPECT_FALSE(player.find("strange_thing")->shown()) << "it comes while he's away";
    leaveNeighbour();
    visitNeighbour();
    act("strange_thing");
    leaveNeighbour();
    fillBottle();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    climbToPump();
    climbDown();
    visitNeighbour();
    leaveNeighbour();
    walk(atExit);
    act("exit");
    act("exit");
    const auto& completed = app.gameData.levelsCompleted;
    EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, "level5"); }, 20, "the end"));
    EXPECT_EQ(app.gameData.secretsUnlocked, std::vector<std::string>{"strange_thing"});
    EXPECT_EQ(troubles(), "");
}

}  // namespace
