#include "game/level9_1/owltree.h"

#include "engine/util.h"
#include "game/ambient/flyinganimal.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/inventory.h"
#include "game/level9_1/treehouse.h"

using Data = FlyingAnimalData;
using Place = Game::Place;
using stage::Story;

// Frames of the clips.
static constexpr int owlSleeps = 69, owlSees = 85, owlCalm = 112;
static constexpr int spiderSeen = 5, spiderHangs = 41, spiderHung = 170, spiderLies = 322, spiderLay = 415;
static constexpr int batsSleepTo = 60, batsReach = 95;
static constexpr int keyHeld = 30;

static constexpr double jumpTime = 2 / 3.0;
static constexpr double owlQuiet = 0.2;
static constexpr int leastGlintPause = 8000, mostGlintPause = 20000;  // milliseconds
static constexpr double swayRight = 0.03, swayLeft = -0.08;           // skews
static constexpr int leastSway = 6, mostSway = 8;                     // seconds
static constexpr double heroInMoonlight = 0.35, thingsInMoonlight = 0.5;

OwlTree::OwlTree(Game& game)
    : Location("scene_right", {"scene_right_sounds"}), game(game), owlSnores(sceneSound("owl_sleep_loop")) {
    addThings(scene::owltree::things);
    layer("level_content_bg")->add(plants.plants);
    layer("level_content_bg")->add(plants.lights);
    plants.lights->visible = false;
    for (const auto& plant : scene::owltree::plants)
        plants.add("active", "plant5", plant.at + scene::owltree::plantShift, plant.degrees * Util::TO_RADIANS,
                   plant.mirrored ? -1 : 1);
    addThings(scene::owltree::frontThings);
    for (const auto& [leaves, toRight, power] : scene::owltree::foliage) {
        addThings({leaves});
        play(sway(thing(leaves.key), toRight, power));
    }
    addThings(scene::owltree::overThings);
    play(repeated(clip("owl_mother"), 1, owlSleeps));
    play(keyGlints());
    for (const Data& animal : {Data::level9_1Dragonfly1, Data::level9_1Dragonfly2, Data::level9_1Bird})
        animals.push_back(make<FlyingAnimalBg>(layer("level_content_og"), animal));
    animals.push_back(make<FlyingAnimalBg>(layer("level_over"), Data::level9_1DragonflyOver));
    addActions();
    level().addForUpdate([this] { watchHero(); });
}

/// Where two overlap, the later one takes the tap.
void OwlTree::addActions() {
    const auto at = [this](Place where) { return [this, where] { return game.isAt(where); }; };
    addFloor({scene::owltree::pathFloor}, scene::owltree::path, at(Place::path))->name = "path";
    addFloor({scene::owltree::branchFloor}, scene::owltree::branch, at(Place::branch))->name = "branch";
    addAction(
        scene::owltree::toClearing, [this] { return game.goToClearing(); }, at(Place::path));
    addAction(scene::owltree::climbUp, &OwlTree::climbUp, at(Place::branch));
    addAction(scene::owltree::climbDown, &OwlTree::climbDown, at(Place::path));
    addAction(scene::owltree::hook, &OwlTree::takeHook, [this] { return game.isAt(Place::branch) && !hookTaken; });
    addAction(scene::owltree::key, &OwlTree::takeKey,
              [this] { return game.isAt(Place::path) && !keyTaken && spider == Spider::fallen; });
    game.addPatch(*this, scene::owltree::violet, Place::path);
    game.addPatch(*this, scene::owltree::red, Place::branch);
    game.addPatch(*this, scene::owltree::orange, Place::branch);
}

Story OwlTree::arrive() {
    game.place = Place::path;
    hero->setPosition(scene::owltree::comesFrom);
    if (!game.night) owlSnores->play({.loops = -1});
    co_await walkTo(scene::owltree::comesTo);
}

Story OwlTree::leave() {
    co_await game.walkOn(scene::owltree::path, scene::owltree::comesFrom);
    owlSnores->stop();
}

/// Who lives here doesn't like him everywhere.
void OwlTree::watchHero() {
    if (!here() || !level().heroFree()) return;
    if (game.isAt(Place::path) && hero->x > scene::owltree::owlSees) {
        if (!game.night)
            level().act(owlScares());
        else if (spider != Spider::fallen)
            level().act(spiderScares());
    }
    if (game.isAt(Place::branch) && game.night && batsSleep && hero->x > scene::owltree::batsWake) {
        batsSleep = false;
        play(batsFly());
    }
}

// Between the path and the branch.

Story OwlTree::climbDown() {
    co_await game.walkOn(scene::owltree::path, scene::owltree::abovePath);
    co_await game.travel(*this, "tobrin_jump_tree_down", scene::owltree::onBranch, jumpTime);
    hero->turnRight();
    game.place = Place::branch;
}

Story OwlTree::climbUp() {
    co_await game.walkOn(scene::owltree::branch, scene::owltree::belowPath);
    co_await game.travel(*this, "tobrin_climb_tree_up", scene::owltree::abovePath, jumpTime);
    hero->turnRight();
    game.place = Place::path;
}

Story OwlTree::takeHook() {
    co_await game.walkOn(scene::owltree::branch, scene::owltree::atHook);
    co_await perform("tobrin_take_hook", "tobrin_take_hook", {.from = 2});
    hero->turnRight();
    giveHook();
}

void OwlTree::giveHook() {
    hookTaken = true;
    ClassicItem::create("branch_hook");
}

Story OwlTree::takeKey() {
    co_await game.walkOn(scene::owltree::path, scene::owltree::atKey);
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_take_key");
    auto* taking = clip("tobrin_take_key");
    co_await played(taking, 2, keyHeld);
    giveKey();
    co_await played(taking, keyHeld + 1);
    taking->visible = false;
    hero->show();
}

void OwlTree::giveKey() {
    keyTaken = true;
    ClassicItem::create("door_key");
    game.house->openBackDoor();
}

// Who scares him.

Story OwlTree::owlScares() {
    co_await walkTo(scene::owltree::scared);
    hero->turnRight();
    level().owner.tween(owlQuiet).to(owlSnores->volume, 0).style(ease::out);
    playSceneSound("owl_disincline");
    auto* owl = clip("owl_mother");
    co_await played(owl, owlSleeps + 1, owlSees);
    level().owner.play([this, owl]() -> Story {
        co_await played(owl, owlSees + 1, owlCalm);
        level().owner.tween(owlQuiet).to(owlSnores->volume, 1).style(ease::out);
        co_await played(owl, owlCalm + 1);
        co_await repeated(owl, 1, owlSleeps);
    });
    co_await game.travel(*this, "tobrin_scary_owl", scene::owltree::shrunkBack, jumpTime);
    hero->turnRight();
}

Story OwlTree::spiderScares() {
    co_await walkTo(scene::owltree::scared);
    hero->turnRight();
    if (spider == Spider::hidden) {
        playSceneSound("spider_fear_tobrin");
        play(spiderComes());
        co_await frame(clip("spider"), spiderSeen);
        spider = Spider::hangs;
    }
    co_await game.travel(*this, "tobrin_scary_spider", scene::owltree::shrunkBack, jumpTime);
    hero->turnRight();
}

Story OwlTree::spiderComes() {
    auto* clipOfIt = clip("spider");
    const int turn = clipOfIt->turns() + 1;
    co_await played(clipOfIt, 1, spiderHung);
    if (clipOfIt->turns() == turn) co_await repeated(clipOfIt, spiderHangs, spiderHung);
}

Story OwlTree::batsFly() {
    playSceneSound("bats_fly_out");
    auto* bats = clip("bats");
    if (spider == Spider::hidden) play(spiderComes());
    co_await played(bats, batsSleepTo + 1, batsReach);
    spider = Spider::fallen;
    playSceneSound("spider_fall_down");
    level().owner.play([this]() -> Story {
        co_await played(clip("spider"), spiderHung + 1);
        co_await repeated(clip("spider"), spiderLies, spiderLay);
    });
    co_await played(bats, batsReach + 1);
    bats->visible = false;
}

// What goes on by itself.

Story OwlTree::keyGlints() {
    while (!game.night) {
        co_await shown(clip("key_blink"));
        co_await stage::seconds(Util::randomRangeInt(leastGlintPause, mostGlintPause) / 1000.0);
    }
}

Story OwlTree::sway(stage::DisplayObject* leaves, bool toRight, double power) {
    for (;; toRight = !toRight)
        co_await tweened(leaves, Util::randomRangeInt(leastSway, mostSway),
                         {.skewX = (toRight ? swayRight : swayLeft) * power, .style = ease::inOutBack});
}

void OwlTree::turnToNight() {
    game.repaint(*this, scene::owltree::things, scene::owlTreeLight);
    for (const auto& leaves : scene::owltree::foliage) game.repaint(*this, {leaves.thing}, scene::owlTreeLight);
    for (const char* day : {"light_beams", "sun_dust", "flowers_back", "key_blink", "owl_mother"}) {
        clip(day)->stop();
        clip(day)->visible = false;
    }
    for (const char* light : {"night_flowers_back", "branch_dots", "branch_fireflies"}) start(light);
    plants.lights->visible = true;
    clip("spider")->visible = true;
    clip("bats")->visible = true;
    play(repeated(clip("bats"), 1, batsSleepTo));
    game.putInMoonlight(*this, {"flowers", "owl_small"}, thingsInMoonlight);
    game.putInMoonlight(
        *this,
        {"tobrin_take_hook", "tobrin_take_key", "tobrin_jump_tree_down", "tobrin_climb_tree_up", "tobrin_scary_spider",
         "tobrin_take_flower_violet", "tobrin_take_flower_red", "tobrin_take_flower_orange"},
        heroInMoonlight);
    for (auto* animal : animals) animal->stop();
    for (const Data& firefly : {Data::level9_1Firefly1, Data::level9_1Firefly2})
        make<FlyingAnimalBg>(layer("level_content_og"), firefly);
}
