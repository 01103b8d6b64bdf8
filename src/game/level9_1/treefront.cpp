/*
 * Shows the tree that covers the house's room, with its door, windows and lamp. TreeHouse waits on
 * the door and the fade as the hero passes; turnToNight starts the lasting glow of the windows.
 * The window lights are made hidden in the constructor and shared by manStirs and windowGlows
 * through their alpha.
 */
#include "game/level9_1/treefront.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "stage/painter.h"

using stage::Story;

static constexpr int doorOpen = 15;
static constexpr double fadeTime = 1;
static constexpr double leastGlow = 4.5, mostGlow = 12;
static constexpr double dimTime = 2, dimmed = 0.2;
static constexpr double stirTime = 0.4, stirPause = 2;

TreeFront::TreeFront(Game& game) : Location("tree"), game(game) {
    addThings(scene::tree::things);
    for (const stage::Point at : scene::tree::windows) {
        auto* light = put(layer("level_content_og"), getImage("window_light", "texture_atlas"), at);
        light->blend = &stage::Blend::screen();
        light->visible = false;
        windows.push_back(light);
    }
    game.addDayAnimals(*this);
}

stage::Wait TreeFront::doorOpens() {
    playSceneSound("house_door_open");
    return played(clip("house_door"), 1, doorOpen);
}

stage::Wait TreeFront::doorCloses() {
    playSceneSound("house_door_close");
    return played(clip("house_door"), doorOpen + 1);
}

stage::Wait TreeFront::fade(double alpha) {
    // Both layers take equally long, so waiting for the second one covers this one too.
    startTween(layer("level_over"), fadeTime, {.alpha = alpha, .style = ease::out});
    return tweened(layer("level_content_og"), fadeTime, {.alpha = alpha, .style = ease::out});
}

Story TreeFront::manStirs() {
    auto* light = windows.back();
    light->alpha = 0;
    light->visible = true;
    playSceneSound("forestman_coughs");
    co_await tweened(light, stirTime, {.alpha = 1});
    co_await stage::seconds(stirPause);
    // The light stays visible with alpha 0; turnToNight sets the alpha back to 1.
    co_await tweened(light, stirTime, {.alpha = 0});
}

Story TreeFront::windowGlows(stage::Image* light) {
    // Never ends by itself. Each window has its own loop and random pauses, so they don't dim in
    // step.
    for (;;) {
        co_await pause(leastGlow, mostGlow);
        co_await tweened(light, dimTime, {.alpha = dimmed});
        co_await tweened(light, dimTime, {.alpha = 1});
    }
}

void TreeFront::turnToNight() {
    game.repaint(*this, scene::tree::things, scene::clearingLight);
    for (auto* light : windows) {
        light->visible = true;
        light->alpha = 1;
        play(windowGlows(light));
    }
    clip("lamp")->stopAt(2);
    Game::changeForNight(*this, scene::tree::night);
    Game::addFireflies(*this);
}
