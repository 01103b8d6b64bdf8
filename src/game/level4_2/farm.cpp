/*
 * Plays the hero's way past the saw, the robbery through the hatch and the alarm after it.
 * leadRobot() runs with each update, while sawBarsWay() and cardIsMissed() start in the
 * constructor and wait until the hero is free and where they need him. lookDown() leads through
 * the robbery in a fixed order, and each step leaves the clips, the camera and the guard's state
 * as the next one needs them. That state belongs to the barracks, and both the choices and the
 * alarm depend on it.
 */
#include "game/level4_2/farm.h"

#include "engine/util.h"
#include "game/ambient/lamplight.h"
#include "game/ambient/veil.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/level4_2/barracks.h"
#include "game/level4_2/objects/greenhouse.h"

using stage::Story;

static constexpr double cameraSpeed = 260;
static constexpr double bedsFade = 0.8, bedsFaint = 0.3;
static constexpr double robotIsThere = 10;
static constexpr double darkTime = 1, musicFades = 1.5;

// Frames.
static constexpr int robotComes = 245, hatchWaits = 288;
static constexpr int looksDown = 58, mushroomWorks = 50;
// The climbing clip is played in two parts, 1 to 185 and from 230 on; the frames between are left
// out.
static constexpr int below = 185, climbsOut = 230, cardTaken = 72;

Farm::Farm(Game& base) : Floor(base, scene::farm) {
    addThings(scene::farmThings);
    greenhouse = make<Greenhouse>(*this, [this] { return !sawWorks && hero->x > scene::farmBegins; });
    addThings(scene::farmGlass);
    for (const stage::Point lamp : scene::farmLamps)
        make<LampLight>(layer("level_content_bg"), lamp, LampLightData::level4_2Yellow);
    make<Veil>(thing("farm_glass"), [this] { return visited() && hero->x > scene::farmBegins; });
    darken(scene::darkFarm, [this] { return visited() && !heroIsBelow; });
    sawSound = sceneSound("bg2_robo_pila_work");
    sawSound->play({.loops = -1});
    addActions();
    game.addForUpdate([this] { leadRobot(); });
    play(sawBarsWay());
    play(cardIsMissed());
}

/// Where two overlap, the later one takes the tap.
void Farm::addActions() {
    addFloor({scene::farmFloor}, scene::farmWay)->name = "floor_farm";
    addAction(scene::bed, &Farm::pickMushroom, [this] { return greenhouse->ripe().has_value(); });
    addAction(scene::hatch, &Farm::useHatch);
    const auto asleep = [this] { return game.barracks->guard == Barracks::Guard::asleep; };
    wayOut = addSpot(scene::wayOut);
    // Closed while he sleeps: once he is charmed, there is no turning back before the card is
    // taken.
    wayOut->setCheckEnableFunction([=, this] { return choosing && !asleep(); });
    guard = addSpot(scene::guard);
    guard->setCheckEnableFunction([=, this] {
        const bool awake = game.barracks->guard == Barracks::Guard::awake;
        return choosing && (asleep() || (awake && carries(Mushroom::brown)));
    });
    auto* wishful = addSpot(scene::wishfulGuard);
    wishful->setCheckEnableFunction([=, this] { return choosing && !asleep() && !guard->getEnable(); });
    wishful->addOnClickListener([this] { play(game.barracks->guardWishes()); });
}

void Farm::leadRobot() {
    if (!heroIsFree()) return;
    // Checking the pursuit makes each order go out once, when the hero crosses the line, and not
    // with every update. With the line at 500, he is followed at 499, and at 500 the robot is sent
    // back.
    const bool follows = game.robot->move.pursuitTarget();
    if (hero->x < scene::robotWaits.x && !follows) game.robotFollows();
    if (hero->x >= scene::robotWaits.x && follows) play(robotReturns());
}

Story Farm::robotReturns() {
    if (std::abs(game.robot->x - scene::robotWaits.x) > robotIsThere) return game.robotGoes(scene::robotWaits);
    // Close enough already, the robot gets its own place as target and makes no tiny walk. The
    // pursuit must end on this path too, or leadRobot() would call this again with every update.
    return game.robotGoes(game.robot->position());
}

stage::Wait Farm::stepTo(stage::Point target) {
    return walkExactlyTo(target, scene::farmWay);
}

// The saw.

Story Farm::sawBarsWay() {
    while (sawWorks) {
        // The loop relies on the hero not being free while a scene runs, or it would start a
        // second one at once.
        co_await stage::until([this] { return heroIsFree() && hero->x > scene::sawReach; });
        game.act(game.robotHasBarrel ? throwBarrel() : fearSaw());
    }
}

Story Farm::fearSaw() {
    co_await stepTo(scene::heroNearsSaw);
    play(shown(clip("buble_tobrin_scary_robosaw")));
    co_await perform("tobrin_scary_robosaw", "bg2_tobrin_scary_robo_pila_buble");
    hero->setPosition(scene::heroFearsSaw);
    // This spot has to be out of the saw's reach, or sawBarsWay() would frighten him again as soon
    // as he is free.
    co_await stepTo(scene::heroBacksOff);
}

Story Farm::throwBarrel() {
    // Cleared before the first wait, because sawBarsWay() reads both to decide whether and how to
    // go on.
    sawWorks = game.robotHasBarrel = false;
    Robo* robot = game.robot;
    auto* beds = thing("farm_sowing");
    auto *saw = clip("robosaw_work"), *throwing = clip("robo_throws_barrel");
    robot->stay();
    co_await stepTo(scene::heroWatchesThrow);
    startTween(beds, bedsFade, {.alpha = bedsFaint, .style = ease::out});
    co_await game.robotGoes(scene::robotThrows);
    robot->hide();
    saw->visible = false;
    sawSound->stop();
    playSceneSound("bg2_robo_throws_barrel");
    throwing->visible = true;
    co_await played(throwing, 2);  // the wreck stays
    // The barrel went in the clip, so the robot gets his plain pictures back before he is shown.
    robot->setStayContentKey("stay");
    robot->setWalkContentKey("walk");
    robot->show();
    startTween(beds, bedsFade, {.alpha = 1, .style = ease::out});
    co_await game.robotGoes(scene::robotWaits);
}

Story Farm::pickMushroom() {
    co_await stepTo(Greenhouse::heroAtBed);
    co_await greenhouse->pick();
}

// The hatch.

Story Farm::useHatch() {
    return hatchIsOpen ? lookDown() : openHatch();
}

Story Farm::openHatch() {
    auto* opening = clip("robo_tobrin_open_hole");
    co_await stepTo(scene::heroOpensHatch);
    hero->turnRight();
    hero->hide();
    playSceneSound("bg2_robo_tobrin_open_hole_first");
    co_await played(opening, 2, robotComes);
    // The robot walks up by himself while frames 246 to 288 run, and is hidden only when both are
    // done. From 289 on the clip plays his part too, so he must have arrived by then.
    co_await all(played(opening, robotComes + 1, hatchWaits), game.robotGoes(scene::robotOpensHatch));
    game.robot->hide();
    playSceneSound("bg2_robo_tobrin_open_hole_second");
    co_await played(opening, hatchWaits + 1);
    game.robot->show();
    co_await game.robotGoes(scene::robotWaits);
    opening->visible = false;
    hero->show();
    hatchIsOpen = true;
}

Story Farm::lookDown() {
    Barracks& barracks = *game.barracks;
    auto* looking = clip("tobrin_look_in_hole");
    co_await stepTo(scene::heroLooksDown);
    hero->turnRight();
    hero->hide();
    playSceneSound("bg2_tobrin_look_in_hole_first");
    looking->visible = true;
    co_await played(looking, 1, looksDown);
    barracks.reveal();
    co_await game.lookAt(barracks, cameraSpeed);

    bool guardChosen = false;
    co_await choose(guardChosen);
    if (guardChosen) {
        co_await charmGuard();
        // The answers to this and the later choices aren't read: while the guard sleeps his spot
        // is the one that ends the choice, and after the theft it is the way out.
        co_await choose(guardChosen);
        co_await climbDown();
        co_await choose(guardChosen);
        co_await stealCard();
        co_await choose(guardChosen);
        co_await climbOut();
    } else {
        co_await lookAway();
        hero->show();
    }
    barracks.hide();
}

Story Farm::choose(bool& guardChosen) {
    Barracks& barracks = *game.barracks;
    int chosen = 0;
    choosing = true;
    // The waits count from 0: the way out is 0, the guard 1. The muttering would be 2, but it
    // never ends, so it can't decide the choice.
    if (barracks.guard == Barracks::Guard::awake)
        co_await first(chosen, wayOut->tapped(), guard->tapped(), barracks.guardMutters());
    else
        co_await first(chosen, wayOut->tapped(), guard->tapped());
    choosing = false;
    guardChosen = chosen == 1;
}

/// A brown mushroom makes him sleep.
Story Farm::charmGuard() {
    auto *looking = clip("tobrin_look_in_hole"), *charming = clip("tobrin_use_brown_mushroom");
    looking->visible = false;
    charming->visible = true;
    co_await played(charming, 1, mushroomWorks);
    takeAway(itemOf(Mushroom::brown));
    co_await all(game.barracks->guardFallsAsleep(), played(charming, mushroomWorks + 1));
    charming->visible = false;
    // Still at frame 58, from where lookAway() goes on in climbDown().
    looking->visible = true;
}

/// The robot holds him.
Story Farm::climbDown() {
    auto* climbing = clip("robo_tobrin_in_hole");
    co_await lookAway();
    hero->show();
    co_await all(stepTo(scene::heroClimbsDown), game.robotGoes(scene::robotHoldsHero));
    hero->turnRight();
    hero->hide();
    game.robot->hide();
    playSceneSound("bg2_robo_tobrin_in_hole_first");
    climbing->visible = true;
    co_await played(climbing, 1, below);
    // Darkens the farm through the condition given in the constructor; the pause lets that happen
    // before the camera leaves.
    heroIsBelow = true;
    co_await stage::seconds(darkTime);
    clip("tobrin_in_hole_take_card")->visible = true;
    game.barracks->reveal();
    co_await game.lookAt(*game.barracks, cameraSpeed);
}

Story Farm::stealCard() {
    auto* stealing = clip("tobrin_in_hole_take_card");
    playSceneSound("bg3_tobrin_in_hole_take_card");
    co_await played(stealing, 1, cardTaken);
    // Changes his loop at frame 72, while the hero's clip goes on. From here cardIsMissed() waits
    // only for a free hero left of the alarm line.
    game.barracks->guardIsRobbed();
    co_await played(stealing, cardTaken + 1);
    give("card");
}

Story Farm::climbOut() {
    auto* climbing = clip("robo_tobrin_in_hole");
    game.barracks->conceal();
    co_await stage::seconds(darkTime);
    heroIsBelow = false;
    co_await game.lookAt(*this, cameraSpeed);
    clip("tobrin_in_hole_take_card")->visible = false;
    playSceneSound("bg2_robo_tobrin_in_hole_second");
    co_await played(climbing, climbsOut);
    climbing->visible = false;
    hero->show();
    game.robot->show();
    game.robotFollows();
}

Story Farm::lookAway() {
    auto* looking = clip("tobrin_look_in_hole");
    game.barracks->conceal();
    co_await game.lookAt(*this, cameraSpeed);
    playSceneSound("bg2_tobrin_look_in_hole_second");
    co_await played(looking, looksDown);
    looking->visible = false;
}

Story Farm::cardIsMissed() {
    co_await stage::until([this] {
        return heroIsFree() && game.barracks->guard == Barracks::Guard::robbed && hero->x < scene::alarmLine;
    });
    game.act(alarm());
}

/// Out from behind the door's post.
Story Farm::stepAside() {
    co_await stepTo(scene::heroHearsAlarm);
    hero->turnRight();
}

Story Farm::alarm() {
    const auto fadeMusic = [this](double volume) {
        game.fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC,
                        {.time = musicFades, .ease = ease::out, .volume = volume});
    };
    game.robot->move.stop();
    fadeMusic(0);
    // Not awaited, so he steps aside while the camera is already on its way.
    play(stepAside());
    // Comes while the guard still counts as robbed, so the barracks are heard until their alarm()
    // hushes them.
    game.barracks->reveal();
    co_await game.lookAt(*game.barracks, cameraSpeed);
    co_await game.barracks->alarm();
    fadeMusic(1);
    game.barracks->conceal();
    co_await game.lookAt(*this, cameraSpeed, ease::linear);
    game.barracks->hide();
}
