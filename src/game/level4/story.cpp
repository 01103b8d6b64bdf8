/*
 * Tells the level as coroutines: a story awaits each walk, clip and sound in turn, and what should
 * go on beside it is started with play(). Clips are played in ranges of frames, and one clip may
 * serve several stories, each picking up after the frame where another stopped. The stories work
 * together through shared marks: found ends the blinking of a battery, a bug's wanted ends its
 * runs, and wayIsFree decides between clearing the way and leaving. Where a clip shows the hero
 * himself, the actor is hidden meanwhile and put back at the end.
 */
#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/robo.h"
#include "game/level4/game.h"
#include "game/level4/objects/batterybox.h"
#include "game/level4/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int liftStuck = 112, liftDown = 369, heroOut = 440;
// A battery's clip holds both its blinking, frames 1 to 29, and the hero taking it, from frame 31.
static constexpr int blinkEnd = 29, takeStart = 31, batteryStowed = 190;
static constexpr int blueCaught = 302, blueTaken = 563, keyCaught = 357, keyTaken = 551;
// The robot's clip is used in three parts: 2 to 131 and 132 to 193 in takeKey(), with the panel
// between them, and from 194 on in wakeRobot().
static constexpr int boxReached = 131, boxLeft = 193;
static constexpr int crateAside = 248;

// The 3.0 keeps this from being an integer division, which would give 1.
static constexpr double jumpTime = 4 / 3.0;
static constexpr double exitTime = 2.5;  // until the screen grows dark
static constexpr double robotSetsOff = 250, robotIsNear = 150;

// He comes down and looks around.

Story Game::arrive() {
    auto* ride = clip("tobrin_lift");
    co_await stage::seconds(0.5);
    playSceneSound("tobrin_lift1");
    co_await played(ride, 1, liftStuck);
    levelStarting();
    // The lift hangs at frame 112 until the player taps it.
    co_await lift->tapped();
    playSceneSound("tobrin_lift2");
    co_await played(ride, liftStuck + 1, liftDown);
    hero->show();
    co_await played(ride, liftDown + 1, heroOut);
    // Not awaited, so that the hero can act while the empty lift plays out its last frames.
    play(shown(ride, heroOut + 1));
    play(wander(clip("bug_decor_left")));
    play(run(batteryBug));
}

Story Game::jumpUp() {
    co_await approach(walkTo(scene::heroBelow, scene::lowerWay));
    // The mark changes only after the landing, so during the approach and the leap he still counts
    // as below.
    co_await jump("tobrin_jump_up", "tobrin_jump1", scene::heroJumpedUp);
    above = true;
}

Story Game::jumpDown() {
    co_await approach(walkTo(scene::heroAbove, scene::upperWay));
    co_await jump("tobrin_jump_down", "tobrin_jump2", scene::heroJumpedDown);
    above = false;
}

Story Game::jump(const char* jumping, const char* sound, stage::Point to) {
    hero->turnTo(to.x);
    // The tween runs beside the clip. The clip alone decides when the story goes on, so the exact
    // place is set once more after it.
    startTween(hero, jumpTime, {.x = to.x, .y = to.y, .style = ease::inOut});
    co_await perform(jumping, sound);
    hero->setPosition(to);
}

// The four batteries.

Story Game::takeGreenBattery() {
    // Marked before he walks, so that blink() starts no new round on the clip while he is on his
    // way to it.
    found.insert("green");
    playSceneSound("tobrin_take_battery_green");
    co_await walkTo(scene::heroAtGreen);
    hero->turnLeft();
    co_await perform("tobrin_take_battery2", "", {.from = takeStart});
    give("battery_green");
}

Story Game::takeOrangeBattery() {
    return takeBattery("orange", clip("tobrin_take_battery3"), scene::heroAtOrange);
}

Story Game::takePurpleBattery() {
    return takeBattery("purple", clip("tobrin_take_battery4"), scene::heroAtPurple);
}

// The colour is taken by value because the coroutine outlives the call: a reference would point to
// the temporary string made from "orange".
Story Game::takeBattery(std::string colour, stage::Clip* taking, stage::Point from) {
    found.insert(colour);
    co_await walkTo(from);
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_take_battery_" + colour);
    co_await played(taking, takeStart, batteryStowed);
    // The battery is given at frame 190, when it is stowed, while he is still hidden and the clip
    // has more to show.
    give("battery_" + colour);
    co_await played(taking, batteryStowed + 1);
    hero->show();
}

Story Game::takeBlueBattery() {
    co_await goToBug(batteryBug, scene::heroAtBlue);
    playSceneSound("tobrin_bug_battery");
    co_await played(batteryBug.clip, blueCaught, blueTaken);
    // The hero is back at once, and the bug plays its frames from 564 on by itself.
    play(shown(batteryBug.clip, blueTaken + 1));
    hero->show();
    give("battery_blue");
}

Story Game::goToBug(Bug& bug, stage::Point from) {
    // Must come before the walk: run() checks it after the catchable frames and then leaves the
    // bug waiting there instead of playing it away.
    bug.wanted = true;
    co_await walkTo(from);
    hero->turnRight();
    hero->hide();
    silence(bug.sound);
}

// The key opens the robot's battery box.

Story Game::takeKey() {
    co_await goToBug(keyBug, scene::heroAtKey);
    playSceneSound("tobrin_bug_key");
    co_await played(keyBug.clip, keyCaught, keyTaken);

    auto* opening = clip("robo_wake_up");
    auto* sound = sceneSound("tobrin_use_key");
    sound->play();
    co_await played(opening, 2, boxReached);
    // The sound breaks off while the panel is up and continues with the second part of the clip.
    sound->stop();
    co_await batteryBox->show();
    co_await batteryBox->open();
    co_await insertBatteries();
    // After the last battery insert() has already hidden the panel; with fewer it stays up until
    // here.
    co_await batteryBox->hide();
    sound->play({.type = "continue"});
    co_await played(opening, boxReached + 1, boxLeft);
    hero->setPosition(scene::heroFromBox);
    hero->turnLeft();
    hero->show();
}

// A tap on the robot wakes it only when the box is complete. Otherwise it shows the panel, and
// with the cover still on nothing is put in. Completing the box doesn't wake the robot: that takes
// another tap.
Story Game::useRobot() {
    hero->move.stop();
    if (batteryBox->isActive()) {
        co_await wakeRobot();
    } else {
        co_await batteryBox->show();
        if (batteryBox->isOpen()) co_await insertBatteries();
    }
}

// Moves the batteries he holds from the inventory to the box: with blue and purple the list is
// {"blue", "purple"}. They are gone before insert() looks at its state, so the panel has to be
// shown by then.
Story Game::insertBatteries() {
    std::vector<std::string> batteries;
    for (const std::string colour : BatteryBox::colours) {
        if (!has("battery_" + colour)) continue;
        batteries.push_back(colour);
        takeAway("battery_" + colour);
    }
    co_await batteryBox->insert(std::move(batteries));
}

// The robot wakes and helps.

Story Game::wakeRobot() {
    co_await walkTo(scene::heroAtRobot);
    hero->turnRight();
    co_await perform("robo_wake_up", "robo_on", {.from = boxLeft + 1});
    meetRobot();
    playSceneSound("robo_buble");
    co_await all(perform("tobrin_listen", ""), shown(clip("robo_buble")));
    // Only after the talk, so that the robot doesn't set off during it.
    robotFollows();
}

// Exchanges the sleeping robot's clip for the actors, without any wait between, so that no frame
// shows both or neither.
void Game::meetRobot() {
    clip("robo_wake_up")->visible = false;
    hero->setPosition(scene::heroWithRobot);
    hero->turnRight();
    hero->show();
    robot->turnLeft();
    robot->show();
    robotAwake = true;
}

void Game::robotFollows() {
    robot->follow(hero, {.farthest = robotSetsOff, .nearest = robotIsNear, .way = &scene::robotsWay});
}

Story Game::useExit() {
    // The exchange returns the old value: the first use clears the way, each later one leaves.
    return std::exchange(wayIsFree, true) ? leave() : clearTheWay();
}

/// The hero steps aside, so that the robot can push.
Story Game::makeRoom() {
    hero->move.stop();
    // From x 1700 he walks back to 1480; at 1400 he is already out of the way and only turns.
    if (hero->x > scene::heroAside.x) co_await walkTo(scene::heroAside, scene::upperWay);
    hero->turnRight();
}

Story Game::clearTheWay() {
    // Runs beside the robot's walk, so neither waits for the other.
    play(makeRoom());
    co_await robot->goTo(scene::robotAtCrate);
    robot->turnRight();
    robot->hide();
    playSceneSound("robo_move_box");
    co_await played(clip("robo_move_box"), 2, crateAside);
    exit->setCursor("exit");
    // The clip ends with the robot further right, so the actor has to reappear there and not at
    // the crate's old place.
    robot->setPosition(scene::robotFromCrate);
    robot->show();
    robotFollows();
    co_await walkTo(scene::heroAtExit, scene::upperWay);
}

Story Game::leave() {
    levelEnding();
    // The walk isn't awaited: the level completes after exitTime, wherever he is by then.
    hero->move.to(scene::outside, heroOn(scene::upperWay));
    co_await stage::seconds(exitTime);
    levelComplete();
}

// What goes on by itself.

Story Game::blink(const char* colour, stage::Clip* battery) {
    while (!found.contains(colour)) {
        battery->stopAt(1);
        co_await pause(20, 40);
        // Asked again because the battery may have been taken during the long pause.
        if (!found.contains(colour)) co_await played(battery, 1, blinkEnd);
    }
}

Story Game::wander(stage::Clip* bug) {
    while (true) {
        co_await pause(5, 15);
        playSceneSound("bug_decor_left");
        co_await shown(bug);
    }
}

Story Game::run(Bug& bug) {
    while (!bug.wanted) {
        co_await pause(6, 12);
        bug.sound->play();
        co_await played(bug.clip, 1, bug.near);
        // The bug can be caught only between the frames near and far; outside them the mark is
        // false.
        bug.catchable = true;
        co_await played(bug.clip, bug.near + 1, bug.far);
        bug.catchable = false;
        if (!bug.wanted) co_await played(bug.clip, bug.far + 1, bug.gone);
    }
}
