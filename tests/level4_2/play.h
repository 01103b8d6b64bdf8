/*
 * Knows the places, the steps and the whole way through level4_2. Steps that lead to a place on
 * the floor go through walk(), which taps at the height of the floor he is on and returns when he
 * stands still and can walk again. The steps keep no record of where he is: ride() counts floors
 * from the current one, and the farm's switches stay as the last grow() left them, so the order in
 * play() and reachFactory() can't be changed freely.
 */
#pragma once

#include "../levelplay.h"

struct Level4_2Play : LevelPlay {
    static constexpr const char* level = "level4_2";
    // Where the hero goes, on the screen.
    static constexpr double atLift = 330, atReader = 420, inLockersRoom = 600, atPoster = 1100, atExit = 1650;
    static constexpr double atSaw = 900, atConsole = 880, atHatch = 900, outOfFarm = 500;
    static constexpr double inFactory = 1000, atFunnel = 1500, atPortal = 1700, inFog = 900;

    explicit Level4_2Play(stage::Player& player) : LevelPlay(player, 90) {}

    void press(const std::string& what) {
        act(what);
        player.run(0.6);
    }
    /// How high the floor lies on the screen where the hero can walk now; 0 while he can't.
    double floorY() const {
        static constexpr std::pair<const char*, double> floors[] = {{"floor_factory_hall", 950},
                                                                    {"floor_barracks_hall", 960},
                                                                    {"floor_farm", 715},
                                                                    {"floor_laboratory_hall", 510}};
        // Each floor is looked at through its pointer, so the level must be loaded; waitForHero()
        // checks that first.
        for (const auto& [name, y] : floors)
            if (const auto* floor = player.find(name); floor->shown() && floor->touchable) return y;
        return 0;
    }
    void waitForHero() {
        const auto free = [this] { return player.find("floor_farm") && floorY() > 0; };
        // Gives the last tap time to take the floor away from him; otherwise the wait could end
        // before the deed has begun.
        player.run(0.1);
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
    }
    void walk(double x) {
        waitForHero();
        player.tap(stage::Point{x, floorY()});
        const auto* hero = player.find("hero");
        stage::Point last;
        // He has arrived when two looks 0.2 s apart find him at exactly the same point.
        do {
            last = hero->position();
            player.run(0.2);
        } while (hero->position() != last);
        waitForHero();
    }
    void ride(const char* way, int floors = 1) {
        // Each floor is a ride of its own, with a new walk to the panel.
        for (; floors > 0; --floors) {
            walk(atLift);
            act("lift_panel");
            act(way);
            player.run(1);
            waitForHero();
        }
    }
    bool has(const char* item) const { return player.find(std::string("item_") + item); }

    void stopSaw() {
        ride("lift_down");
        act("barrel");
        ride("lift_up", 2);
        walk(atSaw);
    }
    void grow(const std::vector<const char*>& switches) {
        walk(atConsole);
        press("farm_console");
        player.run(1);
        // A tap turns a switch over: water and light followed by water alone leaves just the light
        // on.
        for (const char* turned : switches) press(turned);
        press("farm_button");
        player.run(2);
        waitForHero();
        goFor("bed");
        player.run(5);
        waitForHero();
    }
    void clearBed() {
        walk(atConsole);
        press("farm_console");
        player.run(1);
        // With a crop in the bed the same button clears it instead of growing one.
        press("farm_button");
        player.run(2);
    }
    void stealCard() {
        act("guard");
        player.run(5);
        for (const char* deed : {"guard", "guard", "way_out"}) act(deed);
        waitForHero();
        walk(outOfFarm);  // the alarm
    }
    void openLockersRoom() {
        act("lockers_reader");
        player.run(8);
        waitForHero();
    }
    void takeMask() {
        walk(inLockersRoom);
        act("lockers");
        act("locker_6");
        for (int wheel = 1; const int symbol : {3, 2, 0, 3}) {
            // The wheels begin with symbol 3, so one turn shows 0: the code 3, 2, 0, 3 takes 0, 3,
            // 1 and 0 turns.
            for (int turns = (symbol + 1) % 4; turns > 0; --turns) press("code_wheel_" + std::to_string(wheel));
            ++wheel;
        }
        player.run(1);
        // The first tap chose the locker, this one takes the mask out of it.
        act("locker_6");
        player.run(3);
        player.tap(stage::Point{200, 300});
        player.run(1);
    }
    void takeDuck() {
        walk(atPortal);
        for (const char* deed : {"blue_portal", "duck", "orange_portal"}) act(deed);
    }
    void throwIn(const char* mushroom) {
        walk(atFunnel);
        press("funnel");
        act(mushroom);
        waitForHero();
    }
    void openExit() {
        waitForHero();
        goFor("computer");  // he puts his mask on and goes on to it
        const auto answered = [this] { return player.find("comp_display_open_door")->visible; };
        EXPECT_TRUE(player.waitFor(answered, patience, "the computer"));
        waitForHero();
    }
    void leave() {
        walk(atExit);
        act("exit");
    }

    /// With a violet mushroom and the gas mask.
    void reachFactory() {
        stopSaw();
        grow({"farm_water", "farm_light"});
        walk(atHatch);
        act("hatch");
        waitForHero();
        act("hatch");
        stealCard();
        walk(atConsole);
        clearBed();
        grow({"farm_water"});
        // From the farm one ride down leads to the lockers, and the next, after the mask, to the
        // factory.
        ride("lift_down");
        openLockersRoom();
        takeMask();
        ride("lift_down");
        act("glass_door_reader");
        walk(atLift + 200);
        walk(inFactory);
    }
    void wreckLaboratoryAndLeave() {
        throwIn("choose_mushroom_violet");
        walk(atLift + 200);
        ride("lift_up", 3);
        openExit();
        ride("lift_down", 2);
        leave();
    }

    void play() {
        reachFactory();
        takeDuck();
        wreckLaboratoryAndLeave();
    }
};
