/*
 * Builds the right-hand scene and ties its taps to the story. The constructor adds the pictures
 * and objects in drawing order, then the floors, then the actions. Floors and actions are set up
 * once and carry conditions that look at the room, the trade, the water and the hero's position,
 * so the story switches them by changing that state and needn't add or remove any.
 */
#include "game/level5/sceneright.h"

#include "game/ambient/lamplight.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/helpnotebook.h"
#include "game/level5/game.h"
#include "game/level5/objects/pipedoor.h"
#include "game/level5/objects/poster.h"
#include "game/level5/objects/speechbubble.h"
#include "game/level5/pumphouse.h"

// Clips that repeat a part of themselves until the story sends them on.
static constexpr int pumpRuns = 60, waterRuns = 30, robotWaits = 306, robotWaited = 517;

static constexpr stage::Point thoughtShift{-149, -284};

// When the clip reaches the frame to, it's sent back to from, so the pump's glass goes from 60 to
// 1 again. The handler stays in place after it has run, so the loop continues until the story
// plays past that frame.
static void repeat(stage::Clip* clip, int from, int to) {
    level().setOnGafMcFrame(
        clip, to, [=] { clip->playFrom(from); }, OnFrame::always);
}

// The volume is read from the sound itself, as the level to return to after a silence. Members are
// initialised in the order of their declaration, so waterSound must be declared before
// waterVolume.
SceneRight::SceneRight(Game& game)
    : Location("scene_right", {"right_scene_sounds", "level5_background_2"}),
      game(game),
      robot(game.robot),
      waterSound(sceneSound("bg2_water_loop")),
      pumpSound(sceneSound("bg2_water_pump_loop")),
      waterVolume(waterSound->volume) {
    addThings(pumphouse::things);
    repeat(clip("bg2_water_pump_glass"), 1, pumpRuns);
    repeat(clip("bg2_water"), 1, waterRuns);
    repeat(clip("bg2_robo_tobrin_up_down"), robotWaits, robotWaited);
    pipeBelow = make<PipeDoor>(layer("level_content_bg"), pumphouse::pipeBelow);
    pipeAbove = make<PipeDoor>(layer("level_content_bg"), pumphouse::pipeAbove);
    for (const stage::Point lamp : pumphouse::lamps)
        make<LampLight>(layer("level_content_og"), lamp, LampLightData::level5);
    for (const SnailData& snail : pumphouse::snails) make<Snail>(layer("level_content_og"), snail);

    const auto& dark = pumphouse::neighboursRoom;
    // Added after the lamps and snails, so it covers them inside the room, and before the bubbles,
    // which have to stay readable on top of it.
    darkness = layer("level_content_og")->add(make<stage::Quad>(dark.width, dark.height, pumphouse::darkness));
    darkness->setPosition(dark.x, dark.y);
    addThings(pumphouse::bubbles);
    fearOfWater = make<SpeechBubble>(clip("bg2_robo_bubble"), "bg2_robo_bubble");
    needOfValve = make<SpeechBubble>(clip("bg2_valve_bubble"), "bg2_valve_bubble");
    // The thought follows the hero on every update. With him at 1491, 321 by the pump, it hangs at
    // 1342, 37.
    level().addForUpdate([this] { clip("bg2_valve_bubble")->setPosition(hero->position() + thoughtShift); });

    cookPoster = make<Poster>("scene_right/how_to_cook_snail_paper", pumphouse::cookPoster.at);
    portrait = make<Poster>("scene_right/dromk_poster", pumphouse::portrait.at);
    HelpNotebook& notebook = *level().notebook;
    notebook.magnifier->addEraseArea(notebook.createEraseArea(pumphouse::hiddenSymbol.x, pumphouse::hiddenSymbol.y,
                                                              layer("level_content_bg"),
                                                              getImage("bg2/symbol1", "texture_atlas_notebook")));
    addFloors();
    addActions();
}

void SceneRight::addFloors() {
    // The inner function keeps its own copy of where, so it still works when the floor asks it
    // long after addFloors has returned.
    const auto in = [this](Room where) { return [this, where] { return room == where; }; };
    // The lower floor is added twice with the same rectangle but different ways. As one needs the
    // water and the other its absence, at most one floor holds at any time.
    addFloor(pumphouse::floorBelow, pumphouse::wetWay, [this] { return room == Room::below && !drained; })->name =
        "floor_wet";
    addFloor(pumphouse::floorBelow, pumphouse::dryWay, [this] { return room == Room::below && drained; })->name =
        "floor_dry";
    addFloor(pumphouse::floorUpRight, pumphouse::upRightWay, in(Room::upRight))->name = "floor_up_right";
    addFloor(pumphouse::floorUpLeft, pumphouse::upLeftWay, in(Room::upLeft))->name = "floor_up_left";
}

/// Where two overlap, the later one takes the tap.
void SceneRight::addActions() {
    addAction(pumphouse::crawlUp, &SceneRight::crawlUp, [this] { return free(Room::below); });
    addAction(pumphouse::crawlDown, &SceneRight::crawlDown, [this] { return free(Room::upLeft); });
    // The robot does the lifting, so it must have stopped at the water first. The hero has to be
    // between 750 and 1120, near the stairs.
    addAction(pumphouse::climbUp, &SceneRight::climbUp, [this] {
        return free(Room::below) && robotAtWater && hero->x > pumphouse::nearStairsFrom &&
               hero->x < pumphouse::nearStairsTo;
    });
    addAction(pumphouse::climbDown, &SceneRight::climbDown,
              [this] { return free(Room::upRight) && hero->x < pumphouse::nearStairsAbove; });
    // The water can be tapped only with the empty bottle in hand. Once it's filled, trade has
    // moved on and the spot falls silent.
    addAction(pumphouse::water, &SceneRight::fillBottle,
              [this] { return free(Room::below) && trade == Trade::bottleTaken; });
    // While the water runs, a tap here just brings up the robot's fear, so the spot rests as long
    // as that bubble is seen. After the draining the bubble no longer matters.
    exit = addAction(pumphouse::exit, &SceneRight::useExit, [this] {
        return room == Room::below && hero->x >= pumphouse::nearExit && (drained || !fearOfWater->seen());
    });
    // He arrives above at 1176 and has to walk past 1385 before the pump responds. It's done with
    // for good when the water has drained.
    addAction(pumphouse::pump, &SceneRight::usePump, [this] {
        return room == Room::upRight && hero->x > pumphouse::nearPump && !drained && !needOfValve->seen();
    });
    addAction(
        pumphouse::cookPoster, [this] { return cookPoster->used(); }, [this] { return isUpLeft(); });
    addAction(
        pumphouse::portrait, [this] { return portrait->used(); }, [this] { return isUpLeft(); });
    addAction(pumphouse::battery, &SceneRight::tryBattery, [this] { return isUpLeft(); });
    // The table answers in the three states where something can be given or taken, and in no
    // others, because useTable has to find one of them.
    addAction(pumphouse::table, &SceneRight::useTable, [this] {
        return isUpLeft() &&
               (trade == Trade::bottleOffered || trade == Trade::bottleFilled || trade == Trade::valveOffered);
    });
}
