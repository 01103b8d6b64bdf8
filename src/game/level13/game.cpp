/*
 * Builds the river in the morning and decides when its scenes may start. init() adds the land, the
 * figures and the actions, then starts the background stories and arrive(). The flag bridgeSet
 * links the parts: update() starts the bridge while it is false, and the exit opens when it is
 * true.
 */
#include "game/level13/game.h"

#include "engine/util.h"
#include "game/ambient/sway.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/levelsecret.h"
#include "game/level13/scene.h"
#include "game/places/river/riverground.h"

#include <cmath>

static constexpr SwayData swayData{.leastTime = 5, .mostTime = 7, .weakest = 0.8, .strongest = 1.2};

Game::Game() : RiverLevel("level13", {.atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    addThings(river::shores);
    // Between shores and banks, so that the banks are added over the bushes.
    addBushes();
    addThings(river::banks);
    addThings(scene::things);
    auto* meadow = layer("level_content_bg")->add(make<stage::Container>());
    addWanderers(scene::heroOutside);
    // The same tail is kept in flowers, so that update() can switch it.
    flowers = driada->tail = ComponentDriadaTail::create("tail", driada, meadow, DriadaTailType::level12);

    notebook = make<HelpNotebook>("help_notebook_13", scene::notebookPage);
    hideThing(scene::spirit, scene::spiritSize, scene::spiritSize);
    sceneSound("river_loop")->play({.loops = -1});

    // A copy, because the right floor is appended to it and the shared one must stay as it is.
    auto floor = river::leftFloor;
    floor.insert(floor.end(), river::rightFloor.begin(), river::rightFloor.end());
    addFloor(floor, river::way)->name = "floor";
    addAction(scene::herbalist, &Game::listen,
              [this] { return !heardHerbalist && std::abs(hero->x - scene::herbalistX) < scene::herbalistNear; });
    addAction(
        scene::exit, [this] { return leave(scene::heroLeaves, scene::driadaLeaves); },
        [this] { return bridgeSet && heroDistance(scene::wayOut) < scene::wayOutNear; });

    addForUpdate([this] { update(); });
    for (const char* butterfly : {"butterflie_fly1", "butterflie_fly2", "butterflie_fly3"}) play(fly(clip(butterfly)));
    play(sleepLightly());
    play(peek());
    act(arrive());
}

void Game::addBushes() {
    for (const auto& [key, at] : scene::bushes) {
        auto* bush = layer("level_bg_2")->add(getImage(key, "texture_atlas"));
        bush->centrePivot();
        bush->setPosition(at);
        play(sway(bush, Util::randomRangeInt(0, 1), swayData));
    }
}

void Game::createSecret(const std::string& secretName) {
    if (secretName != "travnica_bag") return;
    const auto& [x, y, width, height] = scene::bag;
    auto* secret = layer("level_areas")->add(make<LevelSecret>(secretName, width, height));
    secret->setPosition(x, y);
    secret->showClip("gaf_bonus");
}

void Game::update() {
    // The limits themselves still have flowers: at x 750 or 1165 they grow, at 751 they don't.
    flowers->enable = driada->x <= scene::bareFrom || driada->x >= scene::bareTo;
    // wakeBridge() sets bridgeSet only when the stones have come together, so until then
    // heroFree() alone has to keep a second start away.
    if (!bridgeSet && heroFree() && std::abs(hero->x - scene::bridgeX) < scene::bridgeNear) act(wakeBridge());
}
