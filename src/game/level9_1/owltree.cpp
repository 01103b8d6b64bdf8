/*
 * Runs the scene of the owl tree, where the hero goes between a path and a branch below it, takes
 * the hook and the key and picks herbs. The game's place decides which taps count, and each climb
 * sets it on landing. A check at every update drives him back from the key's side of the path: the
 * owl by day, the spider by night. Walking far enough along the branch at night wakes the bats,
 * which bring the spider down, and from then on the key can be taken.
 */
#include "game/level9_1/owltree.h"

#include "engine/util.h"
#include "game/ambient/sway.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level9_1/treehouse.h"

using Place = Game::Place;
using stage::Story;

// Frames of the clips.
static constexpr int owlSleeps = 69, owlSees = 85, owlCalm = 112;
// The spider comes down until 41, hangs in a loop from 41 to 170, falls from 171 and then lies in
// a loop from 322 to 415.
static constexpr int spiderSeen = 5, spiderHangs = 41, spiderHung = 170, spiderLies = 322, spiderLay = 415;
static constexpr int batsSleepTo = 60, batsReach = 95;
static constexpr int keyHeld = 30;

static constexpr double jumpTime = 2 / 3.0;
static constexpr double owlQuiet = 0.2;
static constexpr double leastGlintPause = 8, mostGlintPause = 20;
static constexpr double leastSway = 6, mostSway = 8;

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
        play(sway(thing(leaves.key), toRight, {leastSway, mostSway, power, power}));
    }
    addThings(scene::owltree::overThings);
    keepBesideHero("bubble_spider", {-scene::owltree::shrunkBack.x, -scene::owltree::shrunkBack.y});
    // Sleeping is a loop of frames 1 to 69; a scare goes on from 70.
    play(repeated(clip("owl_mother"), 1, owlSleeps));
    play(keyGlints());
    game.addDayAnimals(*this);
    addActions();
    level().addForUpdate([this] { watchHero(); });
}

/// Where two overlap, the later one takes the tap.
void OwlTree::addActions() {
    // Makes a condition that looks up the place whenever it's asked, not once when the action is
    // added.
    const auto at = [this](Place where) { return [this, where] { return game.isAt(where); }; };
    addFloor({scene::owltree::pathFloor}, scene::owltree::path, at(Place::path))->name = "path";
    addFloor({scene::owltree::branchFloor}, scene::owltree::branch, at(Place::branch))->name = "branch";
    addAction(
        scene::owltree::toClearing, [this] { return game.goToClearing(); }, at(Place::path));
    addWay("branches", scene::owltree::clearingFromBranch, &OwlTree::climbUp, at(Place::branch));
    addWay("branches", scene::owltree::climbUp, &OwlTree::climbUp, at(Place::branch))
        ->addPart(scene::owltree::keySeenFromBelow);
    // Seen from the path, the hook, two of the herbs and the bats belong to the way down, so a tap
    // there first brings him to the branch. Once he's there, the hook and the herbs have actions
    // of their own.
    auto* down = addWay("branches", scene::owltree::climbDown, &OwlTree::climbDown, at(Place::path));
    for (const auto& onBranch : {scene::owltree::hook, scene::owltree::red.spot, scene::owltree::orange.spot})
        down->addPart(scene::around(onBranch));
    down->addPart(scene::owltree::bats);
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
    // The owl snores only by day.
    if (!game.night) owlSnores->play({.loops = -1});
    co_await walkTo(scene::owltree::comesTo);
}

Story OwlTree::leave() {
    co_await walkExactlyTo(scene::owltree::comesFrom, scene::owltree::path);
    owlSnores->stop();
}

/// Who lives here doesn't like him everywhere.
void OwlTree::watchHero() {
    // This runs at each update, so a scare may start only when the hero is free and the scene is
    // the current one.
    if (!here() || !level().heroFree()) return;
    if (game.isAt(Place::path) && hero->x > scene::owltree::owlSees) {
        if (!game.night)
            level().act(owlScares());
        else if (spider != Spider::fallen)
            level().act(spiderScares());
    }
    // The flag is cleared before the bats start, so they fly out once. They are played beside the
    // hero's doings, not as an act of his.
    if (game.isAt(Place::branch) && game.night && batsSleep && hero->x > scene::owltree::batsWake) {
        batsSleep = false;
        play(batsFly());
    }
}

// Between the path and the branch.

Story OwlTree::climbDown() {
    co_await approach(walkExactlyTo(scene::owltree::abovePath, scene::owltree::path));
    co_await game.travel(*this, "tobrin_jump_tree_down", scene::owltree::onBranch, jumpTime);
    hero->turnRight();
    // Set after the landing, so the branch's actions can't start while he's still in the air.
    game.place = Place::branch;
}

Story OwlTree::climbUp() {
    co_await approach(walkExactlyTo(scene::owltree::belowPath, scene::owltree::branch));
    co_await game.travel(*this, "tobrin_climb_tree_up", scene::owltree::abovePath, jumpTime);
    hero->turnRight();
    game.place = Place::path;
}

Story OwlTree::takeHook() {
    co_await walkExactlyTo(scene::owltree::atHook, scene::owltree::branch);
    co_await perform("tobrin_take_hook", "tobrin_take_hook", {.from = 2});
    hero->turnRight();
    giveHook();
}

// Apart from takeHook so that the cheat key can give the hook without the walk and the clip.
void OwlTree::giveHook() {
    hookTaken = true;
    give("branch_hook");
}

Story OwlTree::takeKey() {
    co_await walkExactlyTo(scene::owltree::atKey, scene::owltree::path);
    hero->turnRight();
    // The clip shows him too, so he's hidden meanwhile. It's played in two parts, and not with
    // perform, because the key has to be given in between, at frame 30.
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
    give("door_key");
    // The key takes effect in the house at once; no separate step unlocks the door.
    game.house->openBackDoor();
}

// Who scares him.

Story OwlTree::owlScares() {
    co_await walkTo(scene::owltree::scared);
    hero->turnRight();
    // Only turned down, not stopped, so that owlCalmsDown can bring the snoring back.
    level().owner.tween(owlQuiet).to(owlSnores->volume, 0).style(ease::out);
    playSceneSound("owl_disincline");
    co_await played(clip("owl_mother"), owlSleeps + 1, owlSees);
    // Runs beside the hero's retreat: the owl plays 86 to 112, then the rest from 113, and goes
    // back to its sleeping loop.
    play(owlCalmsDown());
    // The point he shrinks back to must lie before owlSees, or watchHero would scare him again at
    // once.
    co_await game.travel(*this, "tobrin_scary_owl", scene::owltree::shrunkBack, jumpTime);
    hero->turnRight();
}

Story OwlTree::owlCalmsDown() {
    auto* owl = clip("owl_mother");
    co_await played(owl, owlSees + 1, owlCalm);
    level().owner.tween(owlQuiet).to(owlSnores->volume, 1).style(ease::out);
    co_await repeatedAfter(owl, {owlCalm + 1}, {1, owlSleeps});
}

Story OwlTree::spiderScares() {
    co_await walkTo(scene::owltree::scared);
    hero->turnRight();
    // The spider comes down at the first meeting only; later he's frightened by the one that hangs
    // there.
    if (spider == Spider::hidden) {
        playSceneSound("spider_fear_tobrin");
        play(spiderComes());
        // He starts back only when the spider can be seen, at frame 5 of its clip.
        co_await frame(clip("spider"), spiderSeen);
        spider = Spider::hangs;
    }
    co_await game.travel(*this, "tobrin_scary_spider", scene::owltree::shrunkBack, jumpTime);
    hero->turnRight();
    play(thought(clip("bubble_spider"), ""));
}

Story OwlTree::spiderComes() {
    return repeatedAfter(clip("spider"), {1, spiderHung}, {spiderHangs, spiderHung});
}

Story OwlTree::batsFly() {
    playSceneSound("bats_fly_out");
    auto* bats = clip("bats");
    // If he hasn't met the spider yet, it has to come out now, so that there is something for the
    // bats to bring down.
    if (spider == Spider::hidden) play(spiderComes());
    co_await played(bats, batsSleepTo + 1, batsReach);
    // The bats have reached it at frame 95. From here on it scares him no more and the key can be
    // taken.
    spider = Spider::fallen;
    playSceneSound("spider_fall_down");
    play(repeatedAfter(clip("spider"), {spiderHung + 1}, {spiderLies, spiderLay}));
    co_await played(bats, batsReach + 1);
    bats->visible = false;
}

// What goes on by itself.

Story OwlTree::keyGlints() {
    // Night is asked about after each pause of 8 to 20 seconds, so no new glint begins in the
    // dark.
    while (!game.night) {
        co_await shown(clip("key_blink"));
        co_await pause(leastGlintPause, mostGlintPause);
    }
}

// Called behind the black cover once the night atlases are loaded, as repaint needs their
// textures.
void OwlTree::turnToNight() {
    game.repaint(*this, scene::owltree::things, scene::owlTreeLight);
    // The foliage is kept in a list of its own, so the call above doesn't reach it.
    for (const auto& leaves : scene::owltree::foliage) game.repaint(*this, {leaves.thing}, scene::owlTreeLight);
    Game::changeForNight(*this, scene::owltree::night);
    plants.lights->visible = true;
    clip("spider")->visible = true;
    clip("bats")->visible = true;
    // The bats sleep in a loop of frames 1 to 60 until batsFly goes on from 61.
    play(repeated(clip("bats"), 1, batsSleepTo));
    Game::addFireflies(*this);
}
