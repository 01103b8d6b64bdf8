/*
 * Builds the two-floor laboratory and moves the hero and the dryad through it. The opening clip
 * brings the lift, and the real lift replaces it once it stands. The shared location says which
 * floor is current: the veils of darkness and the dryad's following depend on it, and changeFloor
 * switches it during a ride. The floors call back into this class to ride the lift and to hand
 * over halves of the number.
 */
#include "game/level14/game.h"

#include "game/ambient/veil.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/core/managers/camera.h"
#include "game/level14/lowerfloor.h"
#include "game/level14/scene.h"
#include "game/level14/upperfloor.h"

using stage::Story;

// Frames.
static constexpr int liftDoorOpen = 24, liftDoorShut = 52;
// All frames of the one opening clip, in rising order; arrive and liftComes both go by them.
static constexpr int turretsWake = 150, liftIsThere = 520, theyStepOut = 550, liftStands = 586, hallRests = 718;

static constexpr int liftDoorRate = 60;
static constexpr double arrivalDelay = 0.5;
static constexpr double floorFades = 0.8;
static constexpr double halvesShown = 3, wholeDelay = 1;
static constexpr Following behindHero{.farthest = 140, .nearest = 80, .above = 10};

Game::Game()
    : BasicLevel("level14", {.atlases = {"texture_atlas", "texture_atlas_os_images_1", "texture_atlas_notebook"}}) {}

// Both floors are made before location points to the upper one, and the arrival starts last, when
// everything it moves exists.
void Game::init() {
    BasicLevel::init();
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->addTarget("up", scene::width / 2, scene::cameraAbove);
    camera->addTarget("down", scene::width / 2, scene::cameraBelow);
    camera->setToTarget("up");
    addHero(scene::heroArrives);
    hero->hide();
    dryad = addDriada(scene::dryadArrives);
    dryad->hide();
    addParallax();
    notebook = make<HelpNotebook>("help_notebook_14", scene::notebookPage);

    addThings(scene::building);
    addLift();
    upper = make<UpperFloor>(*this);
    lower = make<LowerFloor>(*this);
    addDarkness();
    location = upper;
    upper->show();
    addForUpdate([this] { dryadFollows(); });
    act(arrive());
}

void Game::addLayers() {
    BasicLevel::addLayers();
    // LowerFloor puts the computer, the call and the splash screen into this layer, so it must
    // exist under this name before the floors are made.
    layersManager.getLayer("level_content")->insert(layersManager.add("computer", "level_content"), 1);
}

void Game::addLift() {
    auto* back = layer("level_content_bg");
    lift = make<SimpleLift>(back, LiftData{.stations = scene::liftStations,
                                           .speed = scene::liftSpeed,
                                           .pause = scene::liftPause,
                                           .sounds = {{"up", "down", "lift_move_down"}, {"down", "up", "lift_move_up"}},
                                           .seenInside = true});
    auto* cabin = lift->add(getImage("scene_lab/lift/lift", "texture_atlas"));
    cabin->setPivot(scene::liftPivot.x, scene::liftPivot.y);
    lift->setOnStation("up");
    // It already stands at the upper station, but the opening clip draws the lift until liftComes
    // shows the real one.
    lift->visible = false;
    addThings(scene::aroundLift);

    // Makes a door that goes by the hero's distance: frames 1 to 24 open it, 25 to 52 shut it. It
    // opens only if the lift is at its station, but shuts wherever the lift is. At exactly the
    // reach he still counts as near, so the two conditions never hold together. While he is busy
    // neither does.
    const auto addDoor = [this](const char* clipName, stage::Point at, const char* station) {
        const auto near = [this, at, station] {
            return heroFree() && lift->station() == station && heroDistance(at) <= scene::liftDoorReach;
        };
        const auto far = [this, at] { return heroFree() && heroDistance(at) > scene::liftDoorReach; };
        clip(clipName)->rate = liftDoorRate;
        auto* door = make<UniDoor>(clip(clipName), UniDoor::Way{1, liftDoorOpen, near, "door_lift_open"},
                                   UniDoor::Way{liftDoorOpen + 1, liftDoorShut, far, "door_lift_close"});
        lift->addGate(door->gate(), station);
        return door;
    };
    liftDoorAbove = addDoor("lift_door_up", scene::liftDoorAbove, "up");
    liftDoorBelow = addDoor("lift_door_down", scene::liftDoorBelow, "down");
}

void Game::addDarkness() {
    addThings(scene::darkness);
    make<Veil>(thing("scene_lab/dark_lab"), [this] { return upper->laboratorySeen(); });
    // The floor that isn't current lies in the dark. Both veils take the same time as changeFloor
    // waits.
    make<Veil>(thing("scene_lab/dark_up"), [this] { return location == upper; })->time = floorFades;
    make<Veil>(thing("scene_lab/dark_down"), [this] { return location == lower; })->time = floorFades;
}

void Game::cheat(int key) {
    // D changes nothing unless the power is on and the exit still unlit, and Q gives the berry
    // only once, as both go through the floor's own checks.
    if (key == 'D') lower->currentComes();
    if (key == 'Q') lower->pickBerry();
}

// They come.

Story Game::arrive() {
    co_await stage::seconds(arrivalDelay);
    auto* hall = start("bg1_level_start");
    playSceneSound("level_start");
    // Plays the clip on its own, while this story waits for single frames of it: 150, 520 and 550.
    play(liftComes());
    co_await frame(hall, turretsWake);
    upper->wakeTurrets();
    co_await frame(hall, liftIsThere);
    hero->turnLeft();
    hero->show();
    dryad->turnLeft();
    dryad->show();
    play(liftDoorAbove->open());
    co_await frame(hall, theyStepOut);
    // They set out at frame 550, before the clip reaches 586 and the real lift is shown.
    co_await walkTogether(scene::heroStarts, dryad, scene::dryadStarts);
    levelStarting();
}

Story Game::liftComes() {
    auto* hall = clip("bg1_level_start");
    co_await played(hall, 1, liftStands);
    lift->visible = true;
    // The hall goes on from frame 587, now with the real lift in it.
    co_await repeated(hall, liftStands + 1, hallRests);
}

/// When the hero is free she goes with him, though not into the study.
void Game::dryadFollows() {
    if (!heroFree() || !dryad->visible) return;
    const bool waits = upper->here() && hero->x < scene::study.x + scene::dryadWaits;
    // Runs at each update, so it acts only on a change. If she should wait and pursues nobody, or
    // should follow and already does, there is nothing to do; otherwise following would begin anew
    // every time.
    if (waits == !dryad->move.pursuitTarget()) return;
    if (!waits) return dryad->follow(hero, behindHero);
    dryad->stay();
    dryad->move.stop();
}

Story Game::takeHalf(const char* half) {
    give(half);
    co_await stage::seconds(halvesShown);
    // Asked after the wait, so the new half is seen for 3 seconds first. With only one half it
    // ends here. With both, the whole number comes a second after they go, 4 seconds after the
    // last half was given.
    if (!has("paper_code_1") || !has("paper_code_2")) co_return;
    takeAway("paper_code_1");
    takeAway("paper_code_2");
    co_await stage::seconds(wholeDelay);
    give("paper_full");
}

// The lift.

Story Game::rideTo(Location& floor) {
    // Whatever floor is not the lower one counts as up. The places to leave from and to arrive at
    // are chosen by this alone.
    const bool down = &floor == lower;
    co_await walkTogether(down ? scene::heroOutAbove : scene::heroOutBelow, dryad,
                          down ? scene::dryadOutAbove : scene::dryadOutBelow);
    co_await lift->board({hero, scene::heroInLift}, {dryad, scene::dryadInLift});
    hero->turnRight();
    dryad->turnLeft();
    // Must be set before the lift is sent off, or the start could pass unheard and the floor would
    // not change.
    lift->signals.addSignalListener(
        "move_start", [this, &floor] { play(changeFloor(floor)); }, true);
    co_await lift->moveToStation(down ? "down" : "up");
    co_await lift->leave();
    co_await walkTogether(down ? scene::heroOutBelow : scene::heroOutAbove, dryad,
                          down ? scene::dryadOutBelow : scene::dryadOutAbove);
    hero->turnLeft();
    dryad->turnLeft();
}

Story Game::changeFloor(Location& to) {
    // Switching this first sets the veils going, one lifting and one falling; the old floor is
    // kept to be hidden at the end.
    Location* const from = std::exchange(location, &to);
    to.show();
    if (&to == upper) upper->professorSitsDown();
    // The lift's speed is scaled by the ratio of the two ways. If the camera had half as far to go
    // as the lift, it would get half the speed, which takes equally long.
    const double way = distance(scene::liftStations[0].at, scene::liftStations[1].at);
    play(camera->moveToTarget(&to == upper ? "up" : "down",
                              (scene::cameraBelow - scene::cameraAbove) * scene::liftSpeed / way, ease::inOut));
    // The floor they leave stays until its veil has had time to close; hidden at once, it would
    // vanish before the eyes.
    co_await stage::seconds(floorFades);
    from->hide();
}
