#include "../wholelevel.h"

#include <algorithm>
#include <random>

namespace {

constexpr double patience = 90;

// Places on the floors, in the scene.
constexpr stage::Point byFisherman{1144, 880}, byShore{850, 930}, byDoor{1564, 785}, eastOfCoast{1820, 921};
constexpr stage::Point westOfVillage{130, 885}, byHerbalist{604, 740}, byFarmer{814, 830}, byGarden{1410, 1055};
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
        for (int talk = 0; talk < 3; ++talk) act("ask_fisherman");
        waitFree();
    }
    void getFlask() {
        walk(byFarmer);
        act("farmers_house");
        act("ask_farmer");
        act("ask_farmer");
        act("leave_farmer");
        waitFree();
    }
    void getBrew() {
        walk(byHerbalist);
        act("ask_herbalist");
        waitFree();
        player.run(12);
        act("ask_herbalist");
        waitFree();
    }
    void cleanGarden() {
        walk(byGarden);
        act("weeds");
        waitFree();
    }
    void getShovel() {
        walk(byFarmer);
        act("farmers_house");
        act("ask_farmer");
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
        act("ask_fisherman");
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
        act("ask_crone");
        waitFree();
    }
    void getSalt() {
        walk(byChief);
        act("chiefs_house");
        act("chiefs_house");
        act("take_salt");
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

/// Somebody who knows nothing: he goes here and there and taps what he can, until the level is over.
struct Wanderer : Level10 {
    struct Errand {
        stage::Point from;
        const char* what;
    };

    std::minstd_rand chance{10};

    bool atFloor(std::initializer_list<const char*> floors) {
        return std::ranges::any_of(floors, [&](const char* floor) { return touchable(floor); });
    }
    bool over() const { return !told.empty(); }
    void tryIt(const char* what) {
        if (touchable(what)) player.tap(what);
        player.run(1);
    }
    void runErrands(std::vector<Errand> errands, std::initializer_list<const char*> floors) {
        std::ranges::shuffle(errands, chance);
        for (const Errand& errand : errands) {
            if (over()) return;
            rest();
            if (!atFloor(floors)) return;
            walk(errand.from);
            tryIt(errand.what);
        }
    }
    /// Until he can do something again.
    void rest() {
        const auto free = [&] {
            return over() || atFloor({"coast_floor", "village_floor", "village_floor_after", "chiefs_floor",
                                      "fisherman_house_out", "leave_farmer", "ladder"});
        };
        EXPECT_TRUE(player.waitFor(free, 180, "the hero"));
    }
    void wander() {
        for (int round = 0; round < 150 && !over(); ++round) {
            rest();
            if (touchable("album") && !touchable("leave_farmer")) tryIt("ladder"), rest();
            if (touchable("fisherman_house_out")) tryIt("bucket"), rest(), tryIt("fisherman_house_out");
            if (touchable("leave_farmer")) {
                for (int talk = 0; talk < 3 && touchable("ask_farmer"); ++talk) tryIt("ask_farmer"), rest();
                tryIt("leave_farmer");
            }
            if (touchable("chiefs_floor")) {
                tryIt("take_salt"), rest();
                walk({1500, 660});
                tryIt("leave_chief");
            }
            if (touchable("coast_floor"))
                runErrands({{byFisherman, "ask_fisherman"}, {byFisherman, "fish"}, {byShore, "water"},
                            {byDoor, "fisherman_house_in"}, {eastOfCoast, "to_village"}},
                           {"coast_floor"});
            else if (atFloor({"village_floor", "village_floor_after"}))
                runErrands({{byGate, "exit"}, {byCrone, "ask_crone"}, {byHerbalist, "ask_herbalist"}, {byGarden, "weeds"},
                            {byWorms, "worms"}, {byPumpkin, "pumpkin"}, {byFarmer, "farmers_house"},
                            {byChief, "chiefs_house"}, {westOfVillage, "to_coast"}},
                           {"village_floor", "village_floor_after"});
        }
    }

    void playAtRandom(unsigned seed) {
        startAlone();
        chance.seed(seed);
        for (int burst = 0; burst < 6 && !over(); ++burst) {
            for (int i = 0; i < 600 && !over(); ++i) {
                player.tap(stage::Point{chance() % 1920 * 1.0, chance() % 1080 * 1.0});
                player.run(0.3);
            }
            player.tap(stage::Point{20, 1060});  // beside whatever is open
            player.run(2);
        }
        wander();
        expectEnd(30);
    }
};

TEST_F(Wanderer, FinishesAfterThousandsOfRandomClicks) {
    playAtRandom(10);
}

TEST_F(Wanderer, FinishesAfterThousandsOfRandomTouches) {
    player.usesFinger = true;
    playAtRandom(11);
}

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

TEST_F(Level10, IsPlayedInTheMenusFishFirstWithAllThatCanBeTried) {
    startInMenus();
    walk(byDoor);
    act("fisherman_house_in");  // it's locked
    getWormBank();
    act("ask_fisherman");  // he still has no worms
    goToVillage();
    walk(byGarden);
    act("weeds");  // the monster
    walk(byChief);
    act("chiefs_house");  // the crone scolds
    getFlask();
    getBrew();
    cleanGarden();
    walk(byGarden);
    walk(byPumpkin);
    act("pumpkin");  // it's the farmer's
    getShovel();
    digWorms();
    goToCoast();
    giveWorms();
    goToVillage();
    player.run(5);
    goToCoast();
    takeFish();
    goToVillage();
    giveToCrone();
    walk(byFarmer);
    act("farmers_house");
    act("ladder");
    act("album");
    player.run(2);
    player.tap(stage::Point{60, 1000});  // beside it
    player.run(2);
    act("ladder");
    act("leave_farmer");
    goToCoast();
    getWater();
    goToVillage();
    growPumpkin();
    takePumpkin();
    giveToCrone();
    player.run(30);
    getSalt();
    finish();
}

}  // namespace
