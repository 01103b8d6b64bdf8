/*
 * Runs the lower floor: flasks, plants, the computer and the exit. Two states lead to the end. The
 * power goes from off through switching and on to lighting, and the exit from dead through locked
 * to open. Pulling the switch starts the computer and, beside it, the professor's call; partway
 * through his message currentComes lights the exit, which makes its lock usable. Solving the lock
 * opens the door, and the same action then leads out. The actions test these states, so each story
 * sets its state only when the next step may begin.
 */
#include "game/level14/lowerfloor.h"

#include "game/ambient/lamplight.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/unidoor.h"
#include "game/level14/objects/exitlock.h"
#include "game/level14/objects/flaskstand.h"
#include "game/level14/objects/plantslight.h"
#include "game/level14/objects/pot.h"
#include "game/level14/scene.h"
#include "game/level14/upperfloor.h"
#include "game/util/os/ossplashscreen.h"
#include "game/util/os/profcall.h"

#include <cmath>

using stage::Story;

// Frames.
static constexpr int switchRests = 60, computerComes = 190, heroLetsGo = 243, currentArrives = 284, allLit = 410;
static constexpr int indicatorRests = 60, accepted = 80;
static constexpr int exitOpen = 100, exitCloses = 102;
static constexpr int handOnLock = 24, handBack = 34;
static constexpr int lockGetsCurrent = 1140, messageEnds = 1390;

static constexpr double indicatorFades = 0.4;
static constexpr double callDelay = 8, splashDelay = 4;
static constexpr int hours = 22, minutes = 10;

LowerFloor::LowerFloor(Game& base) : Floor(base, "lower_floor") {
    auto* back = layer("level_content_bg");
    addThings(scene::lowerThings);
    for (const stage::Point lamp : scene::lowerLamps) make<LampLight>(back, lamp, scene::lampLight);
    make<PlantsLight>(back);
    addThings(scene::plantsAndFlasks);
    rightFlasks = make<FlaskStand>(*this, FlaskStand::right);
    leftFlasks = make<FlaskStand>(*this, FlaskStand::left);
    berryPot = make<Pot>(*this, Pot::withBerry);
    flowerPot = make<Pot>(*this, Pot::withFlower);
    lock = make<ExitLock>();
    addComputer();
    // Comes after the flasks and pots, because their data holds the spots for the actions.
    addActions();
    play(repeated(clip("bg1_power_on"), 1, switchRests));
}

void LowerFloor::addComputer() {
    auto* screen = layer("computer");
    computer = make<Computer>(screen, scene::computer,
                              ComputerData{.albums = scene::albums, .albumAtlas = "texture_atlas_os_images_1"});
    call = make<ProfCall>(
        screen, scene::computer,
        ProfCallData{.message = "gaf_bg1_proff_call_window", .messageAt = {-301, -192}, .redial = 5, .ringDelay = 0});
    splash = make<OSSplashScreen>(screen, scene::computer, scene::screenWidth, scene::screenHeight);
    splash->addClock(hours, minutes);
    // The splash screen takes account of whether the hero is free, not only of where he stands.
    splash->onlyWhileHeroFree = true;
}

/// Where two overlap, the later one takes the tap.
void LowerFloor::addActions() {
    addFloor(scene::lowerFloor, scene::lowerWay)->name = "floor_below";
    addAction(
        scene::liftBelow, [this] { return game.rideTo(*game.upper); }, [this] { return game.liftDoorBelow->isOpen(); });
    addAction(scene::powerSwitch, &LowerFloor::switchPowerOn, [this] { return power == off; });
    for (auto* flasks : {rightFlasks, leftFlasks}) {
        const FlaskStandData& data = flasks->data;
        addAction(
            data.spot,
            [this, flasks] {
                // The change is handed to touch, which plays it when his hand arrives, not when he
                // sets out.
                return touch(flasks->data.heroAt, flasks->data.toTheRight ? right : left, "tobrin_switch_flask",
                             flasks->change());
            },
            [flasks] { return flasks->canChange(); });
    }
    for (const char* bubble : {"bubble_keypad", "bubble_no_current", "bubble_answer_call"})
        keepBesideHero(bubble, scene::heroThinks);
    // Both hints end together when the exit becomes locked, and at that moment the exit's real
    // action comes on.
    const auto isDead = [this] { return exitIs == dead; };
    addAction(
        scene::deadExit, [this] { play(thought(clip("bubble_keypad"), "")); }, isDead);
    // The hint depends on how far he is: before the switch is pulled there is no current, and from
    // the pull on he is told to answer the call.
    addAction(
        scene::deadLock, [this] { play(thought(clip(power == off ? "bubble_no_current" : "bubble_answer_call"), "")); },
        isDead);
    exit = addAction(scene::exit, &LowerFloor::useExit, [this] { return exitIs != dead; });
    // Stays on after the plant has grown, since the next use takes the berry; the flower's action
    // ends with its growth.
    addAction(berryPot->data.spot, &LowerFloor::useBerryPot, [this] { return !berryTaken; });
    addAction(
        flowerPot->data.spot, [this] { return grow(*flowerPot); }, [this] { return !flowerPot->grown(); });
}

// The plants.

Story LowerFloor::useBerryPot() {
    if (berryPot->grown()) {
        co_await takeBerry();
        co_return;
    }
    const double plantX = berryPot->data.spot.at.x;
    // If he stands too near, he would cover the plant, so he steps to its right, whichever side he
    // was on. If the distance were 100 and the plant at 500, he would go from 450 to 600, but stay
    // where he is at 390.
    if (std::abs(hero->x - plantX) < scene::hidesPlant) co_await walkTo({plantX + scene::hidesPlant, hero->y});
    co_await grow(*berryPot);
}

Story LowerFloor::grow(Pot& pot) {
    // This can begin while he is walking, so he is stopped before he turns to the pot.
    if (hero->moving()) hero->move.stop();
    hero->turnTo(pot.data.spot.at.x);
    co_await pot.grow(*game.dryad);
}

Story LowerFloor::takeBerry() {
    co_await walkTogether(scene::heroTakesBerry, game.dryad, scene::dryadSeesBerry);
    hero->turnLeft();
    game.dryad->turnLeft();
    berryPot->loseBerry();
    co_await perform("bg1_tobrin_take_berry", "tobrin_take_berry");
    pickBerry();
}

void LowerFloor::pickBerry() {
    // The guard keeps a second call, for instance from the cheat key, from giving another berry.
    if (berryTaken) return;
    berryTaken = true;
    give("berry");
}

// The computer.

Story LowerFloor::switchPowerOn() {
    auto* lever = clip("bg1_power_on");
    co_await walkTogether(scene::heroAtSwitch, game.dryad, scene::dryadAtSwitch);
    game.dryad->turnRight();
    // Set only after the walk, so until then the switch still counts as off and its action stays
    // on.
    power = switching;
    hero->turnRight();
    hero->hide();
    playSceneSound("comp_power_on");
    co_await played(lever, switchRests + 1, computerComes);
    computer->on();
    // Not awaited: the call takes its time while he lets go of the lever and can walk about again.
    play(professorCalls());
    co_await played(lever, computerComes + 1, heroLetsGo);
    // Rests on frame 244, between his part of the clip, which ends at 243, and the wires' part,
    // which lightExit begins at 245.
    lever->stopAt(heroLetsGo + 1);
    power = on;
    hero->setPosition(scene::heroFromSwitch);
    hero->show();
    co_await walkTogether(scene::heroBesideScreen, game.dryad, scene::dryadBesideScreen);
    hero->turnLeft();
    game.dryad->turnLeft();
}

Story LowerFloor::professorCalls() {
    co_await stage::seconds(splashDelay);
    // True only when no call is on the screen and he is to the left or right of it; standing
    // exactly on an edge counts as beside it.
    splash->away = [this] {
        return !call->visible && (hero->x <= scene::computerLeft || hero->x >= scene::computerRight);
    };
    // The splash's 4 seconds are part of the 8, so another 4 remain.
    co_await stage::seconds(callDelay - splashDelay);
    co_await call->answered();
    playSceneSound("proff_call");
    call->message->visible = true;
    co_await played(call->message, 1, lockGetsCurrent);
    // The current comes at frame 1140, in the middle of the message; the exit lights up by itself
    // while he talks on to 1390.
    currentComes();
    co_await played(call->message, lockGetsCurrent + 1, messageEnds);
    co_await call->ended();
}

void LowerFloor::currentComes() {
    // Passes only once. While the lever's clip is still busy the power is switching, and after the
    // first call it is lighting, so in both cases nothing happens.
    if (power != on) return;
    power = lighting;
    play(lightExit());
}

Story LowerFloor::lightExit() {
    auto *wires = clip("bg1_power_on"), *indicator = clip("bg1_exit_door_indicator");
    co_await played(wires, heroLetsGo + 2, currentArrives);
    play(played(wires, currentArrives + 1, allLit));
    // Made visible at alpha 0, so that it fades in over 0.4 seconds instead of appearing at once.
    indicator->visible = true;
    indicator->alpha = 0;
    play(repeated(indicator, 1, indicatorRests));
    co_await tweened(indicator, indicatorFades, {.alpha = 1, .style = ease::out});
    // Only now can the lock be used, when the indicator is fully lit.
    exitIs = locked;
}

// The exit.

Story LowerFloor::useExit() {
    return exitIs == open ? leave() : useLock();
}

// His hand stays on the lock at frame 24 for as long as the lock is in use. He draws it back in
// either case; unless it was solved, the exit stays locked and he can try again.
Story LowerFloor::useLock() {
    co_await walkTo(scene::heroAtConsole);
    auto* reaching = reachOut(left);
    co_await played(reaching, 1, handOnLock);
    co_await lock->used();
    if (lock->isSolved()) co_await openExit();
    co_await played(reaching, handOnLock, handBack);
    cutBack(reaching);
}

Story LowerFloor::openExit() {
    playSceneSound("door_exit_open");
    // Continues the indicator's clip past its loop of 1 to 60, with frames 61 to 80 for the
    // accepted number.
    co_await played(clip("bg1_exit_door_indicator"), indicatorRests + 1, accepted);
    co_await played(clip("bg1_exit_door"), 2, exitOpen);
    exit->setCursor("exit_left");
    // The mark is given relative to the exit's own spot, hence the subtraction.
    exit->markAt(scene::exitOpening - scene::exit.at);
    // Set last, when the door stands open, so that useExit then leads out instead of to the lock.
    exitIs = open;
}

Story LowerFloor::leave() {
    game.levelEnding();
    co_await walkTogether(scene::heroLeaves, game.dryad, scene::dryadLeaves);
    playSceneSound("door_exit_close");
    co_await played(clip("bg1_exit_door"), exitCloses);
    game.levelComplete();
}
