/*
 * Plays the end of the level: the salt leaves the chief's house, the stone is fed, and hero and
 * dryad go out through the gate. leaveChiefsHouse() leads the first part, in the order warning,
 * gathering, way out, cutscene. leaveLevel() is the second and takes over the runes that
 * feedStone() left looping. warned keeps the warning from coming twice, and stoneFed does so for
 * the whole first part.
 */
#include "engine/util.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/level10/coast.h"
#include "game/level10/village.h"
#include "game/level10/villagescene.h"

using stage::Story;

// Frames of the clips.
static constexpr int waitsTo = 26, sceneBegins = 27, gateWakes = 1720, musicBack = 1754, sceneEnds = 1814,
                     closingFrom = 1815, closingTo = 2134;
static constexpr int runesFrom = 101, runesTo = 202, gateOpens = 203, heroAtThreshold = 174;
static constexpr int croneGone = 1910, farmerGone = 1588;

static constexpr double beforeFirstShake = 0.5, beforeSecondShake = 2.5, afterShakes = 1;
static constexpr double hushTime = 0.6, musicGoes = 0.8, sceneMusicComes = 1, sceneMusicGoes = 1.8, musicComes = 2;
static constexpr double walkToStone = 2, afterExit = 2;

static void shakeAll(int count, int least, int most) {
    Util::jolt(level().owner, *level().layersManager.getLayer("level"), count, least, most);
}

Story Village::leaveChiefsHouse() {
    // The salt stays with the hero until leaveLevel(), so has() alone would start the scene again
    // at the next visit. stoneFed stops that.
    if (!has("salt") || stoneFed) co_return co_await chiefsHouse->leave();
    if (!warned) co_await warnOfStone();
    // Done while he is still inside, so the village is already changed when he comes out.
    gatherAtStone();
    co_await chiefsHouse->leave();
    co_await feedStone();
}

/// The old stone feels that the salt is coming.
Story Village::warnOfStone() {
    warned = true;
    hero->move.stop();
    playSceneSound("obelisk_thunder");
    co_await stage::seconds(beforeFirstShake);
    shakeAll(3, 3, 5);
    co_await stage::seconds(beforeSecondShake);
    shakeAll(5, 8, 13);
    co_await stage::seconds(afterShakes);
}

void Village::gatherAtStone() {
    gathered = true;
    game.coast->prepareEndScene();
    start("fisherman");
    clip("crone")->stopAt(croneGone);
    clip("farmer")->stopAt(farmerGone);
    clip("kettle_smoke")->visible = false;
    silence(potBubbles, hushTime);
    game.driada->stay();
    game.driada->hide();
    clip("end_scene")->visible = true;
    play(repeated(clip("end_scene"), 1, waitsTo));
}

Story Village::feedStone() {
    game.driada->stay();
    co_await walkTo(village::heroSeesStone);
    hero->hide();
    silence(stoneHums, hushTime);
    playSceneSound("obelisk_cutscene");
    auto* music = sceneSound("obelisk_cutscene_music");
    swell(music, sceneMusicComes);
    level().fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC, {.time = musicGoes, .volume = 0});
    startTween(hero, walkToStone, {.x = village::heroAtStone.x, .y = village::heroAtStone.y, .style = ease::out});

    game.lookNear(&village::viewOfStone);
    auto* scene = clip("end_scene");
    // The scene is cut where something else must happen: the runes start after frame 1720, and
    // music and view return after 1754. Each part begins one frame after the last, so no frame is
    // skipped or shown twice.
    co_await played(scene, sceneBegins, gateWakes);
    clip("runes")->visible = true;
    // Frames 1 to 101 run once, then 101 to 202 loop until leaveLevel() plays the clip on from
    // 203.
    play(repeatedAfter(clip("runes"), {1, runesFrom}, {runesFrom, runesTo}));
    co_await played(scene, gateWakes + 1, musicBack);
    silence(music, sceneMusicGoes);
    level().fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC, {.time = musicComes});
    game.lookNear(nullptr);
    co_await played(scene, musicBack + 1, sceneEnds);

    play(repeated(scene, closingFrom, closingTo));
    play(shown(clip("scene_village_end_scene_bubbles")));
    hero->setPosition(village::heroAtStone);
    hero->turnRight();
    hero->show();
    game.driada->setPosition(village::driadaAtStone);
    game.driada->turnLeft();
    game.driada->show();
    game.driadaFollows();
    stoneFed = true;
}

Story Village::leaveLevel() {
    level().levelEnding();
    co_await walkTogether(village::heroAtGate, game.driada, village::driadaAtGate);
    hero->turnLeft();
    playSceneSound("level_end");
    takeAway("salt");
    auto* leaving = cutTo("leaving", game.driada);
    co_await played(leaving, 1, heroAtThreshold);
    // Runs beside the leaving clip: the gate opens as he reaches the threshold at frame 174, and
    // his own clip goes on from 175.
    play(played(clip("runes"), gateOpens));
    co_await played(leaving, heroAtThreshold + 1);
    co_await stage::seconds(afterExit);
    level().levelComplete();
}
