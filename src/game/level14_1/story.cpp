/*
 * Plays the level as coroutines that drive clips from frame to frame, by the constants at the top.
 * Power comes first; then the terminal measures the fuel, and the valve turn that fills the tank
 * sets off a chain through installSoftware(), checkCap() and openRocket(), which waits for the cap
 * in the aquarium. The stories share power and fuel as their state. A story started with play()
 * runs alongside, while co_await holds the caller up, so the terminal can work on while the hero
 * does something else. board() then leads to launch() and end().
 */
#include "engine/util.h"
#include "game/ambient/hum.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/core/gui/cutscene.h"
#include "game/level14_1/aquarium.h"
#include "game/level14_1/game.h"
#include "game/level14_1/objects/outro.h"
#include "game/level14_1/objects/reflection.h"
#include "game/level14_1/scene.h"

using stage::Story;

// Frames of the table with the main switch.
static constexpr int tableWaits = 60, terminalsStart = 399, heroSteps = 409, hangarLights = 485, powerIsOn = 582,
                     dryadWorks = 1271, dryadIsUp = 1343, tableRests = 1480;
// Of the big terminal.
static constexpr int valveSeen = 214, tankIsEmpty = 340, noFuel = 355, fullSeen = 494, fuelled = 555, installed = 730,
                     softwareDone = 855, capTries = 920, capRefused = 1000, capStuck = 1018, capOpened = 1151,
                     capSeen = 1322, capFine = 1449, rocketOpens = 1491, lampsStart = 1741, launched = 2144;
// The index is the fuel of both valves added up, so the sum has to stay within 0 to 6; a sum of 2
// gives frame 395.
static constexpr int fuelFrames[] = {noFuel, 375, 395, 415, 435, 455, 473};  // by the sum of both valves
// Of the small one.
static constexpr int smallTerminalRuns = 93, smallTerminalEnd = 130;
// Of a valve, from each of its positions.
static constexpr int valveStep = 86, fuelFlows = 47, valveTurned = 85;
// Of the doors.
static constexpr int diveBegins = 37, onLadder = 126, dived = 266;
static constexpr int outerDoorOpen = 70, heroBoards = 108, heroAboard = 207, dryadBoards = 216, countdown = 286,
                     capOpens = 303, lampsEnd = 650, flownAway = 900;

static constexpr double startDelay = 1.5;
static constexpr Following besideHero{.farthest = 90, .nearest = 50, .above = 10};
static constexpr double darknessFades = 3, diveDelay = 0.4, glideTime = 1;
static constexpr double endFades = 1.5, outroDelay = 0.7;

Story Game::arrive() {
    play(repeated(clip("power_on"), 1, tableWaits));
    co_await stage::seconds(startDelay);
    // She keeps his pace on the way in; her own speed has to be back before she follows him.
    dryad->speed = heroSpeed;
    co_await walkTogether(scene::heroStarts, dryad, scene::dryadStarts);
    dryad->speed = driadaSpeed();
    dryad->follow(hero, besideHero);
    levelStarting();
}

Story Game::ride(const char* station, const PathMap& way) {
    co_await approach(walkExactlyTo(lift->position() + scene::heroBeforeLift, way));
    co_await lift->board({hero, scene::heroInLift});
    co_await lift->moveToStation(station);
    co_await lift->leave({hero, scene::heroBeforeLift});
}

// The rocket gets ready.

Story Game::switchPowerOn() {
    power = switching;
    co_await walkTogether(scene::heroAtTable, dryad, scene::dryadAtTable);
    auto* table = clip("power_on");
    hero->hide();
    dryad->hide();
    playSceneSound("power_on");
    co_await played(table, tableWaits + 1, terminalsStart);
    // The terminals run on their own from here, since showFuel() doesn't hold up the table.
    play(showFuel());
    co_await played(table, terminalsStart + 1, heroSteps);
    // Takes over the rest of the table's clip, so this story can end and show the hero long before
    // the power is on.
    play(hangarLightsUp());
    hero->x += scene::heroFromTable;
    hero->show();
}

/// The dryad stays at the table and keeps the machines awake.
Story Game::hangarLightsUp() {
    auto* table = clip("power_on");
    pump->fade(true);
    computers->fade(true);
    co_await played(table, heroSteps + 1, hangarLights);
    play(light());
    co_await played(table, hangarLights + 1, powerIsOn);
    power = on;
    // Loops until dryadComes() goes on from the next frame.
    co_await repeated(table, powerIsOn, dryadWorks);
}

Story Game::light() {
    for (const char* darkness : {"black_over1", "black_over2"})
        startTween(thing(darkness), darknessFades, {.alpha = 0, .style = ease::inOut});
    co_await stage::seconds(darknessFades);
    for (const char* darkness : {"black_over1", "black_over2"}) thing(darkness)->visible = false;
}

Story Game::showFuel() {
    play(repeatedAfter(clip("terminal2"), {1, smallTerminalEnd}, {smallTerminalRuns, smallTerminalEnd}));
    auto* terminal = clip("terminal1");
    co_await played(terminal, 1, valveSeen);
    fuel = measured;
    co_await played(terminal, valveSeen + 1, tankIsEmpty);
    // If a turned valve has moved fuel on, changeFuel() has the terminal now, and the error
    // mustn't sound.
    if (fuel != measured) co_return;
    playSceneSound("terminal_error");
    co_await played(terminal, tankIsEmpty + 1, noFuel);
}

Story Game::turnValve(Valve& valve) {
    auto* wheel = clip(valve.name);
    co_await walkTo(wheel->position() + scene::heroAtValve);
    hero->turnLeft();
    // Waits for the first measurement, and for an earlier turn that is still changing the fuel.
    co_await stage::until([this] { return fuel == measured || fuel == enough; });
    if (fuel == enough) co_return;
    hero->hide();
    // Has to precede changeFuel(), which reads both positions.
    valve.position = (valve.position + 1) % valve.fuel.size();
    // From rest at frame 1, the clip plays 2 to 48, the fuel begins to change, and 49 to 86 finish
    // the turn. The wheel then rests at 87 for the next one, or back at 1 when the position has
    // wrapped to 0.
    const int rested = wheel->currentFrame();
    playSceneSound(valve.sound);
    co_await played(wheel, rested + 1, rested + fuelFlows);
    fuel = changing;
    play(changeFuel());
    co_await played(wheel, rested + fuelFlows + 1, rested + valveTurned);
    wheel->stopAt(valve.position ? rested + valveStep : 1);
    hero->show();
}

Story Game::changeFuel() {
    auto* terminal = clip("terminal1");
    const int sum = left.fuel[left.position] + right.fuel[right.position];
    // The new frame can lie before the current one, as when a valve wraps round and the sum falls.
    co_await played(terminal, terminal->currentFrame(), fuelFrames[sum]);
    if (fuelFrames[sum] != std::end(fuelFrames)[-1]) {
        fuel = measured;
        co_return;
    }
    // From here on turnValve() gives up before moving a wheel.
    fuel = enough;
    co_await played(terminal, fuelFrames[sum] + 1, fullSeen);
    playSceneSound("terminal_success");
    co_await played(terminal, fullSeen + 1, fuelled);
    co_await installSoftware();
}

Story Game::installSoftware() {
    auto* terminal = clip("terminal1");
    co_await played(terminal, fuelled + 1, installed);
    playSceneSound("terminal_success");
    co_await played(terminal, installed + 1, softwareDone);
    co_await checkCap();
}

// Two ways to the same end. A cap already free skips the refusal and goes from softwareDone
// straight to frame 1152; a stuck one is refused first, then plays 1019 to 1151 once it's free.
// openRocket() goes on from 1450 after both.
Story Game::checkCap() {
    auto* terminal = clip("terminal1");
    if (aquarium->capIsFree()) {
        co_await played(terminal, capOpened + 1, capSeen);
        playSceneSound("terminal_success");
        co_await played(terminal, capSeen + 1, capFine);
    } else {
        // refuseCap() itself ends only with a free cap, so the race cuts the refusal short when
        // the cap comes free midway.
        co_await first(refuseCap(), stage::until([this] { return aquarium->capIsFree(); }));
        playSceneSound("terminal_success");
        co_await played(terminal, capStuck + 1, capOpened);
    }
    co_await openRocket();
}

/// Until it opens.
Story Game::refuseCap() {
    auto* terminal = clip("terminal1");
    co_await played(terminal, softwareDone + 1, capTries);
    play(aquarium->capTriesToOpen());
    co_await played(terminal, capTries + 1, capRefused);
    playSceneSound("terminal_error");
    co_await played(terminal, capRefused + 1, capStuck);
    // Without this wait the race in checkCap() would be won at capStuck and the cap be taken for
    // free.
    co_await stage::until([this] { return aquarium->capIsFree(); });
}

Story Game::openRocket() {
    co_await played(clip("terminal1"), capFine + 1, rocketOpens);
    playSceneSound("rocket_door_massive_open");
    co_await played(aquarium->clip("rocket_door"), 1, outerDoorOpen);
    rocketDoor->byItself = true;
}

// The aquarium.

Story Game::knock() {
    co_await walkTo(scene::heroKnocks);
    hero->turnRight();
    aquarium->reflection->knock(true);
    co_await perform("tobrin_knock", "tobrin_knock_crab");
    aquarium->reflection->knock(false);
    aquarium->chaseCrab();
}

Story Game::dive() {
    // The story drives the door's clip itself until comeBack() has put it back to rest.
    aquaDoor->byItself = false;
    co_await walkTo(scene::heroAtAquaDoor);
    hero->turnRight();
    hero->hide();
    playSceneSound("aqua_door_tobrin_in");
    co_await played(clip("aqua_door"), diveBegins, dived);
    music->fade(false);
    pump->fade(false);
    co_await stage::seconds(diveDelay);
    musicAquarium->fade(true);
    co_await aquarium->comeOutOfPipe();
}

Story Game::comeBack() {
    musicAquarium->fade(false);
    co_await aquarium->goIntoPipe();
    co_await stage::seconds(diveDelay);
    auto* door = clip("aqua_door");
    playSceneSound("aqua_door_tobrin_out");
    startTween(hero, glideTime, {.x = scene::heroAtAquaDoor.x, .y = scene::heroAtAquaDoor.y, .style = ease::out});
    music->fade(true);
    pump->fade(true);
    // From 266 down to 126, the dive played backwards.
    co_await played(door, dived, onLadder);
    door->stopAt(scene::aquaDoorOpen);
    // Puts him exactly on the spot, however far the glide has come.
    hero->setPosition(scene::heroAtAquaDoor);
    hero->turnRight();
    hero->show();
    aquaDoor->byItself = true;
}

// They fly home.

Story Game::board() {
    levelEnding();
    rocketDoor->byItself = false;
    const auto heroWaits = [this]() -> Story {
        co_await walkTo(scene::heroBeforeRocket);
        hero->turnLeft();
    };
    co_await all(heroWaits(), dryadComes());
    co_await walkTo(scene::heroAtRocket);
    hero->hide();
    playSceneSound("rocket_tobrin_in");
    auto* door = aquarium->clip("rocket_door");
    co_await played(door, heroBoards, heroAboard);
    co_await dryad->goTo(scene::dryadAtRocket);
    dryad->hide();
    playSceneSound("rocket_to_home");
    co_await launch();
    co_await end();
}

Story Game::dryadComes() {
    auto* table = clip("power_on");
    playSceneSound("driada_up");
    co_await played(table, dryadWorks + 1, dryadIsUp);
    play(repeated(table, dryadIsUp + 2, tableRests));
    dryad->setPosition(scene::dryadAtTable);
    dryad->show();
    co_await dryad->goTo(scene::dryadBeforeRocket);
    dryad->turnRight();
}

Story Game::launch() {
    auto* door = aquarium->clip("rocket_door");
    co_await played(door, dryadBoards, countdown);
    // Terminal and lamps count down while the door's clip goes on below.
    play(countDown());
    co_await played(door, countdown + 1, capOpens);
    playSceneSound("rocket_cap_open");
    auto* cap = aquarium->clip("rocket");
    play(played(cap, cap->currentFrame()));
    co_await played(door, capOpens + 1, lampsEnd);
    // Lets the lamps finish their round instead of cutting them off.
    clip("rocket_lamps")->loop = false;
    co_await played(door, lampsEnd + 1, flownAway);
    // Not awaited, so end() starts to darken the picture while the rest still plays.
    play(played(door, flownAway + 1));
}

Story Game::countDown() {
    auto *terminal = clip("terminal1"), *lamps = clip("rocket_lamps");
    playSceneSound("terminal_countdown");
    co_await played(terminal, rocketOpens + 1, lampsStart);
    lamps->play();
    co_await played(terminal, lampsStart + 1, launched);
}

Story Game::end() {
    hearCutscene(endFades);
    co_await tweened(screenBlackOver, endFades, {.alpha = 1, .style = ease::out});
    // Hidden only once the screen is black, so the hangar isn't seen to disappear.
    layerLevel->visible = false;
    auto* film = make<FilmCutscene>(layerGame, "ending.mp4");
    co_await film->watched();
    // A skipped film goes straight to the last picture.
    if (!film->skipped()) co_await stage::seconds(outroDelay);
    co_await make<Outro>(layerGame)->watched();
    levelComplete();
}
