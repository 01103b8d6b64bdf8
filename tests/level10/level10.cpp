#include "../wholelevel.h"

#include <algorithm>

namespace {

constexpr double patience = 90;

// Places on the floors, in the scene.
constexpr stage::Point byFisherman{1144, 880}, byShore{850, 930}, byDoor{1564, 785}, eastOfCoast{1758, 921};
constexpr stage::Point westOfVillage{60, 885}, byHerbalist{604, 740}, byFarmer{814, 830}, byGarden{1410, 1055};
constexpr stage::Point byWorms{1554, 1048}, byPumpkin{1800, 985}, byCrone{1211, 850}, byChief{1357, 739};
constexpr stage::Point byGate{1279, 792};

struct Level10 : WholeLevel {
    Level10() : WholeLevel("level10") {}

    bool touchable(const char* name) {
        const auto* area = player.find(name);
        return area && area->shown() && area->touchable;
    }
    void act(const char* what) {
        ASSERT_TRUE(player.tap(what, patience)) << what;
        player.run(0.5);
    }
    void waitFree() {
        const auto free = [&] {
            return std::ranges::any_of(
                std::initializer_list<const char*>{"coast_floor", "village_floor", "village_floor_after", "chiefs_floor",
                                                   "fisherman_house_out", "leave_farmer"},
                [&](const char* name) { return touchable(name); });
        };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
    }
    void walk(stage::Point to) {
        waitFree();
        const auto* hero = player.find("hero");
        player.tap(hero->parent()->to(*hero->root(), to));
        player.run(0.5);
        player.waitFor([&, x = -1.0]() mutable { return std::exchange(x, hero->x) == hero->x; }, 20, "his walk");
    }

    void goToVillage() {
        walk(eastOfCoast);
        act("to_village");
        waitFree();
    }
    void goToCoast() {
        walk(westOfVillage);
        act("to_coast");
        waitFree();
    }
    void getWormBank() {
        walk(byFisherman);
        for (int talk = 0; talk < 3; ++talk) act("fisherman");
        waitFree();
    }
    void getFlask() {
        walk(byFarmer);
        act("farmers_house");
        act("farmer");
        act("farmer");
        act("leave_farmer");
        waitFree();
    }
    void getBrew() {
        walk(byHerbalist);
        act("herbalist");
        waitFree();
        player.run(12);
        act("herbalist");
        waitFree();
    }
    void cleanGarden() {
        walk(byGarden);
        act("garden");
        waitFree();
    }
    void getShovel() {
        walk(byFarmer);
        act("farmers_house");
        act("farmer");
        waitFree();
    }
    void digWorms() {
        walk(byGarden);
        walk(byWorms);
        act("worms");
        waitFree();
    }
    void giveWorms() {
        walk(byFisherman);
        act("fisherman");
        waitFree();
    }
    void getWater() {
        walk(byDoor);
        act("fisherman_house_in");
        act("bucket");
        act("fisherman_house_out");
        walk(byShore);
        act("water");
        waitFree();
    }
    void growPumpkin() {
        walk(byGarden);
        walk(byPumpkin);
        act("pumpkin");
        waitFree();
    }
    void takePumpkin() {
        walk(byGarden);
        walk(byPumpkin);
        act("pumpkin");
        waitFree();
    }
    void takeFish() {
        walk(byFisherman);
        act("fish");
        waitFree();
    }
    void giveToCrone() {
        walk(byCrone);
        act("crone");
        waitFree();
    }
    void getSalt() {
        walk(byChief);
        act("chiefs_house");
        act("chiefs_house");
        act("salt");
        waitFree();
    }
    void finish() {
        act("leave_chief");
        waitFree();
        walk(byGate);
        act("exit");
        expectEnd(60);
    }
};

TEST_F(Level10, IsPlayedToItsEnd) {
    startAlone();
    getWormBank();
    goToVillage();
    getFlask();
    getBrew();
    cleanGarden();
    getShovel();
    digWorms();
    goToCoast();
    giveWorms();
    getWater();
    goToVillage();
    growPumpkin();
    takePumpkin();
    giveToCrone();
    goToCoast();
    takeFish();
    goToVillage();
    giveToCrone();
    player.run(30);
    getSalt();
    finish();
}

}  // namespace
