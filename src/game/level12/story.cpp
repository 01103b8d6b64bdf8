/*
 * Runs the scenes of the level as coroutines that wait with co_await for walks, camera moves and
 * clip frames. Solving the puzzle at the obelisk sets teleportLit, and that flag decides whether
 * the golem lets the pair ascend, which ends the level, or strikes and throws them to a random
 * landing place. Hero and dryad are hidden while a clip stands in for them, so a scene after which
 * play goes on has to show them again and then call dryadFollows(). Flags read through
 * std::exchange choose other frames or clips for a first time.
 */
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/parallax.h"
#include "game/level12/game.h"
#include "game/level12/objects/stonepuzzle.h"
#include "game/level12/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int firstVisit = 2, laterVisit = 133, dryadIsLight = 308, dryadIsLightEnd = 368, visitOver = 419;
// The stone's clip runs once from 1 to 110, then repeats 110 to 229.
static constexpr int teleportIsLit = 110, teleportLoopEnd = 229;
// One clip holds both looks: 1 to 191 is the look down, 192 to 395 the look up.
static constexpr int lookedDown = 191, lookedUp = 395;
static constexpr int firstStrike = 2, firstBlow = 294, firstStrikeEnd = 403;
static constexpr int laterStrike = 405, laterBlow = 563, laterStrikeEnd = 640;
// The second number counts back from the clip's last frame: with 900 frames in all, the story
// would go on at 800.
static constexpr int golemHelps = 641, golemHelpedBeforeEnd = 100;
static constexpr int landed = 97;
static constexpr int topEndsBefore = 20;

static constexpr double startPause = 0.5;
static constexpr double toPuzzleSpeed = 220, lookUpSpeed = 40, toTopSpeed = 300, lookUpPause = 0.8;
static constexpr double fogTime = 1.5, thinFog = 0.2;  // before the circles
static constexpr int shakes = 5, leastShake = 15, mostShake = 20;
static constexpr double landingTime = 5.0 / 3, heroLandsLater = 0.45;
static constexpr double musicTime = 0.6, darkTime = 1.5;
static constexpr double dryadFar = 130, dryadNear = 70;

void Game::dryadFollows() {
    dryad->follow(hero, {.farthest = dryadFar, .nearest = dryadNear, .way = &scene::dryadWay});
}

// The dryad is told to follow before the hero sets off, so that she comes along on this walk. The
// level starts once he has arrived.
Story Game::arrive() {
    co_await stage::seconds(startPause);
    dryadFollows();
    co_await walkTo(scene::heroArrives);
    levelStarting();
}

// The obelisk. The dryad becomes a light that turns its stone circles.

Story Game::useObelisk() {
    co_await walkTogether(scene::heroAtObelisk, dryad, scene::dryadAtObelisk);
    hero->hide();
    dryad->hide();
    clip("obelisk_breathes")->visible = false;
    // std::exchange gives the old value and leaves true behind: the first visit reads false and
    // starts at frame 2, later ones read true and skip to 133.
    const bool again = std::exchange(obeliskKnown, true);
    const int from = again ? laterVisit : firstVisit;
    playSceneSound(again ? "tobrin_driada_obelisk_interract" : "tobrin_driada_obelisk_interract_first");
    auto *visit = clip("obelisk_interract"), *light = clip("magic_ball_obelisk_light");
    // Not awaited: the light starts at the same frame as the visit and runs beside it. Both then
    // loop over 308 to 368 until leaveObelisk() goes on from 369.
    light->playFrom(from);
    co_await played(visit, from, dryadIsLight);
    play(repeated(visit, dryadIsLight, dryadIsLightEnd));
    play(repeated(light, dryadIsLight, dryadIsLightEnd));
    co_await turnCircles();
    // turnCircles() also returns when the player goes back, so the result has to be asked for
    // here. Unsolved, teleportLit stays false.
    if (puzzle->solved()) co_await lightTeleport();
    co_await leaveObelisk();
}

/// Above the meadow, until their paths of light are joined or the player goes back.
Story Game::turnCircles() {
    clip("waterfall_top")->visible = true;
    startTween(nearFog, fogTime, {.alpha = thinFog});
    co_await camera->move(scene::puzzleView.x, scene::puzzleView.y, toPuzzleSpeed, ease::inOut);
    // The puzzle is open just between the two camera moves, once the view has arrived and until it
    // leaves.
    puzzle->open = true;
    play(thought(clip("circles_rule"), ""));
    // Whichever comes first ends the wait. A solved puzzle must also be at rest, so the view
    // doesn't leave circles that still move.
    co_await first(stage::until([this] { return puzzle->solved() && puzzle->rests(); }), backToMeadow->tapped());
    puzzle->open = false;
    startTween(nearFog, fogTime, {.alpha = 1});
    co_await camera->move(scene::meadowView.x, scene::meadowView.y, toPuzzleSpeed, ease::inOut);
    clip("waterfall_top")->visible = false;
}

/// She is herself again, and both step back.
Story Game::leaveObelisk() {
    auto *visit = clip("obelisk_interract"), *light = clip("magic_ball_obelisk_light");
    playSceneSound("tobrin_driada_obelisk_interract_end");
    light->playFrom(dryadIsLightEnd + 1);
    co_await played(visit, dryadIsLightEnd + 1, visitOver);
    visit->stopAt(1);
    light->stopAt(1);
    // The obelisk goes on breathing only as long as its puzzle is unsolved.
    clip("obelisk_breathes")->visible = !puzzle->solved();
    hero->show();
    // She is moved while still hidden, or she would show for a moment at her old place.
    dryad->setPosition(scene::dryadFromObelisk);
    dryad->show();
    co_await walkTogether(scene::heroSteppedBack, dryad, scene::dryadSteppedBack);
    dryadFollows();
}

Story Game::lightTeleport() {
    teleportLit = true;
    playSceneSound("teleport_stone_activate");
    auto* stone = clip("teleport_stone_active");
    stone->visible = true;
    co_await played(stone, 1, teleportIsLit);
    play(repeated(stone, teleportIsLit, teleportLoopEnd));
}

// At the edge he looks down or, more often, up.

Story Game::lookAtWaterfall() {
    co_await walkTogether(scene::heroAtWaterfall, dryad, scene::dryadAtWaterfall);
    dryad->turnRight();
    // Of the values 0, 1 and 2 just 0 means down, so about one look in three.
    const bool down = Util::randomRangeInt(0, 2) == 0;
    playSceneSound(down ? "tobrin_look_waterfall_down" : "tobrin_look_waterfall_up");
    clip("waterfall_top")->visible = true;
    // Runs beside the clip below, so the camera rises while he looks up.
    if (!down) play(lookUp());
    auto* look = cutTo("tobrin_look_waterfall");
    co_await played(look, down ? 1 : lookedDown + 1, down ? lookedDown : lookedUp);
    cutBack(look);
    dryadFollows();
    clip("waterfall_top")->visible = false;
}

Story Game::lookUp() {
    co_await camera->move(scene::meadowView.x, scene::waterfallView, lookUpSpeed, ease::inOut);
    co_await stage::seconds(lookUpPause);
    co_await camera->move(scene::meadowView.x, scene::meadowView.y, lookUpSpeed, ease::inOut);
}

// The golem throws everybody out, except those who have lit the teleport.

Story Game::wakeGolem() {
    // With the teleport lit this scene ends the level, so the ending is announced before the walk.
    // Otherwise play goes on after the landing.
    if (teleportLit) levelEnding();
    co_await walkTogether(scene::heroAtGolem, dryad, scene::dryadAtGolem);
    hero->hide();
    dryad->hide();
    if (teleportLit) {
        co_await ascend();
    } else {
        co_await strike();
        co_await land();
    }
}

Story Game::strike() {
    const bool first = !std::exchange(golemKnown, true);
    playSceneSound(first ? "golem_attack_first" : "golem_attack");
    auto* guard = clip("golem");
    co_await played(guard, first ? firstStrike : laterStrike, first ? firstBlow : laterBlow);
    // Not awaited, so the shaking goes on under the rest of the blow. The clip is played in two
    // parts to get this moment: 2 to 294, then on to 403, or 405 to 563, then on to 640.
    Util::jolt(owner, *layerLevel, shakes, leastShake, mostShake);
    co_await played(guard, guard->currentFrame(), first ? firstStrikeEnd : laterStrikeEnd);
    guard->stopAt(1);
}

Story Game::land() {
    const auto& [heroAt, dryadAt] = scene::landings[Util::randomRangeInt(0, 2)];
    const stage::Point view = heroAt + scene::heroLanded;
    // The hidden hero still stands at the golem. Without clearing the target the view would keep
    // to him there; it is set again once he has been put at the landing place.
    parallax->setTarget(nullptr);
    parallax->moveTo(view.x, view.y, landingTime, ease::out);
    co_await all(landDryad(dryadAt), landHero(heroAt));
    parallax->setTarget([this] { return heroPosition(); });
    dryadFollows();
}

Story Game::landDryad(stage::Point at) {
    auto* landing = clip("driada_from_tp");
    landing->setPosition(at);
    playSceneSoundAt("driada_tp", at);
    play(shown(landing));
    // The clip plays on by itself; at frame 97 the dryad herself appears, before it need be over.
    co_await frame(landing, landed);
    dryad->setPosition(at + scene::dryadLanded);
    dryad->show();
}

Story Game::landHero(stage::Point at) {
    co_await stage::seconds(heroLandsLater);
    const bool first = !std::exchange(hasLanded, true);
    auto* landing = clip(first ? "tobrin_from_tp1" : "tobrin_from_tp2");
    landing->setPosition(first ? at + stage::Point{scene::firstLandingShift, 0} : at);
    playSceneSoundAt(first ? "tobrin_tp_1" : "tobrin_tp_2", at);
    play(shown(landing));
    // The first landing is watched to its last frame, later ones to frame 97. The hero's offset
    // differs to match.
    co_await frame(landing, first ? landing->totalFrames() : landed);
    hero->setPosition(at + (first ? scene::firstHeroLanded : scene::heroLanded));
    hero->show();
}

/// The golem lets them through to the top of the obelisk.
Story Game::ascend() {
    playSceneSound("golem_teleport");
    silence(musicMain, musicTime);
    auto* music = sceneSound("portal_cutscene");
    music->setSoundGroupByName(GlobalParametrs::AUDIO_G_LEVEL_MUSIC);
    // Takes the same 0.6 seconds as the silencing of the main music, so one fades into the other.
    swell(music, musicTime);
    auto* guard = clip("golem");
    guard->playFrom(golemHelps);
    co_await frame(guard, guard->totalFrames() - golemHelpedBeforeEnd);

    auto *top = clip("obelisk_top"), *light = clip("obelisk_top_light");
    // Made visible before the camera sets off, so that they are there when it reaches them.
    for (auto* seen : {top, light, clip("waterfall_top")}) seen->visible = true;
    co_await camera->move(scene::topView.x, scene::topView.y, toTopSpeed, ease::inOut);
    playSceneSound("driada_obelisk_top");
    top->playFrom(1);
    light->playFrom(1);
    co_await frame(top, top->totalFrames() - topEndsBefore);
    co_await tweened(screenBlackOver, darkTime, {.alpha = 1, .style = ease::out});
    levelComplete();
}
