/*
 * Builds the meadow by night and runs its stories. init() places everything with hero and dryad
 * hidden, then starts opening(), which shows the film, brings up sound and picture and hands over
 * to arrive(), where the two appear and the level starts. From then on the stones call cast() and
 * the exit calls leave(), while the butterfly lives in an endless loop of its own.
 */
#include "game/level12_1/game.h"

#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/cutscene.h"
#include "game/level12_1/objects/flowersdots.h"
#include "game/level12_1/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int butterflySits = 198, butterflyFlies = 200;
// At this frame the real figures take over from the clip, whose remaining frames play on around
// them.
static constexpr int haveArrived = 357;

static constexpr double uncoverTime = 1.5, startPause = 0.5;
static constexpr double dryadFar = 130, dryadNear = 70;

// The music is held back here because opening() starts it after the film.
Game::Game()
    : BasicLevel("level12_1", {.music = {"level12_1_background"},
                               .gafBundles = {"gaf_main", "driada_teleport"},
                               .atlases = {"texture_atlas", "texture_atlas_notebook"},
                               .startsMusic = false}) {}

// The order of adding sets what covers what: first the dots, then the container for the dryad's
// flowers, then the things before them.
void Game::init() {
    BasicLevel::init();
    layer("level_bg_3")->add(make<stage::Quad>(scene::width, scene::height, scene::nightSky))->touchable = false;
    addThings(scene::things);
    make<FlowersDots>(layer("level_content_bg"));
    auto* flowers = layer("level_content_bg")->add(make<stage::Container>());
    addThings(scene::beforeTheFlowers);

    addHero(scene::heroArrives);
    hero->hide();
    dryad = addDriada(scene::dryadArrives);
    dryad->hide();
    dryad->tail = ComponentDriadaTail::create("tail", dryad, flowers, DriadaTailType::level12);
    // Off while she is hidden; arrive() turns it on when she is shown.
    dryad->tail->enable = false;
    addParallax();
    notebook = make<HelpNotebook>("help_notebook_12_1", scene::notebookPage);

    addFloor(scene::floor, scene::heroWay)->name = "meadow";
    addAction(scene::stones, &Game::cast);
    // The bounds are exclusive. The hero arrives at x 1198, so he must first walk left to below
    // 350.
    addAction(scene::exit, &Game::leave, [this] { return hero->x > scene::exitLeft && hero->x < scene::exitRight; });
    play(butterflyLife());
    act(opening());
}

void Game::dryadFollows() {
    dryad->follow(hero, {.farthest = dryadFar, .nearest = dryadNear, .way = &scene::dryadWay});
}

/// The film of the battle; then both come back out of the dark.
Story Game::opening() {
    co_await make<FilmCutscene>(layerLevel, "cutscene_battle.mp4")->watched();
    startMusic();
    sceneSound("waterfall_loop")->play({.loops = -1});
    hearLevel(uncoverTime);
    co_await tweened(screenBlackOver, uncoverTime, {.alpha = 0, .style = ease::inOut});
    co_await stage::seconds(startPause);
    co_await arrive();
}

Story Game::arrive() {
    playSceneSound("driada_teleport");
    auto* arrival = clip("driada_teleport");
    co_await played(arrival, 1, haveArrived);
    play(played(arrival, haveArrived + 1));
    hero->show();
    hero->turnRight();
    dryad->show();
    dryad->turnLeft();
    dryad->tail->enable = true;
    dryadFollows();
    levelStarting();
}

Story Game::cast() {
    // Stops a walk he may still be on, so that he stands while she casts.
    hero->move.stop();
    co_await dryad->goTo(scene::dryadCasts);
    dryad->turnRight();
    dryad->hide();
    playSceneSound("driada_cast");
    co_await shown(clip("driada_cast"));
    dryad->show();
    dryadFollows();
}

Story Game::leave() {
    levelEnding();
    // Keeps his y, so he walks out level to the left, to x -100.
    co_await walkTo({scene::outside, hero->y});
    levelComplete();
}

/// It sits on its flower until the hero comes near.
Story Game::butterflyLife() {
    auto* butterfly = clip("butterfly");
    while (true) {
        play(repeated(butterfly, 1, butterflySits));
        // Frames 1 to 198 repeat until then; the flight runs from 200 to the end, and the loop
        // seats it again.
        co_await stage::until([this] { return heroFree() && heroDistance(scene::butterfly) < scene::butterflyIsShy; });
        co_await played(butterfly, butterflyFlies);
    }
}
