/*
 * Tries the machines of level4_2 one after the other on the three bare floors of the
 * level4_2_machines module, and at the end taps about at random to see that nothing gets stuck.
 * The fixture starts the module anew for each test and waits until the game phase has begun; its
 * methods then lead the hero by taps and read the result from clips and from what is shown.
 * TearDown() demands that no troubles are left, so a tap that's meant to fail has to be followed
 * by clearTroubles().
 */
#include "../hosted.h"
#include "../playedlevel.h"
#include "stage/clip.h"

#include <random>

namespace {

constexpr double patience = 15;
constexpr stage::Point besideCloseUp{200, 300}, onForestGround{600, 900};
constexpr double atLockers = 700, atPoster = 1200, atFarmConsole = 900, atBed = 1300, atConveyor = 1650;

/// The machines on three floors, which an area joins in a circle.
struct Machines : Hosted {
    static void SetUpTestSuite() { layOutGame("level4_2"); }
    void SetUp() override {
        const LevelData data{.runType = "app"};
        start(LevelModule::open(stage::Module::open("level4_2_machines")), &data);
        ASSERT_TRUE(waitForState("gameplay_phase", "game", 30));
        player.run(2);
    }
    void TearDown() override { EXPECT_EQ(troubles(), ""); }

    void act(const char* what, double seconds = 1) {
        ASSERT_TRUE(player.tap(what, patience));
        player.run(seconds);
    }
    // Only for names that exist; if the thing isn't a Clip, the cast throws std::bad_cast.
    const stage::Clip& clip(const std::string& name) const {
        return dynamic_cast<const stage::Clip&>(*player.find(name));
    }
    bool shown(const char* name) const { return player.find(name) && player.find(name)->shown(); }
    void walk(double x) {
        // The floors lie at different heights on the screen; the background that's shown tells
        // which one he is on, and 712 is left for the farm.
        const double floorY = shown("level_0_bg") ? 960 : shown("level_1_bg") ? 970 : 712;
        player.tap(stage::Point{x, floorY});
        player.run(10);
    }
    void goTo(const char* floor) {
        player.run(2);
        // The floors form a circle of three, so the tries end once he has been all round it.
        for (int floors = 3; !shown(floor) && floors > 0; --floors) {
            walk(300);
            act("next_floor");
        }
        ASSERT_TRUE(shown(floor));
    }

    // The lockers.

    bool lockerIsOpen(int number) const {
        return clip("door_of_locker_" + std::to_string(number)).currentFrame() == 20;
    }
    void turnWheels(const std::array<int, 4>& code) {
        // A wheel at symbol 3 comes to 0 with its first turn, so symbol 0 takes one turn, 2 takes
        // three and 3 none.
        for (std::size_t wheel = 0; wheel < code.size(); ++wheel)
            for (int turns = (code[wheel] + 1) % 4; turns > 0; --turns)  // they begin with the last symbol
                act(("code_wheel_" + std::to_string(wheel + 1)).c_str(), 0.4);
    }
    void openLocker(int number, const std::array<int, 4>& code) {
        act(("locker_" + std::to_string(number)).c_str());
        turnWheels(code);
        player.run(1);
        EXPECT_TRUE(lockerIsOpen(number)) << number;
    }

    // The greenhouse.

    void pick(const std::string& colour) {
        walk(atBed);
        act("mushrooms", 4);
        EXPECT_TRUE(shown(("item_mushroom_" + colour).c_str())) << colour;
    }
};

TEST_F(Machines, TheLockersOpenOneAtATimeWithTheCodesOfThePoster) {
    act("card_reader");
    EXPECT_TRUE(shown("buble_card"));
    player.run(3);
    EXPECT_FALSE(shown("buble_card"));

    walk(atLockers);
    act("lockers");
    act("locker_6");
    turnWheels({3, 0, 1, 2});  // that of another locker
    player.run(1);
    EXPECT_FALSE(lockerIsOpen(6));
    EXPECT_FALSE(lockerIsOpen(1));

    openLocker(1, {3, 0, 1, 2});
    openLocker(4, {0, 3, 0, 2});
    EXPECT_FALSE(lockerIsOpen(1));
    openLocker(6, {3, 2, 0, 3});
    // The second tap, on the open locker, takes the mask out.
    act("locker_6", 3);
    EXPECT_TRUE(shown("item_gasmask"));
    openLocker(8, {0, 2, 3, 1});
    openLocker(1, {3, 0, 1, 2});
    player.tap(besideCloseUp);
    player.run(1);
    EXPECT_FALSE(shown("locker_1"));

    walk(atPoster);
    act("poster");
    walk(atLockers);
    // With the mask taken the reader no longer gives him the thought but the scene with the card,
    // in which the hero is first hidden and then back; hence no wait after the tap.
    act("card_reader", 0);
    for (const bool seen : {false, true})
        EXPECT_TRUE(player.waitFor([&] { return shown("hero") == seen; }, patience, "the hero with his card"));
}

TEST_F(Machines, TheGreenhouseGrowsByWaterAndLight) {
    goTo("level_2_bg");
    const struct {
        const char *turned, *colour;
        bool isNew = true;
    } crops[] = {
        {"farm_water", "blue"}, {"farm_light", "brown"}, {"farm_water", "violet"}, {"farm_light", "blue", false}};
    // The switches stay as they are between rounds, and a tap turns one over: water gives blue,
    // water and light brown, light alone violet, neither blue again.
    for (const auto& [turned, colour, isNew] : crops) {
        walk(atFarmConsole);
        act("farm_console");
        act(turned);
        act("farm_button", 0.3);
        act("farm_button", 2);  // it can't be cleared while it grows
        EXPECT_TRUE(shown((std::string("mushrooms_") + colour).c_str()));
        if (isNew)
            pick(colour);
        else
            EXPECT_FALSE(player.find("mushrooms")->touchable) << "he has a blue one already";
        walk(atFarmConsole);
        act("farm_console");
        act("farm_button");
        EXPECT_FALSE(shown((std::string("mushrooms_") + colour).c_str()));
    }
}

TEST_F(Machines, TheHeroThrowsWhatHeHasAndVisitsTheForestAsOftenAsHeLikes) {
    goTo("level_2_bg");
    walk(atFarmConsole);
    act("farm_console");
    act("farm_light");
    act("farm_button", 3);
    pick("violet");

    goTo("level_0_bg");
    // He arrives at x 300, which is 164 from the door at 464 and so within its 300; at the
    // conveyor he's far outside.
    EXPECT_EQ(clip("glass_door").currentFrame(), 31);
    walk(atConveyor);
    EXPECT_EQ(clip("glass_door").currentFrame(), 1);
    act("conveyor");
    EXPECT_FALSE(player.tap("choose_mushroom_blue"));
    // The tap above is meant to find nothing; what it recorded would make TearDown() fail.
    stage::clearTroubles();
    act("choose_mushroom_violet");
    EXPECT_EQ(host->level().getSignals().getState("thrown"), "violet");
    EXPECT_FALSE(shown("choose_mushroom_violet"));

    act("blue_portal", 15);
    player.tap(onForestGround);
    player.run(1);
    EXPECT_TRUE(shown("longing"));
    act("duck");
    act("orange_portal", 8);
    EXPECT_TRUE(shown("level_0_bg"));
    act("blue_portal", 45);
    EXPECT_TRUE(shown("hero"));
    EXPECT_FALSE(shown("level_0_bg"));
    act("orange_portal", 8);
    for (int visit = 0; visit < 3; ++visit) {
        act("blue_portal", 0);
        act("orange_portal", 8);
    }
    player.run(60);  // nothing in the forest still waits for what a short visit has cut off
    act("conveyor");
    walk(300);
}

TEST_F(Machines, AnythingCanStillBeDoneAfterAnyTaps) {
    std::mt19937 chance(42);
    const auto between = [&](int from, int to) { return std::uniform_int_distribution(from, to)(chance); };
    const auto tapAround = [&](int taps) {
        for (; taps > 0; --taps) {
            player.tap(stage::Point{between(100, 1900) * 1.0, between(60, 1000) * 1.0});
            // A pause of 0 to 1 s, so some taps follow at once.
            player.run(between(0, 20) * 0.05);
        }
        player.run(15);
        player.tap(besideCloseUp);
        player.run(10);
    };
    for (const char* floor : {"level_1_bg", "level_2_bg", "level_0_bg"}) {
        goTo(floor);
        tapAround(400);
        // The taps may have taken him into the forest, and goTo() only knows the floors.
        if (player.find("orange_portal")->shown()) act("orange_portal", 10);
    }
    goTo("level_1_bg");
    walk(atLockers);
    act("lockers");
    act("locker_4");  // so that the wheels begin anew
    if (!lockerIsOpen(6)) openLocker(6, {3, 2, 0, 3});
}

}  // namespace
