#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/level2/game.h"
#include "game/level2/objects/consolebattery.h"
#include "game/level2/objects/doormodule.h"
#include "game/level2/objects/terminal.h"
#include "game/level2/scene.h"

using stage::Story;

static constexpr int doorIsOpen = 41, doorIsShut = 70;  // frames
static constexpr double firstHint = 30, nextHint = 20;  // seconds
static constexpr double liftSpeed = 200, rideTime = 1, coverTime = 0.8;
static constexpr double okTime = 0.2;

Story Game::arrive() {
    co_await stage::seconds(0.5);
    co_await walkTo(scene::heroInside);
    levelStarting();
}

// The lever gives power to the lifts and the terminal.

/// The hero thinks of the lever until he has thrown it.
Story Game::hint() {
    co_await stage::seconds(firstHint);
    while (!battery->isThrown()) {
        co_await thought(clip("help_1"), "");
        co_await stage::seconds(nextHint);
    }
}

Story Game::missPower(double x) {
    co_await walkTo({x, scene::belowY});
    if (!battery->isThrown()) play(thought(clip("help_1"), ""));
}

Story Game::power() {
    co_await battery->thrown();
    playSceneSound("door_lamp");
    clip("door_lamp")->visible = true;
    co_await played(clip("door_lamp"));
    terminal->powerOn();
    powered = true;
}

// The lifts lead to the upper rooms, where the pipes are.

Story Game::ride(DoorModule& from, DoorModule& to, const scene::UpperRoom& room) {
    co_await hero->walk(from.inside, {.speed = liftSpeed});
    passBehindDoors(true);
    startTween(thing(room.cover), coverTime, {.alpha = above ? 1 : 0});
    co_await from.close();
    co_await stage::seconds(rideTime);
    hero->setPosition(to.inside);
    co_await to.open();
    passBehindDoors(false);
    co_await hero->walk(to.outside, {.speed = liftSpeed});
    above = above ? nullptr : &room;  // until then a tap on the floor he comes from means the way back
}

/// From elsewhere on its floor. Who has just thrown the lever waits at the door for the power.
Story Game::takeLift(DoorModule& from, DoorModule& to, const scene::UpperRoom& room) {
    co_await approach(walkTo(from.outside));
    co_await stage::until([this] { return powered; });
    co_await from.open();
    co_await ride(from, to, room);
}

void Game::passBehindDoors(bool behind) {
    layer("centerground")->insert(layerHero, behind ? 0 : 1);
}

Story Game::mend(MinigameN& pipes, std::size_t gate, const scene::UpperRoom& room) {
    hero->move.stop();
    const bool wasSolved = pipes.isSolved();
    co_await pipes.used();
    if (!pipes.isSolved() || wasSolved) co_return;
    consoles[gate]->unmark();
    thing(room.mended)->visible = true;
    play(terminal->lightGate(gate));
}

// The terminal opens the way out.

Story Game::knock() {
    co_await walkTo(scene::heroAtScreen);
    terminal->waits = false;
    hero->turnRight();
    co_await perform("tobrin_knock", "tobrin_knock_panel");
    play(openExit());
}

Story Game::openExit() {
    co_await terminal->showOk();
    co_await stage::seconds(okTime);
    playSceneSound("sparks_open_door");
    co_await shown(clip("sparks_open_door"));
    playSceneSound("exit_doar_open");
    exit->setCursor("exit");
    co_await played(clip("door_exit"), 1, doorIsOpen);
    exitOpen = true;
}

Story Game::leave() {
    levelEnding();
    co_await walkTo(scene::heroGone);
    playSceneSound("exit_doar_close");
    co_await played(clip("door_exit"), doorIsOpen + 1, doorIsShut);
    levelComplete();
}

// What is pleasant.

Story Game::smellFlower() {
    co_await walkTo(scene::heroAtFlower);
    hero->turnRight();
    thing("flower")->visible = false;
    co_await perform("tobrin_flower", "tobrin_flower");
    thing("flower")->visible = true;
    co_await walkTo(scene::heroFromFlower);
    hero->turnRight();
}

Story Game::sitDown() {
    const int stoodUp = clip("tobrin_sit_chair")->totalFrames() - 1;
    co_await walkTo(scene::heroAtChair);
    hero->turnRight();
    co_await perform("tobrin_sit_chair", "tobrin_sit_on_chair", {.from = 2, .to = stoodUp, .rest = 1});
    hero->setPosition(scene::heroFromChair);
}
