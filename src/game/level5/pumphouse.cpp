/*
 * Furnishes the pump house and sets up where the hero can walk and what can be tapped. The
 * constructor fills the layers and makes the bubbles and posters, then adds the floors and the
 * actions. Nearly everything after that hangs on conditions that read room, drained, trade and
 * robotAtWater afresh, so the rest of the class opens or closes a way just by changing these
 * fields.
 */
#include "game/level5/pumphouse.h"

#include "game/ambient/lamplight.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/pipedoor.h"
#include "game/core/gui/speechbubble.h"
#include "game/level5/game.h"
#include "game/level5/objects/poster.h"
#include "game/level5/pumphouse_scene.h"

static constexpr stage::Point thoughtShift{-149, -284}, memoryShift{-400, -260};

// waterVolume reads waterSound, so it has to be declared after it in the class: members are
// initialised in the order of their declaration. It keeps the volume the sound had at the start.
PumpHouse::PumpHouse(Game& game)
    : Location("pump_house", {"right_scene_sounds", "level5_background_2"}),
      game(game),
      robot(game.robot),
      waterSound(sceneSound("bg2_water_loop")),
      pumpSound(sceneSound("bg2_water_pump_loop")),
      waterVolume(waterSound->volume) {
    addThings(pumphouse::walls);
    runWater();
    pipeBelow = make<PipeDoor>(layer("level_content_bg"), pumphouse::pipeBelow, "bg2_");
    pipeAbove = make<PipeDoor>(layer("level_content_bg"), pumphouse::pipeAbove, "bg2_");
    addThings(pumphouse::things);
    for (const stage::Point lamp : pumphouse::lamps)
        make<LampLight>(layer("level_content_og"), lamp, pumphouse::lampLight);
    for (const SnailData& snail : pumphouse::snails) make<Snail>(layer("level_content_og"), snail);

    const auto& dark = pumphouse::neighboursRoom;
    // Covers exactly the neighbour's room, since size and place come from the same rectangle.
    darkness = layer("level_content_og")->add(make<stage::Quad>(dark.width, dark.height, pumphouse::darkness));
    darkness->setPosition(dark.x, dark.y);
    addThings(pumphouse::bubbles);
    fearOfWater = make<SpeechBubble>(clip("bg2_robo_bubble"), "bg2_robo_bubble");
    needOfValve = make<SpeechBubble>(clip("bg2_valve_bubble"), "bg2_valve_bubble");
    wishToBeAlone = make<SpeechBubble>(clip("bg2_neighbour_bubble"), "bg2_neighbour_bubble");
    bottleWaits = make<SpeechBubble>(clip("bg2_bottle_waits_bubble"));
    valveWaits = make<SpeechBubble>(clip("bg2_valve_waits_bubble"));
    // Three bubbles are kept beside the hero, the two memories at a shift of their own. Those of
    // the robot and the neighbour are not.
    keepBesideHero("bg2_valve_bubble", thoughtShift);
    for (const char* memory : {"bg2_bottle_waits_bubble", "bg2_valve_waits_bubble"})
        keepBesideHero(memory, memoryShift);

    cookPoster = make<Poster>("scene_right/how_to_cook_snail_paper", pumphouse::cookPoster.at);
    portrait = make<Poster>("scene_right/dromk_poster", pumphouse::portrait.at);
    hideThing(pumphouse::hiddenSymbol);
    addFloors();
    addActions();
}

void PumpHouse::addFloors() {
    // The inner lambda copies where, because the conditions are still used after addFloors() has
    // returned.
    const auto in = [this](Room where) { return [this, where] { return room == where; }; };
    // The wet and the dry way share one floor, and drained picks between them, so at most one of
    // the two is open at a time.
    addFloor(pumphouse::floorBelow, pumphouse::wetWay, [this] { return room == Room::below && !drained; })->name =
        "floor_wet";
    addFloor(pumphouse::floorBelow, pumphouse::dryWay, [this] { return room == Room::below && drained; })->name =
        "floor_dry";
    addFloor(pumphouse::floorUpRight, pumphouse::upRightWay, in(Room::upRight))->name = "floor_up_right";
    addFloor(pumphouse::floorUpLeft, pumphouse::upLeftWay, in(Room::upLeft))->name = "floor_up_left";
}

/// Where two overlap, the later one takes the tap.
void PumpHouse::addActions() {
    // The stairs stay closed until the robot is at the water; the entry near the stairs below
    // repeats this condition and must change with it.
    addWay("stairs", pumphouse::upstairs, &PumpHouse::climbUp, [this] { return room == Room::below && robotAtWater; });
    addWay("stairs", pumphouse::downstairs, &PumpHouse::climbDown, [this] {
        return room == Room::upRight;
    })->addPart(pumphouse::neighboursRoom);
    // This way to the neighbour opens only once the trade is known. The pipe's own entry further
    // down has no such condition, so the hero can get up there before that.
    addWay("pipe", pumphouse::neighbours, &PumpHouse::crawlUp,
           [this] { return room == Room::below && trade != Trade::unknown; });
    addWay("pipe", pumphouse::outside, &PumpHouse::crawlDown, [this] {
        return room == Room::upLeft;
    })->addPart(pumphouse::outsideAbove);
    addEntry("pipe", pumphouse::crawlUp, &PumpHouse::crawlUp, [this] { return room == Room::below; });
    addEntry("pipe", pumphouse::crawlDown, &PumpHouse::crawlDown, [this] { return room == Room::upLeft; });
    // Only a hero between the two limits can enter here, while the way above asks nothing about
    // his place.
    addEntry("stairs", pumphouse::climbUp, &PumpHouse::climbUp, [this] {
        return room == Room::below && robotAtWater && hero->x > pumphouse::nearStairsFrom &&
               hero->x < pumphouse::nearStairsTo;
    });
    addEntry("stairs", pumphouse::climbDown, &PumpHouse::climbDown,
             [this] { return room == Room::upRight && hero->x < pumphouse::nearStairsAbove; });
    // The water can be tapped in just one state of the trade, with the bottle taken and not yet
    // any further.
    addAction(pumphouse::water, &PumpHouse::fillBottle,
              [this] { return room == Room::below && trade == Trade::bottleTaken; });
    // While the water is in, the exit rests as long as the robot's bubble is seen, so a second tap
    // can't start it over. Once drained, the bubble no longer matters and only the hero's place
    // counts.
    exit = addAction(pumphouse::exit, &PumpHouse::useExit, [this] {
        return room == Room::below && hero->x >= pumphouse::nearExit && (drained || !fearOfWater->seen());
    });
    // Closed for good once the water is drained, and for a while whenever the bubble about the
    // valve is seen.
    addAction(pumphouse::pump, &PumpHouse::usePump, [this] {
        return room == Room::upRight && hero->x > pumphouse::nearPump && !drained && !needOfValve->seen();
    });
    addAction(
        pumphouse::cookPoster, [this] { return cookPoster->used(); }, [this] { return isUpLeft(); });
    addAction(
        pumphouse::portrait, [this] { return portrait->used(); }, [this] { return isUpLeft(); });
    hatch = addAction(pumphouse::hatch, &PumpHouse::knock, [this] { return isUpLeft(); });
    addAction(pumphouse::battery, &PumpHouse::tryBattery, [this] { return isUpLeft(); })->unmark();
    addAction(pumphouse::table, &PumpHouse::useTable, [this] { return isUpLeft() && trades(); });
}
