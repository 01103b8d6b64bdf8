/*
 * Plays the story of the pump house as coroutines that await walks and clips, with play() starting
 * whatever should run alongside. Progress lives in trade, which moves one step at a time from the
 * first visit to the used valve, and in drained and exitOpen. The neighbour's offers are made in
 * crawlDown, so the hero has to leave the room before the next thing appears. The bottle buys the
 * valve, the valve stops the water, and only then does the robot follow him to the exit. The room
 * is changed at the end of a passage, once the hero stands in his new place.
 */
#include "engine/audio/steps.h"
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/pipedoor.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/speechbubble.h"
#include "game/level5/game.h"
#include "game/level5/pumphouse.h"
#include "game/level5/pumphouse_scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int heroClimbs = 122, heroIsUp = 305, robotWaits = 306, robotWaited = 517, heroDescends = 590;
static constexpr int bottlePut = 53, valveOpened = 124, valveLeft = 225;
// Up to these frames the clips run in a loop; the frames after them show the water ending and are
// played once, by drain.
static constexpr int pumpRuns = 60, waterRuns = 30;
static constexpr int hatchShut = 1, hatchOpen = 2, hatchThanks = 3, eyesFlinch = 40, eyesShut = 62;

static constexpr double outside = 300;  // from where they come to their first place
static constexpr double climbTime = 4, descentTime = 5;
static constexpr double darkTime = 1.5, waterHeardAgain = 2;
static constexpr double neighbourPeeks = 5, neighbourDucks = 1.5;
static constexpr double pumpFades = 3, waterFades = 2;
// The robot sets off when the hero is more than 250 away and stops at 150. The gap between the two
// keeps it from starting and stopping at every small step of his.
static constexpr double robotSetsOff = 250, robotIsNear = 150;
static constexpr double robotIsWary = 620;

// Both begin 300 to the left of their first places, the hero at 286 - 300 = -14, and walk in from
// there. The robot must be following before fearWater starts, since that waits for one of them to
// come near the water.
Story PumpHouse::arrive() {
    hero->setPosition(pumphouse::heroIn.x - outside, pumphouse::heroIn.y);
    robot->setPosition(pumphouse::robotIn.x - outside, pumphouse::robotIn.y);
    hero->show();
    robot->show();
    setWaterSteps(true);
    for (auto* sound : {waterSound, pumpSound, sceneSound("bg2_ventelation_steam_loop")}) sound->play({.loops = -1});
    co_await game.walkTogether(pumphouse::heroIn, pumphouse::robotIn);
    robotFollows();
    play(fearWater());
}

void PumpHouse::robotFollows() {
    robot->follow(hero, {.farthest = robotSetsOff, .nearest = robotIsNear});
}

/// It stays on this side as long as the water runs.
Story PumpHouse::fearWater() {
    co_await stage::until([this] { return robot->x > robotIsWary || hero->x > pumphouse::nearStairsFrom; });
    co_await robot->goTo(pumphouse::robotAtWater);
    robot->turnRight();
    robotAtWater = true;
    play(fearOfWater->show());
}

// The robot lifts the hero to the upper end of the broken stairs, and down again.

Story PumpHouse::climbUp() {
    // The hero walks to the stairs first, and then the robot is fetched as well, because after the
    // draining it may be anywhere along the floor.
    co_await approach(walkTo(pumphouse::heroBelowStairs));
    co_await game.walkTogether(pumphouse::heroBelowStairs, pumphouse::robotAtWater);
    hero->turnLeft();
    robot->turnRight();
    fearOfWater->fade();
    playSceneSound("bg2_robo_tobrin_up");
    robot->hide();
    auto* lift = cutTo("bg2_robo_tobrin_up_down");
    co_await played(lift, 1, heroClimbs);
    // The hidden hero is moved while the clip shows him being lifted, so whatever depends on his
    // position keeps up with the picture.
    startTween(hero, climbTime, {.x = pumphouse::heroClimbedUp.x, .y = pumphouse::heroClimbedUp.y});
    co_await played(lift, heroClimbs + 1, heroIsUp);
    // The robot goes on waiting in the clip, frames 306 to 517, for as long as the hero is above.
    // This isn't awaited, as it has no end of its own; climbDown carries on from frame 518.
    play(repeated(lift, robotWaits, robotWaited));
    // Set outright, so the result doesn't depend on the tween and the clip ending at the same
    // moment.
    hero->setPosition(pumphouse::heroClimbedUp);
    hero->turnRight();
    hero->show();
    room = Room::upRight;
}

Story PumpHouse::climbDown() {
    co_await approach(walkTo(pumphouse::heroAboveStairs));
    // The clip is already on show with the waiting robot in it, so just the hero has to vanish
    // here.
    hero->hide();
    needOfValve->fade();
    playSceneSound("bg2_robo_tobrin_down");
    auto* lift = clip("bg2_robo_tobrin_up_down");
    co_await played(lift, robotWaited + 1, heroDescends);
    startTween(hero, descentTime, {.x = pumphouse::heroClimbedDown.x, .y = pumphouse::heroClimbedDown.y});
    co_await played(lift, heroDescends + 1);
    hero->setPosition(pumphouse::heroClimbedDown);
    hero->turnRight();
    cutBack(lift);
    robot->show();
    room = Room::below;
    // While the water runs the robot must stay where it is, ready for the next lift. Following
    // would lead it into the water.
    if (drained) robotFollows();
}

// The pipe leads to the neighbour's room, which is dark unless the hero is there. Before the neighbour knows him, its
// eyes are seen behind the hatch when he comes or goes, and now and then for a moment while he's there.

Story PumpHouse::crawlUp() {
    co_await approach(walkTo(pipeBelow->before(PipeDoor::left)));
    // On dry ground the robot would trail after the hero, so it's told to stay and then sent to
    // wait near the pipe while he crawls. Before that it's left at the water.
    if (drained) {
        robot->stay();
        robot->move.to(pumphouse::robotAtPipe, {.speed = robot->speed});
    }
    for (auto* bubble : {fearOfWater, bottleWaits, valveWaits}) bubble->fade();
    co_await pipeBelow->goIn(PipeDoor::left);
    waterSound->volume = 0;
    startTween(darkness, darkTime, {.alpha = 0, .style = ease::inOut});
    if (neighbourHides()) play(shown(clip("bg2_neighbours_eyes")));
    co_await pipeBelow->crawlTo(*pipeAbove);
    co_await pipeAbove->comeOut(PipeDoor::right);
    // The floors and actions depend on the room, so it changes when he has come out and not while
    // he's still in the pipe.
    room = Room::upLeft;
    if (trade == Trade::unknown) trade = Trade::visited;
    // Not awaited, because it lasts for the whole visit and would otherwise keep crawlUp from
    // ending.
    if (neighbourHides()) play(watchHero());
}

Story PumpHouse::watchHero() {
    auto* eyes = clip("bg2_neighbours_eyes");
    // It has no end of its own: five seconds of quiet, one look, and over again. The condition
    // beside it in first() is what stops it.
    const auto peek = [=, this]() -> Story {
        while (true) {
            co_await stage::seconds(neighbourPeeks);
            co_await shown(eyes);
        }
    };
    heroIsWatched = true;
    co_await first(peek(), stage::until([this] { return !heroIsWatched; }));
    // The watching may be broken off in the middle of a look, which would leave the eyes on show.
    eyes->visible = false;
}

/// If something is to be given or taken, he goes to the table.
Story PumpHouse::knock() {
    if (trades()) co_return co_await useTable();
    hatch->unmark();
    // The neighbour asks to be left alone before it knows him and again while it drinks. In the
    // other states it just ducks.
    if (neighbourHides() || trade == Trade::bottleGiven) play(wishToBeAlone->show());
    play(duck());
}

/// The neighbour is too shy to be seen.
Story PumpHouse::duck() {
    if (neighbourHides()) co_return co_await shown(clip("bg2_neighbours_eyes"), eyesFlinch);
    auto* view = clip("bg2_ventelation");
    // A second knock during the pause finds the hatch shut and does nothing. Otherwise it would
    // remember frame 1 as the one to return to, and the hatch would stay shut.
    if (view->currentFrame() == hatchShut) co_return;
    const int before = view->currentFrame();
    view->stopAt(hatchShut);
    co_await stage::seconds(neighbourDucks);
    view->stopAt(before);
}

Story PumpHouse::crawlDown() {
    co_await approach(walkTo(pipeAbove->before(PipeDoor::right)));
    // This ends watchHero while the hero is still on his way into the pipe, before the same clip
    // is needed again below.
    heroIsWatched = false;
    wishToBeAlone->fade();
    co_await pipeAbove->goIn(PipeDoor::right);
    startTween(darkness, darkTime, {.alpha = 1, .style = ease::inOut});
    // The sound waits until the room is dark and then swells, so it's back at full volume after
    // 1.5 + 2 = 3.5 seconds.
    level().owner.tween(waterHeardAgain).to(waterSound->volume, waterVolume).delay(darkTime).style(ease::inOut);
    // Played from frame 62 back to 1, so the eyes do the reverse of what the clip shows.
    if (neighbourHides()) play(played(start("bg2_neighbours_eyes"), eyesShut, 1));
    co_await pipeAbove->crawlTo(*pipeBelow);
    clip("bg2_neighbours_eyes")->visible = false;
    co_await pipeBelow->comeOut(PipeDoor::left);
    room = Room::below;
    if (drained) robotFollows();
    if (trade == Trade::bottleTaken) game.showSecret();
    // Just these two states have something new to offer, and listen moves trade on from them, so
    // each offer is made once.
    if (trade == Trade::visited || trade == Trade::bottleGiven) co_await listen();
}

/// As soon as he's out he hears what goes on in the room that he has left, and knows that he must go back there.
Story PumpHouse::listen() {
    hero->turnLeft();
    // The bubble has to be chosen before the offer is made, because the offer changes trade.
    auto* waits = trade == Trade::visited ? bottleWaits : valveWaits;
    trade == Trade::visited ? offerBottle() : offerValve();
    clip("bg2_tobrin_listens")->setPosition(hero->position());
    co_await perform("bg2_tobrin_listens", "");
    play(waits->show());
}

void PumpHouse::offerBottle() {
    trade = Trade::bottleOffered;
    playSceneSound("bg2_mystic_bottle");
    clip("bg2_ventelation")->stopAt(hatchOpen);
    clip("bg2_tobrin_take_bottle")->visible = true;
    thing("picture_of_water")->visible = true;
}

void PumpHouse::offerValve() {
    trade = Trade::valveOffered;
    playSceneSound("bg2_mystic_valve");
    clip("bg2_ventelation")->stopAt(hatchThanks);
    // giveBottle left this clip standing with the full bottle on the table. Hiding it shows that
    // the bottle has been taken.
    clip("bg2_tobrin_put_full_bottle")->visible = false;
    clip("bg2_tobrin_take_valve")->visible = true;
    thing("picture_of_water")->visible = false;
    thing("picture_of_thanks")->visible = true;
}

Story PumpHouse::tryBattery() {
    // Nothing changes hands. The clip comes to rest on its first frame, so the battery is still
    // there and can be tried again.
    co_await take(pumphouse::heroAtBattery, "bg2_tobrin_take_battery");
}

bool PumpHouse::trades() const {
    return trade == Trade::bottleOffered || trade == Trade::bottleFilled || trade == Trade::valveOffered;
}

Story PumpHouse::useTable() {
    // The valve is what remains when neither bottle state holds, so this may be called only while
    // trades() is true.
    return trade == Trade::bottleOffered ? takeBottle() : trade == Trade::bottleFilled ? giveBottle() : takeValve();
}

Story PumpHouse::takeBottle() {
    co_await take(pumphouse::heroAtBottle, "bg2_tobrin_take_bottle");
    clip("bg2_tobrin_take_bottle")->visible = false;
    trade = Trade::bottleTaken;
    give("bottle_empty");
}

Story PumpHouse::giveBottle() {
    co_await walkTo(pumphouse::heroGivesBottle);
    hero->turnRight();
    takeAway("bottle_full");
    playSceneSound("bg2_tobrin_put_full_bottle");
    auto* bottle = cutTo("bg2_tobrin_put_full_bottle");
    co_await played(bottle, 1, bottlePut);
    // The clip stays on show at frame 54 as the bottle on the table, which is why the hero is
    // shown separately.
    bottle->stopAt(bottlePut + 1);
    hero->show();
    trade = Trade::bottleGiven;
    play(wishToBeAlone->show());  // it drinks as shyly as it lives
}

Story PumpHouse::takeValve() {
    co_await take(pumphouse::heroAtValve, "bg2_tobrin_take_valve");
    clip("bg2_tobrin_take_valve")->visible = false;
    trade = Trade::valveTaken;
    give("valve");
}

/// The clip's first frame shows the thing in its place.
Story PumpHouse::take(stage::Point from, std::string clipName) {
    co_await walkTo(from);
    co_await perform(clipName, clipName, {.from = 2, .rest = 1});
    hero->turnRight();
}

// The water, which the neighbour wants and the robot doesn't.

void PumpHouse::runWater() {
    play(repeated(clip("bg2_water_pump_glass"), 1, pumpRuns));
    play(repeated(clip("bg2_water"), 1, waterRuns));
}

Story PumpHouse::fillBottle() {
    co_await walkTo(pumphouse::heroInWater);
    hero->turnLeft();
    takeAway("bottle_empty");
    co_await perform("bg2_tobrin_draws_water", "bg2_tobrin_draws_water");
    trade = Trade::bottleFilled;
    give("bottle_full");
}

Story PumpHouse::usePump() {
    if (trade == Trade::valveTaken) co_return co_await useValve();
    play(needOfValve->show());
}

Story PumpHouse::useValve() {
    co_await walkTo(pumphouse::heroAtPump);
    trade = Trade::valveUsed;
    takeAway("valve");
    playSceneSound("bg2_tobrin_use_valve");
    auto* valve = cutTo("bg2_tobrin_use_valve");
    co_await played(valve, 1, valveOpened);
    // The water begins to fail at frame 124, while the hero is still busy at the pump until frame
    // 225.
    play(drain());
    co_await played(valve, valveOpened + 1, valveLeft);
    valve->stopAt(valveLeft + 1);
    hero->show();
    // His turn lasts until the water has gone, so he can't climb down to a robot that still fears
    // it.
    co_await stage::until([this] { return drained; });
}

Story PumpHouse::drain() {
    silence(pumpSound, pumpFades);
    // From frame 61 the glass runs empty, and only after that does the water itself stop, with its
    // clip going on from frame 31.
    co_await played(clip("bg2_water_pump_glass"), pumpRuns + 1);
    waterSound->stop();
    playSceneSound("bg2_water_off");
    startTween(thing("water_over"), waterFades, {.alpha = 0, .style = ease::out});
    co_await played(clip("bg2_water"), waterRuns + 1);
    setWaterSteps(false);
    // Set last, since the dry floor, the exit and the following robot all go by it.
    drained = true;
}

void PumpHouse::setWaterSteps(bool wet) {
    // Exactly one of the two surfaces is on at a time: with wet true, the first is enabled and the
    // second disabled.
    for (const auto& [name, enable] : {std::pair("scene_right_water", wet), {"scene_right_water_clean", !wet}})
        hero->getSteps()->enableSurface(name, enable);
}

// The way out.

Story PumpHouse::useExit() {
    // Asked before drained, which is also true by then; the other way round the door would be
    // opened again each time.
    if (exitOpen) co_return co_await leave();
    if (drained) co_return co_await openExit();
    play(fearOfWater->show());
}

Story PumpHouse::openExit() {
    co_await game.walkTogether(pumphouse::heroAtExit, pumphouse::robotAtExit);
    hero->turnRight();
    robot->hide();
    playSceneSound("bg2_robo_open_door");
    auto* door = clip("bg2_robo_open_door");
    co_await played(door, 2);
    door->visible = false;
    robot->turnRight();
    robot->show();
    robotFollows();
    exitOpen = true;
    exit->setCursor("exit");
}

Story PumpHouse::leave() {
    level().levelEnding();
    co_await game.walkTogether(pumphouse::heroOutside, pumphouse::robotOutside);
    level().levelComplete();
}
