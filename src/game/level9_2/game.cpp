/*
 * Builds the level and starts it. init() sets up the hero and the camera, then fills the layers
 * with the lists of scene.h, and last sets the stories of story.cpp going. Clips, places and
 * thunders are gathered in vectors that serve as a stock: a strike or a fall of dust takes what it
 * needs and gives it back when it's over, so the vectors have to be full before storm() and
 * dustFalls() start.
 */
#include "game/level9_2/game.h"

#include "game/ambient/levelfog.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/managers/camera.h"
#include "game/level9_2/objects/blockpuzzle.h"
#include "game/level9_2/scene.h"

static constexpr int owlIsNear = 1880;
static constexpr stage::Point cloudPivot{340, 220}, dustPivot{275, 200};

Game::Game()
    : BasicLevel("level9_2", {.music = {"level9_2_background_1", "level9_2_dryad", "level9_2_flight"},
                              .gafBundles = {"gaf_main", "gaf_capsule"},
                              .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    layersManager.add("flight", "level")->touchable = false;
    addHero(scene::heroAtStart);
    // arrive() first shows him climbing up in a clip of its own.
    hero->hide();
    addParallax({.content = 100, .over = 150});
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->setPosition(scene::view.x, scene::view.y);
    notebook = make<HelpNotebook>("help_notebook_9_2", scene::notebookPage);

    addThings(scene::sky);
    // Each kind comes twice, so six strikes can be under way at once; strike() keeps its cloud for
    // more than 27 seconds.
    for (const char* cloud :
         {"storm_cloud1", "storm_cloud1", "storm_cloud2", "storm_cloud2", "storm_cloud3", "storm_cloud3"}) {
        clouds.push_back(layer("level_bg_3")->add(getGafMovieClip(std::string("gaf_") + cloud)));
        clouds.back()->setPivot(cloudPivot.x, cloudPivot.y);
        clouds.back()->visible = false;
    }
    addThings(scene::clouds);
    make<LevelFog>(layer("level_content_bg"), LevelFogData::level9_2Back);
    addThings(scene::tree);
    make<LevelFog>(layer("level_content_og"), LevelFogData::level9_2Front);
    addThings(scene::front);
    addThings(scene::flight);

    // These clips come with scene::tree, so they can be looked up only after that list was added.
    for (const char* dust : {"bridge_dust_1", "bridge_dust_2", "bridge_dust_3"}) {
        dusts.push_back(clip(dust));
        dusts.back()->setPivot(dustPivot.x, dustPivot.y);
    }
    dustPlaces = scene::dust;
    strikePlaces = scene::lightning;
    for (const char* thunder : {"storm_thunder_1", "storm_thunder_2", "storm_thunder_3"})
        thunders.push_back(sceneSound(thunder));

    addFloor(scene::floor, scene::bridge)->name = "floor";
    const auto& flower = scene::capsuleFlower;
    addAction(scene::capsule, &Game::openCapsule)->addAreaRect(flower.width, flower.height, flower.x, flower.y);
    puzzle = make<BlockPuzzle>(layer("level_minigames"));
    // Solving the puzzle leads to the same story as the action at the capsule.
    puzzle->signals.addSignalListener("complete", [this] { act(openCapsule()); });

    sceneSound("storm_loop")->play({.loops = -1});
    addForUpdate([this] { sag(); });
    play(planetBreathes());
    play(dustFalls());
    play(storm());
    act(arrive());
}

void Game::cheat(int key) {
    if (key == 'Q' && signals.getState("gameplay_phase") == "ending") clip("capsule")->playFrom(owlIsNear);
    if (key == 'S') puzzle->setShown(puzzle->is("hide"));
}
