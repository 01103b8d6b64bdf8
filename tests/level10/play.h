/*
 * Holds the steps of level 10, each a chain of walking to a place, using something there and
 * waiting until the hero is free. The steps don't check what came before: a caller has to keep an
 * order in which the level allows them, as play does. Several end inside a house, and the next one
 * then starts from there.
 */
#pragma once

#include "../levelplay.h"

struct Level10Play : LevelPlay {
    static constexpr const char* level = "level10";
    // Places on the floors, in the scene.
    static constexpr stage::Point byFisherman{1144, 880}, byShore{850, 930}, byDoor{1564, 785}, eastOfCoast{1820, 921};
    static constexpr stage::Point westOfVillage{170, 885}, byHerbalist{604, 740}, byFarmer{840, 830},
        byGarden{1410, 1055};
    static constexpr stage::Point byWorms{1554, 1048}, byPumpkin{1800, 985}, byCrone{1211, 850}, byChief{1357, 739};
    static constexpr stage::Point byGate{1279, 792};

    explicit Level10Play(stage::Player& player) : LevelPlay(player, 90) {}

    // Hides the act of LevelPlay together with its second argument. The extra half second lets an
    // action begin before the next wait asks whether he's free.
    void act(const char* what) {
        LevelPlay::act(what);
        player.run(0.5);
    }
    // Being in a house counts as free when its way out can be used. The farmer's upper room isn't
    // covered, so a test that goes up has to come down first.
    void waitFree() {
        waitForFloor({"coast_floor", "village_floor", "village_floor_after", "chiefs_floor", "fisherman_house_out",
                      "leave_farmer"});
    }
    void walk(stage::Point to) {
        waitFree();
        walkInScene(to);
    }

    void goToVillage() {
        waitFree();
        // No walk comes first, unlike in goToCoast, so this can be called from wherever he's free.
        goFor("to_village");
        waitForFloor({"village_floor", "village_floor_after"});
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
    // The first visit starts the brewing, and after 12 seconds the second fetches the result. He
    // must have the flask.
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
    // The same question as in getFlask, but asked after the garden is clean. He stays in the
    // house, and the next walk leads him out.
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
        waitFree();
        goFor("water");
        // waitFree looks for a usable place, not for a finished errand, so the errand gets its
        // time first.
        player.run(10);
        waitFree();
    }
    void growPumpkin() {
        walk(byGarden);
        walk(byPumpkin);
        act("pumpkin");
        waitFree();
    }
    // The same taps as growPumpkin; the level decides by what has happened whether he waters or
    // picks.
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
        waitFree();
        goFor("ask_crone");
        player.run(10);
        waitFree();
    }
    // Ends inside the chief's house, which leave relies on with its first tap.
    void getSalt() {
        walk(byChief);
        act("chiefs_house");
        act("chiefs_house");
        act("take_salt");
        waitFree();
    }
    void leave() {
        act("leave_chief");
        waitFree();
        walk(byGate);
        act("exit");
    }

    // Each errand yields what a later one needs: flask, brew, clean garden, shovel, worms, and
    // from the fisherman's side water and fish. The crone gets both her things before the salt is
    // fetched.
    void play() {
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
        leave();
    }
};
