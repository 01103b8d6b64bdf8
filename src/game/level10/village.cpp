/*
 * Builds the village by day and decides what can be tapped in it. The constructor adds the things
 * of the scene, makes the houses and the loft, starts the sounds and the idle clips, and lays the
 * floors and areas. Their conditions read the state, such as gardenClean, gathered and stoneFed,
 * so a story opens or closes parts of the village just by setting a flag. A check on each update
 * starts the stone's warning when the hero carries the salt towards the door.
 */
#include "game/level10/village.h"

#include "game/ambient/insects.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level10/coast.h"
#include "game/level10/villagescene.h"
#include "game/places/village/loft.h"

using stage::Story;

static constexpr double lampsLeast = 60, lampsMost = 120;

Village::Village(Game& game)
    : LakesidePlace(game, "village", village::ground, {.sounds = "village_sounds"}), game(game) {
    // The things come first, because what follows finds its clips and pictures by name.
    for (const auto& things :
         {village::land, village::inHouses, village::loft, village::houseFronts, village::outdoorThings, village::front,
          village::sunlight, village::darkness, village::bubbles})
        addThings(things);
    thing("dark_around_herbalist")->visible = false;
    for (const char* thought : {"bubble_tobrin_think_about_fisherman", "bubble_tobrin_think_about_fermer"})
        keepBesideHero(thought, Game::heroThinks);
    farmersHouse = make<House>(game, *this, village::farmersHouseByDay);
    chiefsHouse = make<House>(game, *this, village::chiefsHouseByDay);
    loft = make<Loft>(game, *this);
    // Fetched but not started, unlike the other two: it swells when the hero enters the farmer's
    // house.
    farmerHums = sceneSound("fermer_sit_loop");
    potBubbles = sceneSound("crone_cooking_loop");
    stoneHums = sceneSound("obelisk_loop");
    potBubbles->play({.loops = -1});
    stoneHums->play({.loops = -1});
    addInsects();
    addFloors();
    addActions();

    farmerSits();
    croneCooks();
    monsterLurks();
    play(lampsGlow());
    level().addForUpdate([this] {
        // Runs on every update, so warned is what keeps the story from starting again, and
        // heroFree keeps it from breaking into another one, such as the taking of the salt.
        if (chiefsHouse->heroIn() && has("salt") && !warned && level().heroFree() && hero->x < village::warningBefore)
            level().act(warnOfStone());
    });
}

void Village::addInsects() {
    for (const char* butterfly : {"scene_village_butterflie_2_interactive", "scene_village_butterflie_3_interactive"})
        make<Butterfly>(clip(butterfly));
    make<Dragonfly>(clip("scene_village_dragonfly_1_interactive"));
}

void Village::addFloors() {
    // The same floor twice, with different ways across it. Outdoors exactly one of the two is
    // open, depending on whether the stone has been fed.
    addFloor(village::floor, village::way, [this] { return outdoors() && !stoneFed; })->name = "village_floor";
    addFloor(village::floor, village::wayAfterEndScene, [this] { return outdoors() && stoneFed; })->name =
        "village_floor_after";
    addFloor(village::gardenFloor, village::way, [this] { return outdoors() && gardenClean; })->name = "garden_floor";
    addFloor(village::chiefsFloor, village::chiefsRoom, [this] { return chiefsHouse->heroIn(); })->name =
        "chiefs_floor";
}

/// Where two overlap, the later one takes the tap.
void Village::addActions() {
    // These conditions are locals, gone when this method returns, so the lambdas below that use
    // them copy them.
    const auto atFarmer = [this] { return farmersHouse->heroIn() && !loft->heroIn(); };
    const auto handsFree = [this] { return game.handsFree(); };
    const auto nearChiefsDoor = [this] {
        return chiefsHouse->heroIn() && level().heroDistance(village::chiefsHouse.inside) < village::nearChiefsDoor;
    };

    addDetour(village::obelisk, village::heroBeforeStone, [this] { return !stoneFed; });
    addOutdoorAction(village::toCoast, &Village::goToCoast);
    addWayIn("farmer", village::farmerIn, &Village::enterFarmersHouse, handsFree);
    addWayOut("farmer", village::farmerOut, village::farmersThreshold, &Village::leaveFarmersHouse, atFarmer,
              &village::farmersWalls);
    addAction(village::farmer, &Village::talkToFarmer, [=, this] { return atFarmer() && farmerTalks(); });
    loft->addActions(*farmersHouse);

    chiefsDoor = addWayIn("chief", village::chiefIn, &Village::useChiefsDoor, handsFree);
    // The way out opens only near the door. From further inside, a tap below the house brings him
    // to the door first, and this area then gives way to the next one.
    addApproach(village::belowChiefsHouse, village::chiefsHouse.inside, village::chiefsRoom,
                [=, this] { return chiefsHouse->heroIn() && !nearChiefsDoor(); });
    addWayOut("chief", village::chiefOut, village::chiefsSteps, &Village::leaveChiefsHouse, nearChiefsDoor,
              &village::chiefsWalls);
    addAction(village::chief, &Village::listenToChief, [this] { return chiefsHouse->heroIn(); });
    addAction(village::salt, &Village::takeSalt, [this] { return chiefsHouse->heroIn() && !has("salt"); });

    // Closed while the door's clip plays: after he has handed over the flask he's free, but brew
    // still plays the same clip to shut the door.
    addOutdoorAction(village::herbalist, &Village::knock,
                     [this] { return game.handsFree() && !gathered && !clip("herbalist")->playing(); });
    // The pot's area and the crone's overlap. Hers is added later and wins while she listens;
    // otherwise the tap leads him to where she can hear him, and the next one reaches her.
    addDetour(village::pot, village::heroWaitsForSoup, [this] { return !gathered; });
    addOutdoorAction(village::crone, &Village::talkToCrone, [this] { return croneListens(); });
    addOutdoorAction(village::garden, &Village::useGarden, [this] { return !gardenClean; });
    addOutdoorAction(village::worms, &Village::useWormsBed,
                     [this] { return gardenClean && !wormsTaken && has("shovel") && game.handsFree(); });
    addOutdoorAction(village::pumpkin, &Village::usePumpkinBed,
                     [this] { return gardenClean && pumpkin != Pumpkin::taken && farmer != Farmer::runs; });
    // The lambda reads axe when it's tapped, and by then the assignment is done. The same goes for
    // barrow.
    axe = addOutdoorAction(
        village::axe, [this] { return useThing(axe, village::heroAtAxe, village::driadaAtAxe, "tobrin_use_axe"); },
        [this] { return village::axeReached.contains(hero->position()) && game.handsFree(); });
    barrow = addOutdoorAction(
        village::barrow,
        [this] { return useThing(barrow, village::heroAtBarrow, village::driadaAtBarrow, "tobrin_use_tachka"); },
        handsFree);
    addOutdoorAction(village::exit, &Village::leaveLevel, [this] { return stoneFed; });
}

Story Village::goToCoast() {
    return goTo(*game.coast);
}

/// Behind the old gate.
Story Village::lampsGlow() {
    while (true) {
        co_await pause(lampsLeast, lampsMost);
        // The lamps glow whether or not he's here, but are heard only if he is.
        if (here()) playSceneSound("lift_lamps");
        co_await shown(clip("lamps"));
    }
}
