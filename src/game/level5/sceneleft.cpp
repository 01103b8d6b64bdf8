/*
 * Runs the first scene of the level, from the walk onto the quay to the ride across the water and
 * into the pipe. The magnet's state steers it: the button works while the magnet isn't called, and
 * the platform works once it's waiting. Crossing then goes through to the pump house without
 * another tap.
 */
#include "game/level5/sceneleft.h"

#include "game/ambient/levelfog.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/level5/game.h"
#include "game/level5/objects/fishs.h"
#include "game/level5/objects/magnet.h"
#include "game/level5/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int pressed = 49, buttonGreen = 50;
// The hero is still visible up to this frame of the pipe clip, and the clip goes on without him
// afterwards.
static constexpr int robotInPipe = 152;

static constexpr double arrivalDelay = 0.5;

SceneLeft::SceneLeft(Game& game) : Location("scene_left", {"left_scene_sounds", "level5_background_1"}), game(game) {
    auto* background = layer("level_content_bg");
    addThings(scene::farYard);
    make<LevelFog>(background, LevelFogData::level5Far);
    make<Fishs>(background);
    // Things are added from back to front, with the fog and the fish behind the near yard and the
    // magnet between that and the front.
    addThings(scene::nearYard);
    magnet = make<Magnet>(background);
    addThings(scene::frontOfYard);
    make<LevelFog>(layer("level_content_og"), LevelFogData::level5Near);
    motor = sceneSound("bg1_moto_display_error_loop");

    addFloor(scene::quayFloor, scene::quay)->name = "quay";
    addAction(scene::button, &SceneLeft::pressButton, [this] { return !magnet->isCalled(); });
    addAction(scene::platform, &SceneLeft::crossTheWater, [this] { return magnet->isWaiting(); });
}

Story SceneLeft::arrive() {
    hero->setPosition(scene::heroOutside);
    game.robot->setPosition(scene::robotOutside);
    motor->play({.loops = -1});
    // Both are still hidden during this pause, so the motor is heard before anybody is seen.
    co_await stage::seconds(arrivalDelay);
    hero->show();
    game.robot->show();
    co_await game.walkTogether(scene::heroOnQuay, scene::robotOnQuay);
    // Called after both have reached the quay, so the walk in isn't yet part of the level's play.
    game.levelStarting();
}

Story SceneLeft::pressButton() {
    co_await walkTo(scene::heroAtButton);
    magnet->call();
    hero->hide();
    playSceneSound("bg1_tobrin_press_red_button");
    co_await played(clip("button"), 2, pressed);
    hero->show();
    // Not awaited, so the hero is free to move while the button stays green.
    play(buttonLight());
}

/// It's green for as long as the magnet is expected.
Story SceneLeft::buttonLight() {
    clip("button")->stopAt(buttonGreen);
    co_await stage::until([this] { return !magnet->isCalled(); });
    clip("button")->stopAt(1);
}

Story SceneLeft::crossTheWater() {
    magnet->hold();
    co_await game.walkTogether(scene::heroBoards, scene::robotBoards);
    hero->hide();
    game.robot->hide();
    // The ride decides when this ends, as rideAlong runs without end and is dropped when the
    // magnet arrives.
    co_await first(magnet->ride(), rideAlong());
    co_await goIntoPipe();
    motor->stop();
    co_await game.goToPumpHouse();
}

/// The hidden hero goes with the magnet, and the view with him.
Story SceneLeft::rideAlong() {
    while (true) {
        // At progress 0 he's where he boarded, at 0.5 halfway, and at 1 where he lands.
        hero->setPosition(scene::heroBoards + (scene::heroLands - scene::heroBoards) * magnet->progress());
        // Without this wait the loop would never give control back.
        co_await stage::ticks(1);
    }
}

Story SceneLeft::goIntoPipe() {
    // The last step of the ride may fall just short of the landing place, so both are put there
    // exactly.
    hero->setPosition(scene::heroLands);
    game.robot->setPosition(scene::robotLands);
    hero->show();
    game.robot->show();
    co_await game.walkTogether(scene::heroAtPipe, scene::robotAtPipe);
    game.robot->hide();
    co_await played(clip("pipe"), 2, robotInPipe);
    hero->hide();
    co_await played(clip("pipe"), robotInPipe + 1);
}
