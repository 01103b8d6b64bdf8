/*
 * Sets up a level of three floors, lab, greenhouse and rooms, joined by a lift. Walking areas,
 * camera targets, lift stations and the height at which sounds are heard all follow from the
 * floors and their plans. The floors are therefore made before the lift and the notebook, which
 * use them, and the arrival starts last. The notebook is made at once but withheld until the hero
 * gets it.
 */
#include "game/level2_1/game.h"

#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/cutscene.h"
#include "game/core/gui/liftconsole.h"
#include "game/core/managers/camera.h"
#include "game/level2_1/greenhouse.h"
#include "game/level2_1/greenhouse_scene.h"
#include "game/level2_1/lab.h"
#include "game/level2_1/rooms.h"

static constexpr double liftSpeed = 300, liftPause = 0.6;
static constexpr double arrowsTime = 0.2, arrowsScale = 1.2;
static constexpr int filmFades = 420;  // a frame

Game::Game()
    : LegacyLevel("level2_1", {.gafBundles = {"gaf_main", "cutscene_2"},
                               .atlases = {"texture_atlas", "texture_atlas_notebook", "texture_atlas_os"}}) {}

void Game::init() {
    LegacyLevel::init();
    addLayers(scene::layers);
    addHero(scene::heroOutside);
    // The house is given by its corner and size, while the camera takes its edges: left, top,
    // right and bottom.
    const auto [x, y, width, height] = scene::house;
    camera = make<Camera>(layerLevel, x, y, x + width, y + height);
    film = make<StillCutscene>(layerCutscenes, StillCutsceneData{.background = "cutscene_bg",
                                                                 .atlas = "texture_atlas",
                                                                 .clip = "gaf_cutscene_2",
                                                                 .sound = "cutscene_2",
                                                                 .end = filmFades});
    addFloors();
    addLift();
    addNotebook();
    addParallax(scene::parallax);
    act(arrive());
}

// The conditions read lab, greenhouse and rooms through this when they are asked. They can be
// handed over before the floors are made further down, but must not be asked before that.
void Game::addFloors() {
    // Where the hero walks lies below all that he can use.
    addFloor(scene::labFloor, scene::labFloorY, [this] { return lab->here(); })->name = "floor_lab";
    addFloor(scene::landingFloor, scene::greenhouseFloorY, [this] { return greenhouse->here(); })->name =
        "floor_landing";
    // Shares its height with the landing, but can be walked on only once the greenhouse is open.
    addFloor(scene::greenhouseFloor, scene::greenhouseFloorY, [this] {
        return greenhouse->here() && greenhouse->isOpen();
    })->name = "floor_greenhouse";
    addFloor(scene::corridorFloor, scene::corridorFloorY, [this] { return rooms->here(); })->name = "floor_corridor";
    addFloor(scene::roomFloor, scene::roomFloorY, [this] { return rooms->here(); })->name = "floor_room";

    // The order here is also that of the lift's stations.
    floors = {lab = make<Lab>([this] { watchFilm(); }), greenhouse = make<Greenhouse>(), rooms = make<Rooms>()};
    for (Floor* floor : floors) camera->addTarget(floor->name, 0, floor->plan.cameraY);
    // The target must have been added in the loop above before the camera can be set to it by
    // name.
    camera->setToTarget(lab->name);
    lab->enter();
    // The ear stays at the middle in x; only its height changes, when the hero rides the lift.
    audioListenerCamera->x = stage::designWidth / 2;
    audioListenerCamera->y = lab->plan.earY;
}

void Game::addLift() {
    std::vector<LiftStation> stations;
    for (const Floor* floor : floors) stations.push_back({floor->name, floor->plan.lift});
    // Stations go by the floors' names, so the sounds below must use the same names. Each sound
    // belongs to a pair of neighbouring floors.
    lift = make<SimpleLift>(layer("lift"), LiftData{.stations = std::move(stations),
                                                    .speed = liftSpeed,
                                                    .transition = ease::linear,
                                                    .pause = liftPause,
                                                    .sounds = {{lab->name, greenhouse->name, "lift_move1_2"},
                                                               {greenhouse->name, rooms->name, "lift_move2_3"}}});
    lift->add(getImage("lift", "texture_atlas"));
    liftConsole = make<LiftConsole>(layer("consoles"), *lift, scene::liftConsole, [this] { act(ride()); });
    lift->signals.addSignalListener("move_start", [this](const LiftRide& ride) {
        // The ear moves only with the hero. When the lift runs without him, sounds are still heard
        // from his floor.
        if (!lift->isPassenger(hero)) return;
        // Takes as long as the ride, so the ear arrives together with the lift.
        owner.tween(ride.time).to(audioListenerCamera->y, floorAt(ride.to)->plan.earY);
    });
    // The hero starts in the lab, so the lift isn't on his floor at first.
    lift->setOnStation(greenhouse->name);
    // The panel needs both: the lift must be running, and the hero must stand in it.
    liftConsole->openBy(addSpot(scene::liftPanel), [this] { return liftRuns && heroIsInLift(); });
}

void Game::addNotebook() {
    // notebook is set just for the hideThing() calls and cleared after them, so further hidden
    // things belong between these lines. professorsNotebook keeps the object in the meantime.
    notebook = professorsNotebook = make<HelpNotebook>("level2_1_notebook_page", scene::notebookPage);
    lab->hideThing(scene::dropInLab);
    rooms->hideThing(scene::moonUpstairs);
    greenhouse->hideThing(scene::redFlask, scene::redFlaskSize, scene::redFlaskSize);
    notebook = nullptr;  // the hero hasn't got it yet

    notebookArrows = professorsNotebook->layerButton->add(getGafMovieClip("gaf_help_notebook_arrows"));
    notebookArrows->centrePivot();
    notebookArrows->setPosition(scene::notebookArrows);
    notebookArrows->visible = notebookArrows->touchable = false;
    // Opening the notebook shows that the arrows have done their work, and it closes the
    // greenhouse's lock, so the two aren't open together.
    professorsNotebook->signals.addSignalListener("show_start", [this] {
        hideArrows();
        greenhouse->closeLock();
    });
    signals.addStateListener("gameplay_phase", "ending", [this] { hideArrows(); });
}

void Game::hideArrows() {
    // The arrows grow to 1.2 while they fade. They're made invisible only when the tween ends, or
    // the fade wouldn't be seen.
    startTween(notebookArrows, arrowsTime, {.scaleX = arrowsScale, .scaleY = arrowsScale, .alpha = 0},
               [this] { notebookArrows->visible = false; });
}

// Q and W both play the film, and E gives the tomato; other keys do nothing here.
void Game::cheat(int key) {
    if (key == 'Q' || key == 'W') watchFilm();
    if (key == 'E') give("tomato");
}

void Game::createSecret(const std::string& secret) {
    // Only "robo_hand" is known on this level, and the rooms hide it; other names are passed over.
    if (secret == "robo_hand") rooms->hideRoboHand();
}
