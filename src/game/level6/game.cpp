/*
 * Sets up the laboratory level: actors, scenery, lift, doors and close-ups, and the conditions
 * under which each spot can be tapped. init() makes the actors, then the scene, then the spots,
 * and starts the stories last, as they need what was made before. The progress is kept in a few
 * fields, mainly above for the storey, way for how far the pair has come and flask for the brew.
 * The tap conditions read these fields, so a story opens and closes spots by changing a field.
 */
#include "game/level6/game.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/audio/steps.h"
#include "game/ambient/lamplight.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/pipedoor.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/magnifier.h"
#include "game/core/gui/speechbubble.h"
#include "game/level6/objects/displayhelp.h"
#include "game/level6/objects/labmini.h"
#include "game/level6/objects/minigamelab.h"
#include "game/level6/scene.h"

static constexpr int robotBehindHero = 20;
static constexpr double liftSpeed = 140;
static constexpr stage::Point liftPivot{275, 218}, fencePivot{275, 198};
static constexpr stage::Point thoughtShift{-100, -240};
static constexpr int fenceClosed = 13;
static constexpr stage::Point robotPivot{222, 197}, flaskWalkPivot{276, 201}, flaskStayPivot{271, 201};

Game::Game()
    : BasicLevel("level6", {.gafBundles = {"gaf_main", "robo_throw_mushroom", "teleport_on", "gaf_flasks"},
                            .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    robot = addRobo(scene::robotOutside, robotBehindHero);
    robot->hide();
    auto* standing = getGafMovieClip("gaf_robo_stay_short");
    standing->setPivot(robotPivot.x, robotPivot.y);
    robot->addStayContent(
        "stay_short", standing,
        soundsWith("robo_stay_short").createRelativeSound({"robo_stay_short", GlobalParametrs::AUDIO_G_LEVEL_SOUNDS}));
    addHero(scene::heroOutside);
    hero->hide();
    hero->getSteps()->enableSurface("crab", false);
    hero->addWalkStayAnims("gaf_tobrin_walk_with_flask", "walk_with_flask", "gaf_tobrin_stay_with_flask",
                           "stay_with_flask", flaskWalkPivot, flaskStayPivot);
    // Matches flask, which starts as none. The clips with the flask have been added just before,
    // ready for when he carries it.
    showFlask(false);
    addParallax({.content = 100}, stage::designWidth);
    notebook = make<HelpNotebook>("notebook_bg", scene::notebookPage);

    buildScene();
    addActions();
    for (const char* loop : {"steam_loop", "krab_lamp"}) sceneSound(loop)->play({.loops = -1});
    play(crabWaits());
    play(buttonBlinks());
    play(bridgeShakes());
    addTeleportDoor();
    // An act of the hero, unlike the three stories above, which go on beside whatever he does.
    act(arrive());
}

void Game::buildScene() {
    auto *back = layer("level_content_bg"), *front = layer("level_content_og");
    addThings(scene::things);
    clip("mushroom")->stopAt(scene::greenGrown);

    // Two journeys have a sound: the call brings the lift from "away" to "down", the ride takes it
    // from "down" to "up".
    lift = make<SimpleLift>(back, LiftData{.stations = scene::liftStations,
                                           .speed = liftSpeed,
                                           .transition = ease::linear,
                                           .sounds = {{"away", "down", "lift_down"}, {"down", "up", "lift_up"}}});
    auto* platform = lift->add(getGafMovieClip("gaf_lift"));
    platform->setPivot(liftPivot.x, liftPivot.y);
    platform->play();
    // The fence is on the front layer and the platform on the back one, so the pair can be drawn
    // between them.
    auto* fence = front->add(getGafMovieClip("gaf_lift_active"));
    fence->setPivot(fencePivot.x, fencePivot.y);
    // The lift must be at its station before the fence copies its position. From then on the
    // fence, which isn't a child of the lift, moves along as a part of it.
    lift->setOnStation("away");
    fence->setPosition(lift->position());
    lift->addPart(fence);
    // The same frames serve both ways: 1 to 13 shuts the fence, 13 to 1 opens it.
    lift->addGate(LiftGate::ofClips({fence}, {1, fenceClosed}, {fenceClosed, 1}, false));
    lift->visible = false;
    doorBelow = make<PipeDoor>(back, scene::pipeBelow);
    doorAbove = make<PipeDoor>(back, scene::pipeAbove);

    // The lists go in between the objects because what is added later to a layer is drawn over
    // what is there: these cover the doors, the next ones the flasks on the bench.
    addThings(scene::beforeTheDoors);
    labMini = make<LabMini>(back, scene::flasksOnBench);
    addThings(scene::beforeTheBench);
    for (const stage::Point lamp : scene::lamps) make<LampLight>(front, lamp, LampLightData::level6);
    addThings(scene::beforeTheLamps);
    hideThing(scene::mushroomSpirit, 250, 250);
    hideThing(scene::pitSpirit, 280, 200);
    addThings(scene::inTheDark);
    // Takes a clip by its name, so the lists have to be added before.
    wishForRed = make<SpeechBubble>(clip("wish_for_red_bubble"));
    keepBesideHero("wish_for_red_bubble", thoughtShift);

    lab = make<MinigameLab>();
    display = make<DisplayHelp>();
}

/// Where two overlap, the later one takes the tap.
void Game::addActions() {
    // One floor until the bridge breaks, then one on each side of the pit. As way has a single
    // value, no two of these three are open together.
    addFloor(scene::lowerFloor, scene::lowerWay, [this] { return !above && way == Way::bridge; })->name = "lower_floor";
    addFloor(scene::floorBeforePit, scene::lowerWay, [this] { return !above && way == Way::pit; })->name =
        "floor_before_pit";
    // Relies on the order of Way: farSide, lift and teleport all pass. A new stage has to be put
    // into the enum at its place in the story.
    addFloor(scene::floorBehindPit, scene::lowerWay, [this] { return !above && way >= Way::farSide; })->name =
        "floor_behind_pit";
    addFloor(scene::laboratoryFloor, scene::upperWay, [this] { return above; })->name = "laboratory_floor";
    addFloor(scene::teleportFloor, scene::upperWay, [this] { return above && way == Way::teleport; })->name =
        "teleport_floor";

    addWay("hatch", scene::downstairs, &Game::climbDown, [this] { return above && way != Way::teleport; })->unmark();
    // Needs laboratorySeen, so the first way up is by the door below.
    addWay("hatch", scene::upstairs, &Game::climbUp, [this] {
        return !above && laboratorySeen && way != Way::pit;
    })->unmark();
    // Kept in a field because its cursor changes once the hatch is open.
    hatch = addEntry("hatch", scene::doorBelow, &Game::useDoorBelow, [this] { return !above; });
    addEntry("hatch", scene::doorAbove, &Game::climbDown, [this] { return above; });
    addAction(
        scene::crab, [this] { return withFreeHands(visitCrab()); },
        [this] { return !above && way == Way::bridge && hero->x > scene::nearCrab; });
    addAction(scene::liftButton, &Game::callLift, [this] { return !above && way == Way::farSide; });
    addAction(scene::lift, &Game::rideUp, [this] { return !above && way == Way::lift && lift->station() == "down"; });
    addAction(
        scene::shyMushroom, [this] { return withFreeHands(touchMushroom()); },
        [this] { return above && mushroomAsleep; });
    // One spot for two deeds: with none he uses the laboratory, with brews or ready he goes for
    // the flask. From carried on it is closed.
    bench = addAction(
        scene::lab, [this] { return flask == Flask::none ? useLab() : takeFlask(); },
        [this] { return above && flask < Flask::carried; });
    addAction(scene::display, &Game::useDisplay, [this] { return above && flask == Flask::none; });
    // Shares no state with the mushroom spot below: this one ends where flask becomes carried, and
    // there pouring begins. The thought is played, not acted, as the hero has nothing to do for
    // it.
    addAction(
        scene::greenMushroom, [this] { play(wishForRed->show()); },
        [this] { return !above && crabFed && flask < Flask::carried; })
        ->unmark();
    addAction(scene::mushroom, &Game::pourFlask, [this] { return !above && flask == Flask::carried; });
    // Besides the right stage, he must already be near, further right than nearPit.
    addAction(scene::brokenBridge, &Game::crossPit,
              [this] { return !above && way == Way::pit && hero->x > scene::nearPit; });
    addAction(scene::teleport, &Game::useTeleport,
              [this] { return above && way == Way::teleport && hero->x > scene::nearTeleport; });
}

void Game::cheat(int key) {
    // The field and the picture are set together: the conditions read the one, the player sees the
    // other.
    if (key == 'Q' && !hatchOpen) {
        hatchOpen = true;
        clip("robo_open_hatch")->stopAt(scene::hatchOpened);
        hatch->setCursor("transfer");
    }
    // With ready, the next tap on the bench leads to takeFlask() instead of useLab().
    if (key == 'W' && flask == Flask::none) {
        flask = Flask::ready;
        clip("lab")->stopAt(scene::flaskBrewed);
    }
    if (key == 'E' && flask != Flask::carried) carryFlask();
    // Left out during a meal, which is a story of its own and isn't stopped here.
    if (key == 'R' && way == Way::bridge && crab != Crab::eats) {
        breakBridge();
        act(comeBackToPit());
    }
    if (key == 'A' && !lab->isSolved()) act(openLab());
    if (key == 'S') act(display->used());
    if (key == 'D') notebook->magnifier->setPower(Magnifier::maxPower);
}
