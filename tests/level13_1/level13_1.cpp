#include "../wholelevel.h"

#include <algorithm>
#include <random>

namespace {

constexpr double patience = 60;

// Places on the floors, in the scene.
constexpr stage::Point byFarmer{814, 830}, byHerbalist{604, 740}, byChief{1357, 739}, byBarrow{1180, 990};
constexpr stage::Point westOfVillage{130, 885}, byGarden{1380, 1040};
constexpr stage::Point eastOfCoast{1820, 921}, byRobot{1050, 1000}, byFire{1144, 884}, byDoor{1564, 785};

struct Level13_1 : WholeLevel {
    Level13_1() : WholeLevel("level13_1") {}

    bool touchable(const char* name) {
        const auto* area = player.find(name);
        return area && area->shown() && area->touchable;
    }
    void act(const char* what) {
        ASSERT_TRUE(player.tap(what, patience)) << what;
        player.run(0.5);
    }
    void walk(stage::Point to) {
        ASSERT_TRUE(player.waitFor([&] { return touchable("coast_floor") || touchable("village_floor"); }, patience,
                                   "the hero"));
        const auto* hero = player.find("hero");
        player.tap(hero->parent()->to(*hero->root(), to));
        player.run(0.5);
        player.waitFor([&, x = -1.0]() mutable { return std::exchange(x, hero->x) == hero->x; }, 20, "his walk");
    }
    void leave() {
        walk(byGarden);
        ASSERT_TRUE(player.waitFor([&] { return touchable("lift"); }, patience, "the lift"));
        act("lift");
        expectEnd(30);
    }
};

TEST_F(Level13_1, IsPlayedToItsEnd) {
    startAlone();
    leave();
}

TEST_F(Level13_1, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    player.run(60);  // until the lift has come, which nobody needs to take at once
    walk(byFarmer);
    act("farmers_house");
    act("ladder");
    act("album");
    player.run(2);
    player.tap(stage::Point{60, 1000});  // beside it
    player.run(2);
    act("ladder");
    act("leave_farmer");
    walk(byHerbalist);
    act("herbalists_house");
    player.run(4);
    act("flask");
    act("leave_herbalist");
    walk(byChief);
    act("chiefs_house");
    act("leave_chief");
    walk(byBarrow);
    act("barrow");
    walk(westOfVillage);
    act("to_coast");
    walk(byRobot);
    act("robot");
    walk(byFire);
    act("campfire");
    act("campfire");
    walk(byDoor);
    act("fisherman_house_in");
    act("fisherman_paper");
    player.run(2);
    player.tap(stage::Point{60, 1000});
    player.run(2);
    act("fisherman_house_out");
    walk(eastOfCoast);
    act("to_village");
    leave();
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"flask"});
}

TEST_F(Level13_1, FinishesAfterThousandsOfRandomTaps) {
    startAlone({"flask"});
    std::minstd_rand chance{13};
    for (int i = 0; i < 4000 && told.empty(); ++i) {
        player.usesFinger = i >= 2000;
        player.tap(stage::Point{chance() % 1920 * 1.0, chance() % 1080 * 1.0});
        player.run(0.3);
    }
    for (int tries = 0; tries < 20 && told.empty(); ++tries) {
        player.tap(stage::Point{20, 1060});  // beside whatever is open
        player.run(8);
        for (const char* way : {"ladder", "leave_farmer", "leave_herbalist", "leave_chief", "fisherman_house_out"}) {
            if (way == std::string("ladder") && touchable("leave_farmer")) continue;
            if (touchable(way)) player.tap(way);
            player.run(8);
        }
        if (touchable("coast_floor")) walk(eastOfCoast), player.tap("to_village", 1), player.run(8);
        if (touchable("village_floor")) walk(byGarden), touchable("lift") && player.tap("lift");
        player.run(10);
    }
    expectEnd(30);
}

}  // namespace
