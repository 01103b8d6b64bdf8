/*
 * Tells the level as coroutines: a story walks the figures, hides them while a clip draws them and
 * shows them again afterwards. co_await holds a story up, while play() lets another run beside it,
 * so the hero can be free again while the robot or the crab still finishes a clip. Progress is
 * kept in way, flask, crab, hatchOpen and above, which the stories set and the background loops
 * watch. Long clips are played in ranges of frames, so that something can happen at a frame
 * between them.
 */
#include "engine/audio/sounds.h"
#include "engine/audio/steps.h"
#include "engine/util.h"
#include "game/ambient/creaks.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/pipedoor.h"
#include "game/core/actors/robo.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/core/gui/speechbubble.h"
#include "game/level6/game.h"
#include "game/level6/objects/displayhelp.h"
#include "game/level6/objects/labmini.h"
#include "game/level6/objects/minigamelab.h"
#include "game/level6/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int crabClicks = 25, crabDozes = 180;
// The sound, then the frames at which the mushroom is picked, has grown again and is eaten. The
// clip of the crab holds the clicks in 1 to 25, the doze in 26 to 180, the first meal in 181 to
// 640 and later ones in 708 to 1026.
const Game::Meal Game::firstMeal{"robo_throw1", 181, 550, 640}, Game::laterMeal{"robo_throw2", 708, 980, 1026};
static constexpr int redPicked = 1121, redRegrown = 1415, bridgeBreaks = 1562, heroRunsBack = 1635, robotHasIdea = 1868,
                     crabStuck = 1901;
// In the clip of the mushroom 1 to 20 grows the green one, 21 to 40 the red one, and 70 to 110
// turns green into red.
static constexpr int redGrown = 40, turnsRed = 70, turnedRed = 110;
static constexpr int buttonRests = 24, buttonPressed = 69;
static constexpr int robotOnItsWay = 37, robotAtHatch = 59, robotThinks = 200, heroSteps = 497, robotOnItsWayBack = 557,
                     robotBack = 573;
static constexpr int mushroomTouched = 98;
static constexpr int heroWatches = 112, flaskBoils = 200, flaskFills = 328, flaskGone = 474;
static constexpr int flaskPoured = 135;
static constexpr int doorOpened = 24;
static constexpr int obeliskGrows = 195, lightBursts = 686;

static constexpr double arrivalDelay = 2;
static constexpr double dozeChance = 0.1;
static constexpr double lightTime = 1.5, doorLightTime = 1, liftSetsOff = 0.2;
static constexpr double runTime = 3, jumpTime = 1;
static constexpr double colouring = 0.6, fading = 2.5;
static constexpr std::uint32_t white = 0xFFFFFF;

// They come in.

Story Game::arrive() {
    co_await stage::seconds(arrivalDelay);
    hero->show();
    robot->show();
    co_await walkTogether(scene::heroInside, robot, scene::robotInside);
    robot->setStayContentKey("stay_short");
    levelStarting();
}

// The pipe leads from one floor to the other, once the robot has opened it.

Story Game::useDoorBelow() {
    wishForRed->fade();
    return hatchOpen ? climbUp() : openHatch();
}

Story Game::openHatch() {
    auto* opening = clip("robo_open_hatch");
    co_await approach(walkTo(scene::heroAtHatch));
    hero->turnLeft();
    co_await robotIsFree();
    hero->hide();
    robot->hide();
    playSceneSound("robo_open_hatch");
    co_await played(opening, 2, robotOnItsWay);
    // The robot is hidden, so its own place can't tell that it's on the bridge. This flag makes
    // bridgeShakes() creak during frames 38 to 59.
    robotOnBridge = true;
    co_await played(opening, robotOnItsWay + 1, robotAtHatch);
    robotOnBridge = false;
    co_await played(opening, robotAtHatch + 1, robotThinks);
    play(shown(clip("robo_open_hatch_bubble")));
    co_await played(opening, robotThinks + 1, heroSteps);
    hero->show();
    // From here on useDoorBelow() climbs. The hero is back at frame 497, and the robot's way home,
    // frames 498 to 602, runs on beside him.
    hatchOpen = true;
    hatch->setCursor("transfer");
    play(robotComesBack());
}

Story Game::robotComesBack() {
    auto* opening = clip("robo_open_hatch");
    co_await played(opening, heroSteps + 1, robotOnItsWayBack);
    robotOnBridge = true;
    co_await played(opening, robotOnItsWayBack + 1, robotBack);
    robotOnBridge = false;
    co_await played(opening, robotBack + 1, scene::hatchOpened);
    robot->show();
}

/// In the clips of what it does alone it's hidden.
stage::Wait Game::robotIsFree() const {
    // Who hides the robot for a clip must show it at the end, or openHatch() and visitCrab() wait
    // for ever.
    return stage::until([this] { return robot->visible; });
}

Story Game::climbUp() {
    co_await approach(walkTo(doorBelow->before(PipeDoor::right)));
    co_await withFreeHands(crawlUp());
}

Story Game::crawlUp() {
    co_await doorBelow->goIn(PipeDoor::right);
    lightUpstairs(true);
    co_await doorBelow->crawlTo(*doorAbove);
    co_await doorAbove->comeOut(PipeDoor::right);
    above = laboratorySeen = true;
}

Story Game::climbDown() {
    co_await approach(walkTo(doorAbove->before(PipeDoor::right)));
    co_await withFreeHands(crawlDown());
}

Story Game::crawlDown() {
    co_await doorAbove->goIn(PipeDoor::right);
    lightUpstairs(false);
    co_await doorAbove->crawlTo(*doorBelow);
    co_await doorBelow->comeOut(PipeDoor::right);
    above = false;
}

// The dark is a black picture, so light fades it to alpha 0. The teleport room follows only when
// way is teleport; before that its door decides, in addTeleportDoor().
void Game::lightUpstairs(bool light, double delay) {
    const stage::TweenParams change{.alpha = light ? 0 : 1, .delay = delay, .style = ease::inOut};
    startTween(thing("dark_laboratory"), lightTime, change);
    if (way == Way::teleport) startTween(thing("dark_teleport_room"), lightTime, change);
}

// The laboratory.

Story Game::touchMushroom() {
    const stage::Point before = hero->position();
    co_await walkTo(scene::heroAtShyMushroom);
    mushroomAsleep = false;
    // The clip rests at frame 1, so the touch plays 2 to 98 and stays there; mushroomFallsAsleep()
    // goes on from 99 while the hero walks back.
    co_await perform("tobrin_touch_mushroom", "tobrin_touch_mushroom",
                     {.from = 2, .to = mushroomTouched, .rest = mushroomTouched});
    play(mushroomFallsAsleep());
    co_await walkTo(before);
}

Story Game::mushroomFallsAsleep() {
    co_await played(clip("tobrin_touch_mushroom"), mushroomTouched + 1);
    clip("tobrin_touch_mushroom")->stopAt(1);
    mushroomAsleep = true;
}

Story Game::useDisplay() {
    hero->move.stop();
    co_await display->used();
}

Story Game::useLab() {
    co_await walkTo(scene::heroAtLab);
    hero->turnLeft();
    co_await openLab();
}

Story Game::openLab() {
    co_await lab->used();
    // Left unsolved, it changes nothing, and the hero can open it again.
    if (!lab->isSolved()) co_return;
    flask = Flask::brews;
    // Brewing runs beside the watching, which ends at frame 112, and goes on after it.
    play(brew());
    auto* watching = clip("tobrin_watches_flask");
    watching->setPosition(hero->position());
    cutTo("tobrin_watches_flask");
    co_await played(watching, 1, heroWatches);
    cutBack(watching);
}

Story Game::brew() {
    auto* brewing = clip("lab");
    labMini->tweenColors(MinigameLab::solution, colouring);
    playSceneSound("lab_ok");
    co_await played(brewing, 1, flaskBoils);
    labMini->tweenColors({white, white, white}, fading);
    co_await played(brewing, flaskFills, scene::flaskBrewed);
    flask = Flask::ready;
    bench->markAt(scene::brewedFlask - scene::lab.at);
}

Story Game::takeFlask() {
    co_await walkTo(scene::heroAtFlask);
    hero->turnRight();
    // The brewing may still be under way when the hero gets here. It plays the same clip, so it
    // has to be over before frames 372 to 474 can follow.
    co_await stage::until([this] { return flask == Flask::ready; });
    hero->hide();
    playSceneSound("tobrin_take_flask");
    co_await played(clip("lab"), scene::flaskBrewed + 1, flaskGone);
    carryFlask();
    hero->show();
}

void Game::carryFlask() {
    flask = Flask::carried;
    give("flask");
    showFlask(true);
}

void Game::showFlask(bool inHand) {
    hero->setWalkContentKey(inHand ? "walk_with_flask" : "walk");
    hero->setStayContentKey(inHand ? "stay_with_flask" : "stay");
}

Story Game::withFreeHands(Story deed) {
    if (flask != Flask::carried) co_return co_await deed;
    auto* stowing = clip("tobrin_stows_flask");
    // A coroutine lambda reads its captures from the lambda object, so move must live until each
    // call has ended; here both are awaited within this story. It takes the hero's place anew each
    // time, since the deed may bring him elsewhere.
    const auto move = [=, this](int from, int to) -> Story {
        stowing->setPosition(hero->position());
        stowing->scaleX = hero->scaleX;
        cutTo(stowing->name);
        co_await played(stowing, from, to);
        cutBack(stowing);
    };
    co_await move(1, stowing->totalFrames());
    showFlask(false);
    co_await deed;
    // The same clip backwards takes the flask out again.
    co_await move(stowing->totalFrames(), 1);
    showFlask(true);
}

Story Game::pourFlask() {
    co_await walkTo(scene::heroAtMushroom);
    hero->turnLeft();
    hero->hide();
    takeAway("flask");
    showFlask(false);
    playSceneSound("tobrin_use_flask");
    auto* pouring = start("tobrin_use_flask");
    co_await played(pouring, 1, flaskPoured);
    // Must come before growMushroom(), which looks at flask to choose the frame it rests at.
    flask = Flask::poured;
    playSceneSound("mushroom_red");
    play(growMushroom(turnsRed, turnedRed));
    co_await shown(pouring, flaskPoured + 1);
    hero->show();
}

Story Game::growMushroom(int from, int to) {
    auto* mushroom = clip("mushroom");
    mushroom->visible = true;
    co_await played(mushroom, from, to);
    // The red mushroom rests at 40 even after turning red in 70 to 110, so both ways to it end on
    // the same picture.
    mushroom->stopAt(flask == Flask::poured ? redGrown : scene::greenGrown);
}

// The crab likes green mushrooms.

Story Game::visitCrab() {
    co_await walkTo(scene::heroAtCrab);
    hero->turnRight();
    co_await robotIsFree();
    // crabWaits() sets stirs while its own short clip runs, and two stories mustn't drive the
    // crab's clip at once. Once eats is set, that loop leaves the crab alone.
    co_await stage::until([this] { return crab == Crab::rests; });
    crab = Crab::eats;
    hero->hide();
    robot->hide();
    clip("mushroom")->visible = false;
    if (flask == Flask::poured) co_return co_await enrageCrab();
    // exchange gives the old value: false the first time, so firstMeal, and true from then on.
    co_await feedCrab(std::exchange(crabFed, true) ? laterMeal : firstMeal);
}

Story Game::feedCrab(const Meal& meal) {
    auto* eater = clip("crab");
    playSceneSound(meal.sound);
    co_await played(eater, meal.picked, meal.regrown);
    playSceneSound("mushroom_grow");
    play(growMushroom(1, scene::greenGrown));
    hero->show();
    play(wishForRed->show());
    // The hero is free as soon as the mushroom has regrown. The robot and the crab follow at the
    // end of the meal, 90 frames later for the first one.
    play(endMeal(meal));
}

Story Game::endMeal(const Meal& meal) {
    auto* eater = clip("crab");
    co_await played(eater, meal.regrown + 1, meal.eaten);
    eater->stopAt(1);
    robot->show();
    crab = Crab::rests;
}

/// It breaks the bridge and gets stuck in the pit, with the hero and the robot on its other side.
Story Game::enrageCrab() {
    auto* eater = clip("crab");
    playSceneSound("robo_throw3");
    co_await played(eater, redPicked, redRegrown);
    playSceneSound("mushroom_grow");
    play(growMushroom(scene::greenGrown + 1, redGrown));
    co_await played(eater, redRegrown + 1, bridgeBreaks);
    breakBridge();
    co_await played(eater, bridgeBreaks + 1, heroRunsBack);
    // The hero has been hidden since visitCrab(), so this only moves his place, to the point where
    // comeBackToPit() shows him.
    startTween(hero, runTime, {.x = scene::heroFlees.x, .y = scene::heroFlees.y, .style = ease::inOut});
    co_await played(eater, heroRunsBack + 1, robotHasIdea);
    play(shown(clip("red_eyes")));
    co_await comeBackToPit();
}

void Game::breakBridge() {
    // Ends the loops of crabWaits() and bridgeShakes(), which last while way is bridge.
    // crabIsStuck() takes over the crab's clip.
    way = Way::pit;
    clip("bridge")->visible = false;
    hero->getSteps()->enableSurface("bridge", false);
    hero->getSteps()->enableSurface("crab", true);
}

Story Game::comeBackToPit() {
    play(crabIsStuck());
    robot->setPosition(scene::robotAtPit);
    robot->show();
    hero->setPosition(scene::heroFlees);
    hero->show();
    co_await walkTo(scene::heroInside);
}

Story Game::crossPit() {
    co_await walkTogether(scene::heroAtPit, robot, scene::robotAside);
    robot->hide();
    playSceneSound("robo_jump_on_krab");
    co_await shown(clip("robo_jump_on_krab"));
    robot->setPosition(scene::robotOnCrab);
    robot->show();
    // Not awaited: the robot moves on while the hero jumps.
    robot->move.to(scene::robotBehindPit, {.speed = roboSpeed});

    startTween(hero, jumpTime, {.x = scene::heroOnCrab.x, .y = scene::heroOnCrab.y, .style = ease::inOut});
    co_await perform("tobrin_jump_on_krab", "tobrin_jump_on_krab");
    hero->setPosition(scene::heroOnCrab);
    co_await walkTo(scene::heroOffCrab);
    co_await walkTo(scene::heroBehindPit);
    way = Way::farSide;
}

// The way out.

Story Game::callLift() {
    co_await walkTo(scene::heroAtButton);
    // Set before the press, since buttonBlinks() plays the same clip again and again until way is
    // lift.
    way = Way::lift;
    hero->turnRight();
    co_await perform("tobrin_press_lift_button", "tobrin_press_lift_button",
                     {.from = buttonRests + 1, .to = buttonPressed, .rest = buttonPressed + 1});
    hero->turnLeft();
    lift->visible = true;
    co_await lift->moveToStation("down");
}

Story Game::rideUp() {
    co_await lift->board({hero, scene::heroInLift}, {robot, scene::robotInLift, roboSpeed});
    // Set before the door and the light, as both look at way: the door no longer closes by itself,
    // and lightUpstairs() lights the teleport room too.
    way = Way::teleport;
    play(door->open());
    lightUpstairs(true, liftSetsOff);
    co_await lift->moveToStation("up");
    co_await lift->leave();
    above = true;
}

Story Game::useTeleport() {
    levelEnding();
    co_await walkTogether(scene::heroAtTeleport, robot, scene::robotAtTeleport);
    hero->hide();
    robot->hide();
    auto* teleport = clip("teleport_on");
    playSceneSound("teleport_on");
    // The obelisk's overlay starts beside frame 196 and the light beside frame 687. The level is
    // complete only when this clip has reached its end.
    co_await played(teleport, 2, obeliskGrows);
    playSceneSound("obelisk_grow");
    play(played(clip("layer1_obelisk_over")));
    co_await played(teleport, obeliskGrows + 1, lightBursts);
    play(shown(clip("teleport_on_light")));
    co_await played(teleport, lightBursts + 1);
    levelComplete();
}

// What goes on by itself.

Story Game::crabWaits() {
    while (way == Way::bridge) {
        co_await pause(2, 5);
        if (crab != Crab::rests) continue;
        crab = Crab::stirs;
        const bool dozes = Util::randomRangeNumber(0, 1) < dozeChance;
        playSceneSound(dozes ? "krab_idle2" : "krab_idle1");
        // Frames 26 to 180 in about one case of ten, otherwise 1 to 25.
        co_await played(clip("crab"), dozes ? crabClicks + 1 : 1, dozes ? crabDozes : crabClicks);
        if (way == Way::bridge) clip("crab")->stopAt(1);
        crab = Crab::rests;
    }
}

Story Game::crabIsStuck() {
    // Has no end of its own; each round plays from frame 1902 to the last and then pauses.
    while (true) {
        co_await played(clip("crab"), crabStuck + 1);
        co_await pause(3, 8);
    }
}

// The loop compares with <, so the order of the values in Way matters: bridge, pit and farSide
// must stay before lift.
Story Game::buttonBlinks() {
    while (way < Way::lift) co_await played(clip("tobrin_press_lift_button"), 1, buttonRests);
}

bool Game::someoneOnBridge() const {
    // The laboratory has the same x values, hence the test of above. A hero who stands still at x
    // 500 doesn't count; he must be moving.
    return robotOnBridge || (!above && hero->moving() && hero->x >= scene::bridgeLeft && hero->x <= scene::bridgeRight);
}

Story Game::bridgeShakes() {
    const std::vector creaks{sceneSound("bridge_tilt_1"), sceneSound("bridge_tilt_2"), sceneSound("bridge_tilt_3")};
    while (way == Way::bridge) {
        // Also wakes when the bridge breaks, so the loop can end with nobody on it.
        co_await stage::until([this] { return way != Way::bridge || someoneOnBridge(); });
        clip("bridge")->playFrom(1);
        co_await first(creak(creaks), stage::until([this] { return way != Way::bridge || !someoneOnBridge(); }));
        clip("bridge")->stopAt(1);
    }
}

void Game::addTeleportDoor() {
    // With the hero above, the door opens at x 950 or more and closes below that.
    const auto near = [this] { return above && heroFree() && hero->x >= scene::teleportDoor; };
    const auto far = [this] { return way != Way::teleport && above && hero->x < scene::teleportDoor; };
    door = make<UniDoor>(clip("door"), UniDoor::Way{1, doorOpened, near, "door_open"},
                         UniDoor::Way{doorOpened + 1, clip("door")->totalFrames(), far, "door_close"});
    // It captures this and is copied into both listeners, so the game must outlive the door's
    // signals. After the ride up it does nothing, because lightUpstairs() has the room then.
    const auto darken = [this](double alpha) {
        if (way != Way::teleport)
            startTween(thing("dark_teleport_room"), doorLightTime, {.alpha = alpha, .style = ease::inOut});
    };
    door->signals.addStateListener("state", "opening", [darken] { darken(0); });
    door->signals.addStateListener("state", "closing", [darken] { darken(1); });
}
