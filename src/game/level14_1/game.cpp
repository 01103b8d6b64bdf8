/*
 * Builds the hangar level with its lift, doors, touch actions and sounds, and ties it to the
 * aquarium behind the upper floor. The states power and fuel tell how far the rocket is; the
 * conditions in addActions read them together with heroOn and start the stories. The aquarium and
 * the lift must exist before addDoors, which takes the rocket door's clip from the one and adds
 * gates to the other. The level's first story starts at the end of init, when all this is in
 * place.
 */
#include "game/level14_1/game.h"

#include "game/ambient/hum.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/cursor.h"
#include "game/level14_1/aquarium.h"
#include "game/level14_1/objects/hollowtree.h"
#include "game/level14_1/scene.h"

// The rails shut in frames 1 to 12 and open in 13 to 24.
static constexpr int railsShut = 12, railsOpen = 24;
static constexpr int aquaDoorShut = 35;
static constexpr int rocketDoorOpens = 72, rocketDoorOpen = 92, rocketDoorCloses = 94, rocketDoorShut = 107;
static constexpr stage::Point bonusPivot{75, 75};

Game::Game()
    : BasicLevel("level14_1", {.music = {"level14_1_background_1", "level14_1_background_aqua"},
                               .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    cursor->addCursorSwim();
    camera = make<Camera>(layerLevel, 0, 0, stage::designWidth, scene::height);
    addHero(scene::heroArrives);
    dryad = addDriada(scene::dryadArrives);
    addParallax();
    notebook = make<HelpNotebook>("help_notebook_14_1", scene::notebookPage);

    aquarium = make<Aquarium>();
    auto* back = layer("level_content_bg");
    addThings(scene::hangarBack);
    for (const stage::Point lamp : scene::lamps) {
        make<LampLight>(back, lamp + stage::Point{0, scene::lampHeight}, scene::lampLight);
        auto* shade = layer("level_content_og")->add(getImage("light/light_top", "texture_atlas"));
        shade->setPivot(shade->width() / 2, 0);
        shade->setPosition(lamp);
    }
    addThings(scene::machines);
    addLift();
    addThings(scene::beforeLift);
    addDoors();
    addActions();

    music = make<Hum>(musicMain);
    musicAquarium = make<Hum>("level14_1_background_aqua", GlobalParametrs::AUDIO_G_LEVEL_MUSIC);
    pump = make<Hum>("aqua_loop");
    computers = make<Hum>("comps_loop");

    act(arrive());
}

void Game::addLift() {
    lift = make<SimpleLift>(layer("level_content_bg"),
                            LiftData{.stations = scene::liftStations,
                                     .speed = scene::liftSpeed,
                                     .pause = scene::liftPause,
                                     .sounds = {{"up", "down", "lift_move_down"}, {"down", "up", "lift_move_up"}},
                                     .seenInside = true});
    lift->add(getImage("lift/lift", "texture_atlas"))->centrePivot();
    // The hero has to start with the lift below, since the power that lets him go up is switched
    // on there.
    lift->setOnStation("down");
}

void Game::addDoors() {
    for (const std::string station : {"up", "down"})
        lift->addGate(LiftGate::ofClips({clip("rails_back_" + station), clip("rails_over_" + station)}, {1, railsShut},
                                        {railsShut + 1, railsOpen}),
                      station);
    // Frame 1 shows the rails open, but the lift is below, so the upper pair is put to frame 12,
    // where they're shut.
    clip("rails_back_up")->stopAt(railsShut);
    clip("rails_over_up")->stopAt(railsShut);

    // The doors keep their conditions after this function ends, so the closing one takes a copy of
    // this lambda with [=], not a reference.
    const auto atAquarium = [this] {
        return heroFree() && heroOn("up") && heroDistance(scene::aquaDoorstep) < scene::aquaDoorReach;
    };
    aquaDoor = make<UniDoor>(
        clip("aqua_door"), UniDoor::Way{1, scene::aquaDoorOpen, atAquarium, "aqua_door_open"},
        UniDoor::Way{scene::aquaDoorOpen + 1, aquaDoorShut, [=] { return !atAquarium(); }, "aqua_door_close"});

    const auto atRocket = [this] {
        return heroFree() && heroOn("down") && heroDistance(scene::rocketDoor.at) < scene::rocketDoorReach;
    };
    rocketDoor = make<UniDoor>(
        aquarium->clip("rocket_door"),
        UniDoor::Way{rocketDoorOpens, rocketDoorOpen, atRocket, "rocket_door_inner_open"},
        UniDoor::Way{rocketDoorCloses, rocketDoorShut, [=] { return !atRocket(); }, "rocket_door_inner_close"});
    // Coming near isn't enough for this door at first, and board is offered only while it's open.
    rocketDoor->byItself = false;
}

bool Game::heroOn(const char* station) const {
    // While he swims, heroSprite is the swimmer, so he's on neither floor although the lift still
    // stands above. On foot his floor is taken from the lift, so the lift must not move without
    // him.
    return heroSprite == hero && lift->station() == station;
}

/// Where two overlap, the later one takes the tap.
void Game::addActions() {
    const auto below = [this] { return heroOn("down"); };
    const auto above = [this] { return heroOn("up"); };
    addFloor(scene::floorBelow, scene::wayBelow, below)->name = "floor_down";
    addFloor(scene::floorAbove, scene::wayAbove, above)->name = "floor_up";
    // Each ride gets the map of the floor it starts from: up begins on wayBelow, down on wayAbove.
    const auto up = [this] { return ride("up", scene::wayBelow); };
    const auto down = [this] { return ride("down", scene::wayAbove); };
    // Only the way up asks for power; whoever is above has already had it.
    const auto canGoUp = [=, this] { return below() && power == on; };
    const auto atLift = [this] { return heroDistance(lift->position()) < scene::liftReach; };
    // These areas on the other storey work from anywhere on his floor; the entries at the lift
    // itself need him within liftReach.
    addWay("lift", scene::storeyAbove, up, canGoUp)->unmark();
    addWay("lift", scene::storeyBelow, down, above)->unmark();
    addEntry("lift", scene::liftBelow, up, [=] { return canGoUp() && atLift(); });
    addEntry("lift", scene::liftAbove, down, [=] { return above() && atLift(); });

    addAction(scene::table, &Game::switchPowerOn, [=, this] { return below() && power == off; });
    // This also holds while power is still switching. Once fuel is enough, the valves can't be
    // turned away from it.
    const auto canTurn = [=, this] { return below() && power != off && fuel != enough; };
    addAction(
        scene::valveLeft, [this] { return turnValve(left); }, canTurn);
    addAction(
        scene::valveRight, [this] { return turnValve(right); }, canTurn);
    addAction(scene::rocketDoor, &Game::board, [=, this] { return below() && rocketDoor->isOpen(); });

    // Shared by the pipe and by everything around the tank, so both send him back under the same
    // rule: not with the boot, and not from inside the tree.
    const auto canLeaveWater = [this] { return aquarium->canLeave(); };
    addWayAround("pipe", scene::aquariumsWalls, &Game::comeBack, canLeaveWater);
    addEntry("pipe", scene::aquaDoor, &Game::dive, [=, this] { return above() && aquaDoor->isOpen(); });
    // One knock is enough, since the crab never returns to hidden once it runs.
    addAction(scene::crab, &Game::knock, [=, this] { return above() && aquarium->crabHides(); });
    addEntry("pipe", scene::pipe, &Game::comeBack, canLeaveWater);
}

void Game::createSecret(const std::string& secretName) {
    if (secretName != "shell") return;
    // The shell hangs in the tree and fades with it, while the area that takes the tap lies in a
    // layer of its own; both need the same position.
    auto* shell = aquarium->tree->add(getGafMovieClip("gaf_bonus"));
    shell->setPivot(bonusPivot.x, bonusPivot.y);
    shell->setPosition(scene::shell);
    shell->play();
    auto* secret = layer("level_areas")->add(make<LevelSecret>(secretName, scene::shellSize, scene::shellSize));
    secret->setPosition(scene::shell);
    // The area is there from the start, so without this the shell could be found from outside the
    // tree.
    secret->setCheckEnableFunction([this] { return heroFree() && aquarium->heroInTree; });
    secret->signals.addSignalListener("unlock", [shell] { shell->visible = false; });
}

void Game::cheat(int key) {
    if ((key == 'Q' || key == 'W') && power == off && heroFree()) {
        // Leaving off at once keeps a second press of Q or W from starting the lights again.
        power = switching;
        dryad->stay();
        dryad->hide();
        // W also needs the cap and the fuel done, and both are set before openRocket starts; Q
        // leaves them to be played.
        if (key == 'W') {
            aquarium->removeCap();
            fuel = enough;
        }
        play(hangarLightsUp());
        play(key == 'Q' ? showFuel() : openRocket());
    }
    if (key == 'E') aquarium->removePike();
    if (key == 'R' && heroFree()) {
        levelEnding();
        act(end());
    }
}
