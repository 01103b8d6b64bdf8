/*
 * Tells what happens in the level as stories that wait for walks, clips and fades one after
 * another. Where a clip shows the hero or the robot, the figure itself is hidden and is put back
 * at the place where the clip leaves it. State such as `place`, `stick` and `robotHoldsLift`
 * changes when the matching step is done, which opens the next spots. Stories that are played
 * instead of awaited, such as `holdLift`, `feast` and `smoke`, go on after the one that started
 * them has ended.
 */
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/cutscene.h"
#include "game/core/managers/camera.h"
#include "game/level7/game.h"
#include "game/level7/objects/minigame.h"
#include "game/level7/scene.h"

using stage::Story;

static constexpr const char* levelMusic = GlobalParametrs::AUDIO_G_LEVEL_MUSIC;
static constexpr const char* hallMusic = GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC;

// Frames of the clips.
static constexpr int arrived = 71;
// The lift clip has four stretches: up to 152 it rises, up to 184 it settles, from 184 to 395 it's
// held in a loop, and from 396 to 544 it goes down.
static constexpr int liftedUp = 152, liftHeld = 184, liftHeldEnd = 395, liftedDown = 544;
static constexpr int boxIsPushed = 324;
static constexpr int stickThrown = 473, stickLies = 474, stickFetched = 595;
static constexpr int doorTried = 124, doorForced = 126, doorForcedEnd = 258, doorIsOpen = 259;
static constexpr int wentIn = 317, comesOut = 326;
static constexpr int feastNoticed = 600, feastGoesOn = 1229, feastEnd = 1856;
static constexpr int wrecked = 1886, wreckedEnd = 1976, escaped = 2884;
static constexpr int lockIsShut = 30, lockIsReady = 60, lockIsSolved = 73;  // until then
static constexpr int blockIsIdle = 2, blockSmokes = 307;
static constexpr int fightComesDown = 300, noteLost = 850, fightEnd = 994;

static constexpr double startPause = 2;
static constexpr double robotSetsOff = 400, robotIsNear = 250, robotAbove = 30;
static constexpr double darkDelay = 0.5, darkTime = 1.5;
static constexpr double humTime = 0.2, smokeTime = 1.2;

// The teleport leaves them on the road.

Story Game::arrive() {
    co_await stage::seconds(startPause);
    hero->turnLeft();
    playSceneSound("bg1_teleport");
    auto* teleport = clip("bg1_teleport");
    teleport->visible = true;
    co_await played(teleport, 1, arrived);
    // The rest of the teleport isn't waited for, so the hero appears while it fades out.
    play(shown(teleport, arrived + 1));
    hero->show();
    robotFollows();
    levelStarting();
}

// The robot is the lift to the platform.

Story Game::rideUp() {
    co_await approach(walkTo(scene::heroAtLift));
    co_await walkTogether(scene::heroAtLift, robot, scene::robotAtLift);
    robot->turnRight();
    // The clip shows the robot as well, so its own figure stays hidden until `rideDown` has ended.
    robot->hide();
    hero->turnLeft();
    playSceneSound("bg1_robo_tobrin_up");
    auto* lift = clip("bg1_robo_tobrin_up_down");
    lift->visible = true;
    co_await does(lift, 1, liftedUp, scene::heroAbove, 4);
    // In this layer he's drawn between the back and the front of the platform.
    layer("platform")->add(hero);
    place = Place::platform;
    play(holdLift());
}

Story Game::holdLift() {
    auto* lift = clip("bg1_robo_tobrin_up_down");
    co_await played(lift, liftedUp + 1, liftHeld);
    // Set after the settling frames; the spots for the way down stay closed until then.
    robotHoldsLift = true;
    while (robotHoldsLift) {
        liftIdle->play();
        co_await played(lift, liftHeld, liftHeldEnd);
    }
}

Story Game::rideDown() {
    co_await approach(walkTo(scene::heroAbove));
    // Cleared before the clip goes on, or the loop in `holdLift` could throw it back to the held
    // frames.
    robotHoldsLift = false;
    liftIdle->stop();
    hero->turnRight();
    playSceneSound("bg1_robo_tobrin_down");
    auto* lift = clip("bg1_robo_tobrin_up_down");
    co_await does(lift, liftHeldEnd + 1, liftedDown, scene::heroBelow, 4);
    layerHero->add(hero);
    place = Place::road;
    // The robot reappears through `robotFollows`, so the last frames of the lift must be over
    // first, or it would be seen twice.
    co_await shown(lift, liftedDown + 1);
    robot->turnRight();
    robotFollows();
}

// On the platform a box stands before a rod. He throws it down, and the robot takes it.

Story Game::pushBox() {
    co_await walkTo(scene::heroAtBox);
    hero->turnLeft();
    playSceneSound("bg1_tobrin_pushes_box");
    co_await does(clip("bg1_tobrin_pushes_box"), 2, boxIsPushed, scene::heroPushedBox, 8);
    clip("bg1_tobrin_pushes_box")->stopAt(boxIsPushed + 1);
    boxPushed = true;
    // The floor began at x 375; this part extends it to 267.5, the place that the box has left.
    platformFloor->addPart(scene::behindBox);
    co_await walkTo(scene::heroFromBox);
}

Story Game::throwStick() {
    co_await walkTo(scene::heroAtStick);
    hero->turnLeft();
    playSceneSound("bg1_tobrin_take_metall_stick");
    co_await does(clip("bg1_metall_stick"), 2, stickThrown, scene::heroThrewStick, 15);
    // Shared with the cheat, so that both leave the clip and the state alike.
    dropStick();
    hero->turnRight();
    co_await walkTo(scene::heroAbove);
}

void Game::dropStick() {
    clip("bg1_metall_stick")->stopAt(stickLies);
    stick = Stick::below;
}

Story Game::fetchStick() {
    robot->stay();
    // He steps aside before the robot is sent to the stick.
    co_await walkTo(scene::heroAside);
    hero->turnLeft();
    co_await robot->goTo(scene::robotAtStick);
    robot->hide();
    playSceneSound("bg1_robo_take_metall_stick");
    co_await played(clip("bg1_metall_stick"), stickLies + 1, stickFetched);
    setRobotsStick(true);
    // It walked to x 938, but the clip ends with it at 861, so it's moved there before
    // `robotFollows` shows it again.
    robot->setPosition(scene::robotWithStick);
    robot->turnRight();
    robotFollows();
}

// Without the stick the state becomes `used`, not `below`: it's gone from the game unless
// `dropStick` is called afterwards.
void Game::setRobotsStick(bool with) {
    stick = with ? Stick::withRobot : Stick::used;
    if (with) clip("bg1_metall_stick")->stopAt(stickFetched + 1);
    robot->setWalkContentKey(with ? "walk_with_metall_stick" : "walk");
    robot->setStayContentKey(with ? "stay_with_metall_stick" : "stay");
}

// The pipe's door opens only with the rod.

Story Game::usePipe() {
    // No coroutine itself: it picks one of three stories and hands it on to the caller.
    if (doorOpen) return enterPipe();
    return stick == Stick::withRobot ? openDoor() : tryDoor();
}

Story Game::robotForcesDoor(const char* sound, int from, int to) {
    // Both walk at the same time, and the door waits for the later one.
    co_await all(walkTo(scene::heroBesideDoor), robot->goTo(scene::robotAtDoor));
    hero->turnRight();
    robot->turnRight();
    // The robot is still hidden when this ends; the caller has to bring it back with
    // `robotFollows`.
    robot->hide();
    playSceneSound(sound);
    co_await played(clip("bg1_door"), from, to);
}

Story Game::tryDoor() {
    co_await robotForcesDoor("bg1_robo_open_door_wick", 2, doorTried);
    // The attempt fails, so the door returns to its shut frame and can be tried again.
    clip("bg1_door")->stopAt(1);
    robotFollows();
}

Story Game::openDoor() {
    co_await robotForcesDoor("bg1_robo_open_door", doorForced, doorForcedEnd);
    setDoorOpen(true);
    // The stick is spent on the door, which also makes the robot free to be the lift again.
    setRobotsStick(false);
    robot->setPosition(scene::robotFromDoor);
    robotFollows();
}

void Game::setDoorOpen(bool open) {
    doorOpen = open;
    clip("bg1_door")->stopAt(open ? doorIsOpen : 1);
    pipe->setCursor(open ? "transfer_right" : "hand");
}

// Through the pipe into the hall and back.

Story Game::goDark(const char* music) {
    co_await stage::seconds(darkDelay);
    for (const char* group : {GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, music})
        fadeSounds(group, {.time = darkTime, .volume = 0});
    co_await tweened(screenBlackOver, darkTime, {.alpha = 1, .style = ease::out});
}

Story Game::lookAt(double x, const char* music) {
    // The camera jumps from one screen to the other while all is black, so `goDark` must have
    // finished before.
    camera->setX(x);
    audioListenerCamera->x = x;
    for (const char* group : {GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, music}) fadeSounds(group, {});
    co_await tweened(screenBlackOver, darkTime, {.alpha = 0, .style = ease::out});
}

Story Game::enterPipe() {
    co_await walkTo(scene::heroBeforePipe);
    robot->stay();
    // The robot stays behind on the road, so a walk that it has begun is broken off.
    robot->move.stop();
    hero->turnRight();
    playSceneSound("bg1_tobrin_go_in_pipe");
    co_await does(clip("bg1_door"), doorIsOpen + 1, wentIn, scene::heroInPipe, 2);
    clip("bg1_door")->stopAt(doorIsOpen);
    // At index 0 he's beneath the door and whatever else is in that layer.
    layer("pipe")->insert(hero, 0);
    co_await all(walkTo(scene::heroAtPipeEnd), goDark(levelMusic));

    place = Place::pipeEnd;
    robot->hide();
    auto* hall = clip("cutscene");
    hall->visible = true;
    // With the block broken the trip ends the level. Otherwise the beginning of the feast is shown
    // just once, and later visits start at its loop, frame 1229.
    if (blockBroken) {
        co_await all(lookAt(scene::hallView, hallMusic), escape());
    } else if (feastSeen) {
        hall->playFrom(feastGoesOn);
        co_await lookAt(scene::hallView, hallMusic);
    } else {
        co_await all(lookAt(scene::hallView, hallMusic), watchFeast());
    }
}

Story Game::leavePipe() {
    co_await all(walkTo(scene::heroBackInPipe), goDark(hallMusic));
    place = Place::road;
    robot->show();
    clip("cutscene")->visible = false;
    // Not awaited: the road brightens while he climbs out.
    play(lookAt(scene::roadView, levelMusic));
    playSceneSound("bg1_tobrin_out_pipe");
    co_await does(clip("bg1_door"), comesOut, clip("bg1_door")->totalFrames(), scene::heroOutOfPipe, 1);
    clip("bg1_door")->stopAt(doorIsOpen);
    layerHero->add(hero);
    co_await walkTo(scene::heroBackOnRoad);
    robotFollows();
}

/// He won't go down to them: as long as there's current the door is shut.
Story Game::shakeHead() {
    play(thought(clip("current_bubble"), ""));
    co_await perform("tobrin_says_no", "");
}

// In the hall they feast on the current of the block. It goes on, whether he looks or not.

Story Game::watchFeast() {
    const PlayedSound music = playCutsceneMusic("bg2_cutscene_start");
    co_await played(clip("cutscene"), 1, feastNoticed);
    // From here on the ring lock can be started, even if he leaves the hall during the rest of the
    // feast.
    feastSeen = true;
    ringLock->setReady();
    clip("bg1_electro_block_boom")->stopAt(blockIsIdle);
    // Played on its own, so that this story ends and the hero is free while the feast continues;
    // the music goes along, because `feast` silences it.
    play(feast(music));
}

void Game::skipFeast() {
    // Jumps to the frame that `watchFeast` is waiting for, so its remaining steps still run.
    // Outside the hall or after that frame nothing happens.
    if (place == Place::pipeEnd && !feastSeen) clip("cutscene")->playFrom(feastNoticed);
}

Story Game::feast(PlayedSound music) {
    auto* hall = clip("cutscene");
    // Frames 601 to 1229 are shown once, then 1229 to 1856 repeat until the block is broken.
    co_await played(hall, feastNoticed + 1, feastGoesOn);
    silence(music);
    // If the lock has been solved in the meantime, `blowUp` has already stopped this music, and
    // starting it now would bring it back.
    if (!ringLock->isSolved()) feastMusic->play({.loops = -1});
    while (!blockBroken) co_await played(hall, feastGoesOn, feastEnd);
}

Story Game::useLock() {
    hero->move.stop();
    co_await ringLock->used();
    if (ringLock->isSolved()) co_return co_await blowUp();
    // The hint is for a lock without power; a lock that works but was left unsolved gives none.
    if (!ringLock->isReady()) play(thought(clip("pipe_bubble"), ""));
}

Story Game::blowUp() {
    silence(blockHum, humTime);
    feastMusic->stop();
    // As long as the hum takes to fade, so the blast comes out of silence.
    co_await stage::seconds(humTime);
    playSceneSound("bg1_electro_block_boom");
    co_await played(clip("bg1_electro_block_boom"), blockIsIdle, blockSmokes);
    // Set once the blast has been shown. It ends the loop of `feast` and turns the next trip
    // through the pipe into the escape.
    blockBroken = true;
    playSceneSound("robot_explosion");
    play(smoke());
}

Story Game::smoke() {
    auto* sound = sceneSound("bg1_electro_block_boom_smoke_loop");
    swell(sound, smokeTime, sound->volume);
    auto* block = clip("bg1_electro_block_boom");
    while (true) co_await played(block, blockSmokes, block->totalFrames());
}

Story Game::escape() {
    playCutsceneMusic("bg2_cutscene_end");
    auto* hall = clip("cutscene");
    co_await played(hall, wrecked, wreckedEnd);
    levelEnding();
    hero->hide();
    co_await played(hall, wreckedEnd + 1, escaped);
    // The clip runs on, so the picture doesn't freeze when the level is over.
    hall->play();
    levelComplete();
}

// The secret.

Story Game::fight() {
    auto* robots = clip("bg1_fly_robots");
    const SoundWhile sound(playSceneSound("bg1_fly_robots"));
    co_await played(robots, 1, fightComesDown);
    // At frame 300 the robots move from the back of the platform to the layer of the walls, so the
    // rest is drawn behind the platform.
    layer("walls")->add(robots);
    co_await played(robots, fightComesDown + 1, noteLost);
    // The note can be taken from frame 850 on, while the fight still plays to 994.
    noteLies = true;
    co_await played(robots, noteLost + 1, fightEnd);
}

// Who follows whom.

void Game::robotFollows() {
    robot->show();
    robot->follow(hero, {.farthest = robotSetsOff, .nearest = robotIsNear, .above = robotAbove});
}

// The clip sets the length, not `time`. If the tween is slower it's stopped, and he's put exactly
// at `end` either way, so later walks start from the right place.
Story Game::does(stage::Clip* clip, int from, int to, stage::Point end, double time) {
    hero->hide();
    auto way = startTween(hero, time, {.x = end.x, .y = end.y, .style = ease::inOut});
    co_await played(clip, from, to);
    way.stop();
    hero->setPosition(end);
    hero->show();
}

// What goes on by itself.

Story Game::hover(stage::Clip* fireflies, double least, double most) {
    while (true) {
        co_await pause(least, most);
        // Awaited, so a new pause begins after the flight is over and two flights of one clip
        // can't overlap.
        co_await shown(fireflies);
    }
}

/// The small screen of the ring lock: it's locked, is ready, is solved.
Story Game::showLock() {
    // Each loop looks at the lock after a whole pass, so the picture changes at the end of a pass:
    // 1 to 30 while locked, 31 to 60 when ready, 61 to 73 once solved.
    auto* screen = clip("bg1_minigame_small");
    while (!ringLock->isReady()) co_await played(screen, 1, lockIsShut);
    while (!ringLock->isSolved()) co_await played(screen, lockIsShut + 1, lockIsReady);
    while (true) co_await played(screen, lockIsReady + 1, lockIsSolved);
}
