/*
 * Builds the yard and runs the crossing as a set of stories: the button calls the magnet, and once
 * it waits, a tap on the platform or the hero standing there starts the ride. The magnet's own
 * state decides what can be tapped and ends the waiting stories, so no flags are kept here. The
 * crossing then leads through the pipe and hands over to the game for the pump house.
 */
#include "game/level5/yard.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/level5/game.h"
#include "game/level5/objects/fishs.h"
#include "game/level5/objects/magnet.h"
#include "game/level5/yard_scene.h"

#include <cmath>

using stage::Story;

// Frames of the clips.
static constexpr int pressed = 49;
// The hero's own figure stays up to this frame; goIntoPipe() hides him before the clip goes on
// from 153.
static constexpr int robotInPipe = 152;

static constexpr double arrivalDelay = 0.5;

Yard::Yard(Game& game) : Location("yard", {"left_scene_sounds", "level5_background_1"}), game(game) {
    auto* background = layer("level_content_bg");
    addThings(yard::farYard);
    make<LevelFog>(background, yard::farFog);
    make<Fishs>(background);
    addThings(yard::nearYard);
    magnet = make<Magnet>(background);
    addThings(yard::frontOfYard);
    make<LevelFog>(layer("level_content_og"), yard::nearFog);
    motor = sceneSound("bg1_moto_display_error_loop");

    addFloor(yard::quayFloor, yard::quay)->name = "quay";
    addAction(yard::button, &Yard::pressButton, [this] { return !magnet->isCalled(); });
    addAction(yard::platform, &Yard::crossTheWater, [this] { return magnet->isWaiting(); });
}

Story Yard::arrive() {
    hero->setPosition(yard::heroOutside);
    game.robot->setPosition(yard::robotOutside);
    motor->play({.loops = -1});
    co_await stage::seconds(arrivalDelay);
    hero->show();
    game.robot->show();
    co_await game.walkTogether(yard::heroOnQuay, yard::robotOnQuay);
    game.levelStarting();
}

Story Yard::pressButton() {
    co_await walkTo(yard::heroAtButton);
    magnet->call();
    co_await perform("button", "bg1_tobrin_press_red_button", {.from = 2, .to = pressed, .rest = pressed + 1});
    // Both run on beside this story, which ends here, so the hero can walk to the platform
    // meanwhile.
    play(buttonLight());
    play(boardWhenThere());
}

/// It's green for as long as the magnet is expected, and the platform shows where.
Story Yard::buttonLight() {
    auto* platform = start("platform_call");
    co_await stage::until([this] { return !magnet->isCalled(); });
    platform->visible = false;
    clip("button")->stopAt(1);
}

/// Who stands on the platform needs no other tap.
Story Yard::boardWhenThere() {
    // He has to stand still, so passing by doesn't count. From the button, at x 692, he is 463
    // away from the platform's middle at 229 and must walk there first.
    const auto stands = [this] {
        return level().heroFree() && !hero->moving() &&
               std::abs(hero->x - yard::platform.at.x) < yard::platform.width / 2;
    };
    // The wait also ends when the call is over without a boarding, hence the second look at
    // isWaiting() below.
    co_await stage::until([=, this] { return !magnet->isCalled() || (magnet->isWaiting() && stands()); });
    if (magnet->isWaiting()) level().act(crossTheWater());
}

Story Yard::crossTheWater() {
    magnet->hold();
    co_await game.walkTogether(yard::heroBoards, yard::robotBoards);
    hero->hide();
    game.robot->hide();
    // rideAlong() never ends by itself, so it's the end of the ride that lets the story go on.
    co_await first(magnet->ride(), rideAlong());
    co_await goIntoPipe();
    motor->stop();
    co_await game.goToPumpHouse();
}

/// The hidden hero goes with the magnet, and the view with him.
Story Yard::rideAlong() {
    while (true) {
        // A straight line between the two points: a progress of 0.5 puts him at (1006.5, 727.5).
        hero->setPosition(yard::heroBoards + (yard::heroLands - yard::heroBoards) * magnet->progress());
        co_await stage::ticks(1);
    }
}

Story Yard::goIntoPipe() {
    hero->setPosition(yard::heroLands);
    game.robot->setPosition(yard::robotLands);
    hero->show();
    game.robot->show();
    co_await game.walkTogether(yard::heroAtPipe, yard::robotAtPipe);
    game.robot->hide();
    co_await played(clip("pipe"), 2, robotInPipe);
    hero->hide();
    co_await played(clip("pipe"), robotInPipe + 1);
}
