#include "game/level9_1/treefront.h"

#include "engine/util.h"
#include "game/ambient/flyinganimal.h"
#include "game/core/gui/parts.h"
#include "stage/painter.h"

using Data = FlyingAnimalData;
using stage::Story;

static constexpr int doorOpen = 15;
static constexpr double fadeTime = 1;
static constexpr int leastGlow = 4500, mostGlow = 12000;  // milliseconds
static constexpr double dimTime = 2, dimmed = 0.2;
static constexpr double stirTime = 0.4, stirPause = 2;
static constexpr double doorInMoonlight = 0.5;

TreeFront::TreeFront(Game& game) : Location("tree"), game(game) {
    addThings(scene::tree::things);
    auto* layerTree = layer("level_content_og");
    for (const stage::Point at : scene::tree::windows) {
        auto* light = put(layerTree, getImage("window_light", "texture_atlas"), at);
        light->blend = &stage::Blend::screen();
        light->visible = false;
        windows.push_back(light);
    }
    for (const Data& animal : {Data::level9_1Dragonfly1, Data::level9_1Dragonfly2, Data::level9_1Bird})
        animals.push_back(make<FlyingAnimalBg>(layerTree, animal));
    animals.push_back(make<FlyingAnimalBg>(layer("level_over"), Data::level9_1DragonflyOver));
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
    co_await tweened(light, stirTime, {.alpha = 0});
}

Story TreeFront::windowGlows(stage::Image* light) {
    for (;;) {
        co_await stage::seconds(Util::randomRangeInt(leastGlow, mostGlow) / 1000.0);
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
    for (const char* day : {"butterflies", "bee"}) {
        clip(day)->stop();
        clip(day)->visible = false;
    }
    clip("lamp")->stopAt(2);
    for (const char* light : {"tree_dots", "lamp_particles"}) start(light);
    game.putInMoonlight(*this, {"house_door", "smoke", "plants"}, doorInMoonlight);
    for (auto* animal : animals) animal->stop();
    for (const Data& firefly : {Data::level9_1Firefly1, Data::level9_1Firefly2})
        make<FlyingAnimalBg>(layer("level_content_og"), firefly);
}
