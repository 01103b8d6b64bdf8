/*
 * Tells the course of the level as coroutines that wait for walks, clips and puzzles. arrive()
 * brings in the hero and the dryad, crossRiver() leads into fight(), and makeBridge() follows once
 * the dark spirit is gone. Beside this, solve() starts wakeRune() for a finished puzzle, which
 * damages the spirit, so the puzzles are what can move the fight on. The clip magic_bridge runs
 * through all the stages, and each one takes it up at the frame where the last left off.
 */
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level11/game.h"
#include "game/level11/objects/darkspirit.h"
#include "game/level11/objects/driadaform.h"
#include "game/level11/objects/mushrooms.h"
#include "game/level11/objects/musicstones.h"
#include "game/level11/objects/treedots.h"
#include "game/level11/scene.h"
#include "game/places/river/riverground.h"

#include <algorithm>

using stage::Story;

// Frames of the magic at the bridge.
static constexpr int pillarsWake = 200, formAppears = 878, spiritAppears = 890;
// The loop from 1048 to 1148 fills the time of the fight, however long it takes. The clip then
// goes on from 1149 to 1221, forms the bridge from 1222 to 1563 and stays in the loop from 1564 to
// 1659.
static constexpr int heroWaits = 1048, heroWaitsEnd = 1148, magicIsOver = 1221, bridgeForms = 1222;
static constexpr int bridgeStands = 1564, bridgeStandsEnd = 1659;

// Frames of the runes.
static constexpr struct {
    const char* clip;
    int idleEnd, strikes;
    const char* sound;
} runes[] = {{"tree_runa1_light", 300, 383, "runa1_complete"},
             {"tree_runa2_light", 499, 564, "runa2_complete"},
             {"tree_runa4_light", 199, 254, "runa4_complete"},
             {"tree_runa3_light", 199, 232, "runa3_complete"}};
static constexpr int butterflyPasses = 354;
// The leap begins right after the frames of the music puzzle, where five notes of 60 frames each
// end at 300.
static constexpr int spiritLeaps = 301, spiritLands = 550;
static constexpr int swampIdle = 140, swampIsWashed = 181;

static constexpr double startPause = 0.5;
static constexpr double driadaSetsOff = 140, driadaIsNear = 80;

Story Game::arrive() {
    for (const auto& rune : runes) play(repeated(clip(rune.clip), 1, rune.idleEnd));
    play(repeated(clip("swamp"), 1, swampIdle));
    co_await stage::seconds(startPause);
    hero->setPosition(scene::heroOutside);
    driada->setPosition(scene::driadaOutside);
    // Not awaited, so the dryad walks in beside the hero, on a path of her own.
    driada->move.to(
        scene::driadaAtStart,
        {.speed = driadaSpeed(), .pathMap = &river::driadaWay, .shiftY = -static_cast<double>(driada->footShiftY)});
    co_await walkTo(scene::heroAtStart, river::way);
    driadaFollows(driadaSetsOff, driadaIsNear);
    levelStarting();
}

/// The dryad tries to make a bridge, the dark spirit breaks it, and she takes up the fight. The hero looks on.
Story Game::crossRiver() {
    bridgeTried = true;
    co_await walkTogether(scene::heroBeforeMagic, driada, scene::driadaAtMagic);
    hero->hide();
    driada->hide();
    playSceneSound("driada_magic_start");
    auto* magic = clip("magic_bridge");
    magic->visible = true;
    co_await played(magic, 1, pillarsWake);
    play(wakePillars());
    co_await played(magic, pillarsWake, formAppears);
    co_await fight();
    co_await makeBridge();
}

Story Game::fight() {
    auto* magic = clip("magic_bridge");
    form->appear();
    fighting = true;
    co_await played(magic, formAppears + 1, spiritAppears);
    spirit->appear();
    co_await played(magic, spiritAppears + 1, heroWaits - 1);
    play(repeated(magic, heroWaits, heroWaitsEnd));
    co_await stage::until([this] { return spirit->gone(); });
    fighting = false;
}

// The puzzles, each with its rune on the tree.

Story Game::watch(Puzzle puzzle) {
    // Meant for the tree and the mushrooms alone: any other puzzle would be answered by the
    // mushrooms.
    co_await stage::until([this, puzzle] { return puzzle == tree ? dots->solved() : mushroomRing->solved(); });
    solve(puzzle);
}

void Game::solve(Puzzle puzzle) {
    if (progress[puzzle] == Progress::open) play(wakeRune(puzzle));
}

Story Game::wakeRune(Puzzle puzzle) {
    // Set before the first wait, so that solve() can't start the same rune twice.
    progress[puzzle] = Progress::ending;
    // The table has to keep the order of Puzzle's values. The butterfly's rune is the first, where
    // frame 354 lies between idleEnd at 300 and strikes at 383.
    const auto& rune = runes[puzzle];
    auto* light = clip(rune.clip);
    playSceneSound(rune.sound);
    if (puzzle == music) co_await washRune();
    if (puzzle == butterfly) {
        co_await played(light, rune.idleEnd + 1, butterflyPasses);
        form->turn(true);
        co_await played(light, butterflyPasses, rune.strikes);
    } else {
        co_await played(light, rune.idleEnd + 1, rune.strikes);
    }
    spirit->damage();
    co_await played(light, rune.strikes);
    progress[puzzle] = Progress::solved;
    if (puzzle == tree) play(dots->rest());
}

/// The water spirit leaps out of the river onto the swamp that hides the rune.
Story Game::washRune() {
    // Comes first so that swim() starts no new loop or rise on the spirit while it leaps.
    stones->finish();
    auto* leap = clip("water_spirit");
    leap->alpha = 1;
    leap->visible = true;
    co_await played(leap, spiritLeaps, spiritLands);
    play(shown(leap, spiritLands));
    co_await played(clip("swamp"), swampIdle + 1, swampIsWashed);
    play(shown(clip("swamp"), swampIsWashed));
}

// The way on.

Story Game::makeBridge() {
    auto* magic = clip("magic_bridge");
    playSceneSound("driada_magic_end");
    // Waits for both, since the form may be hidden only after it has come down and the clip has
    // reached frame 1221.
    co_await all(form->descend(), played(magic, heroWaitsEnd + 1, magicIsOver));
    form->hide();
    co_await played(magic, bridgeForms, bridgeStands - 1);
    openBridge();
    hero->setPosition(scene::heroAfterMagic);
    driada->setPosition(scene::driadaAtMagic);
    hero->show();
    driada->show();
    driadaFollows(driadaSetsOff, driadaIsNear);
}

void Game::openBridge() {
    // A second call would add the same parts to the floor again. The clip is made visible below
    // for a call that comes without crossRiver().
    if (bridgeSet) return;
    bridgeSet = bridgeTried = true;
    clip("magic_bridge")->visible = true;
    play(repeated(clip("magic_bridge"), bridgeStands, bridgeStandsEnd));
    for (const stage::Rect& part : river::rightFloor) floor->addPart(part);
    floor->addPart(scene::hollow);
}

// For trials.

Story Game::skipToFight() {
    bridgeTried = true;
    // She may still be walking in or following the hero, and makeBridge() sets her place later.
    driada->stay();
    driada->move.stop();
    hero->hide();
    driada->hide();
    clip("magic_bridge")->visible = true;
    co_await fight();
    co_await makeBridge();
}
