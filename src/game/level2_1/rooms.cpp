/*
 * Runs a floor with a corridor and a dark room: it adds the things, glows, door and a looping
 * sound, and ties tap areas to stories. Those stories walk the hero to a fixed point, turn him and
 * play a clip. Alongside them lightRoom runs without end, fades a black cover according to the
 * door's frame and keeps roomIsLit, which the hidden secret asks for.
 */
#include "game/level2_1/rooms.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/level.h"

using stage::Story;

// Frames of the clips.
static constexpr int doorLetsLightIn = 18, doorIsOpen = 30, doorKeepsLightOut = 42;
static constexpr int lampSwitched = 48;

static constexpr double lightTime = 0.3, darkness = 0.94;
static constexpr double besideBed = 11;  // from where he jumps up to where he lands

Rooms::Rooms() : Floor(scene::rooms) {
    addThings(scene::roomThings);
    for (const scene::Glow& light : scene::roomGlows) play(glow(light));
    serve(scene::roomDoor);
    play(lightRoom());
    sceneSound("tv_nose_loop")->play({.loops = -1});

    addAction(scene::lamp, &Rooms::useLamp);
    addAction(scene::bed, &Rooms::jumpOnBed);
    addAction(scene::roomWall, &Rooms::knockInRoom);
    addAction(scene::corridorWall, &Rooms::knockInCorridor);
    addAction(scene::energyBall, &Rooms::playWithBall);
}

/// The room gets its light from the corridor until he's in it.
Story Rooms::lightRoom() {
    const stage::Rect room = scene::darkRoom;
    auto* dark = layer("front")->add(make<stage::Quad>(room.width, room.height, 0));
    dark->setPosition(room.x, room.y);
    // The cover lies in the front layer and would otherwise catch taps meant for the things behind
    // it.
    dark->touchable = false;
    dark->alpha = darkness;
    auto* door = clip("level_3_door");
    while (true) {
        // The upper limit matters because the door closes on frames 30 to 60. At frame 45 it is on
        // its way shut, and a bare >= 18 would light the room again.
        co_await stage::until(
            [door] { return door->currentFrame() >= doorLetsLightIn && door->currentFrame() <= doorIsOpen; });
        // Changed before the fade, so the secret is enabled while the cover is still vanishing.
        roomIsLit = true;
        co_await tweened(dark, lightTime, {.alpha = 0});
        // A shut door alone isn't enough: with the hero at x = 1300 it may rest at frame 60, yet
        // the room stays lit until he is back in the corridor.
        co_await stage::until(
            [this, door] { return door->currentFrame() >= doorKeepsLightOut && hero->x < scene::roomBegins; });
        roomIsLit = false;
        co_await tweened(dark, lightTime, {.alpha = darkness});
    }
}

Story Rooms::useLamp() {
    co_await walkTo(scene::heroAtLamp);
    hero->turnRight();
    playSceneSound("floar3_tobrin_lampa");
    auto* pulling = cutTo("tobrin_lamp");
    co_await played(pulling, 1, lampSwitched);
    auto* lamp = clip("level_3_lamp");
    // Frame 1 and frame 2 are the lamp's two states, and this flips between them in the middle of
    // the hero's clip.
    lamp->stopAt(lamp->currentFrame() == 1 ? 2 : 1);
    co_await played(pulling, lampSwitched + 1);
    cutBack(pulling);
}

Story Rooms::jumpOnBed() {
    co_await walkTo(scene::heroAtBed);
    hero->turnLeft();
    co_await perform("tobrin_jump_bed", "tobrin_jump_bed");
    // Moves him to where the clip ends: from 1633 at the bed to 1644. Without it he would jump
    // back.
    hero->x += besideBed;
}

Story Rooms::knockInRoom() {
    co_await walkTo(scene::heroAtRoomWall);
    hero->turnLeft();
    co_await perform("tobrin_knock_1", "tobrin_knock1");
}

Story Rooms::knockInCorridor() {
    co_await walkTo(scene::heroAtCorridorWall);
    hero->turnLeft();
    co_await perform("tobrin_knock_2", "tobrin_knock2");
}

Story Rooms::playWithBall() {
    co_await walkTo(scene::heroAtBall);
    hero->turnLeft();
    thing("energy_ball")->visible = false;
    co_await perform("tobrin_energy_ball", "tobrin_energy_ball");
    thing("energy_ball")->visible = true;
}

void Rooms::hideRoboHand() {
    auto* secret = layer("walls")->add(make<LevelSecret>("robo_hand", 80, 80));
    secret->setPosition(scene::roboHand);
    secret->showClip("gaf_bonus2_1");
    secret->setCheckEnableFunction([this] { return roomIsLit; });
}
