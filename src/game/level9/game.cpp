/*
 * Builds the swamp level: layers and clips from the scene's lists, night plants, sounds, and the
 * areas that can be tapped. The order in init() is the order in which things are stacked, and
 * addActions() binds each area to a story with a condition on the level's flags. Those flags, such
 * as inHollow, hasWater and holeOpen, decide what can be done at a given moment. Once all is in
 * place, init() starts the idle clips and the hero's arrival.
 */
#include "game/level9/game.h"

#include "engine/audio/soundsdefinition.h"
#include "game/ambient/flyinganimal.h"
#include "game/ambient/insects.h"
#include "game/ambient/nightplants.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/managers/camera.h"
#include "game/level9/scene.h"

static constexpr double slowHero = 200;
static constexpr stage::Point jugPivot{261, 201}, bonusPivot{275, 200};
static constexpr stage::Point thoughtOfSprout{-275, -380};
static constexpr double nearPlantSize = 0.7;
static constexpr double secretSize = 80, spiritSize = 200;
static constexpr ButterflyData shyButterfly{.frameSitEnd = 200, .activateDistance = 200};
static constexpr DragonflyData shyDragonfly{
    .frameSitEnd = 100, .frameFlyOutEnd = 181, .flyOutDistance = 200, .flyInDistance = 400};

Game::Game()
    : BasicLevel("level9", {.music = {"level9_background_over_tree", "level9_background_in_tree"},
                            .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    heroSpeed = slowHero;
    addHero(scene::heroAtStart);
    // He stays hidden while the level is built. arrive() is started last, when the clips and
    // sounds exist.
    hero->hide();
    hero->addWalkStayAnims("gaf_tobrin_go_with_water", "walk_with_water", "gaf_tobrin_stay_with_water",
                           "stay_with_water", jugPivot, jugPivot);
    carryWater(false);
    addParallax({.content = 100, .over = 150});
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->setPosition(scene::width / 2, scene::usualView);
    notebook = make<HelpNotebook>("notebook_bg", scene::notebookPage);

    addThings(scene::distance);
    // Added between the distance and the trunk, so the trunk's pictures cover the spirit and its
    // sparkles.
    hideThing(scene::farSpirit, 250, spiritSize);
    hideThing(scene::farSparkles, spiritSize, spiritSize);
    addThings(scene::trunk);
    // After the trunk and before the hollow, whose bark, bank and stones are added over the plants
    // behind the hero.
    addNightPlants();
    addThings(scene::hollow);
    make<FlyingAnimalBg>(layer("level_content_og"), FlyingAnimalData::level9Dragonfly);
    addThings(scene::front);
    keepBesideHero("bubble_sprout", thoughtOfSprout);
    // No time is given to the change, so the level opens with the hollow already covered.
    showHollow(false, 0);
    hideThing(scene::nearSpirit, spiritSize, spiritSize);
    hideThing(scene::nearSparkles, spiritSize, spiritSize);
    for (const char* butterfly : {"shy_butterfly1", "shy_butterfly2"}) make<Butterfly>(clip(butterfly), shyButterfly);
    make<Dragonfly>(clip("shy_dragonfly"), shyDragonfly);
    make<FlyingAnimalBg>(layer("level_over"), FlyingAnimalData::level9DragonflyOver);
    addActions();

    // The volumes as they are at the start are kept, since the music and the waterfall may be
    // changed later.
    musicVolume = musicMain->volume;
    const char* musicInTree = "level9_background_in_tree";
    musicInside =
        soundsWith(musicInTree).createSound({.sceneKey = musicInTree, .group = GlobalParametrs::AUDIO_G_LEVEL_MUSIC});
    // Made silent, so that it isn't heard while he is out on the branch.
    musicInside->volume = 0;
    waterfall = sceneSound("water_loop");
    waterfallVolume = waterfall->volume;
    waterfall->play({.loops = -1});
    humInside = sceneSound("plant_inside_loop");

    startIdling();
    act(arrive());
}

void Game::addNightPlants() {
    farPlants = make<NightPlants>();
    for (const auto& [kind, at] : scene::farPlants) farPlants->add("passive", kind, at);
    nearPlants = make<NightPlants>();
    for (const stage::Point at : scene::nearPlants)
        nearPlants->add("active", "plant5", at, 0, nearPlantSize, nearPlantSize);
    // The near plants are split: their lights join the far plants behind the hero, and the plants
    // themselves go into the layer before him.
    for (auto* batch : {farPlants->plants, farPlants->lights, nearPlants->lights})
        layer("level_content_bg")->add(batch);
    layer("level_content_og")->add(nearPlants->plants);
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    // Stored conditions outlive this method, so they copy these two by value. A reference would
    // point to a local that is gone.
    const auto onBranch = [this] { return !inHollow; };
    const auto inside = [this] { return inHollow; };
    // Of the four floors just one is on at a time: on the branch holeOpen chooses, inside
    // webStops() does. With the web whole, a hero at x 1200 gets the short floor, and one at x 700
    // the full one.
    addFloor(scene::branchFloor, scene::branch, [=, this] { return onBranch() && !holeOpen; })->name = "branch";
    addFloor(scene::branchFloorToHole, scene::branch, [=, this] { return onBranch() && holeOpen; })->name =
        "branch_to_hole";
    const auto webStops = [this] { return web != Web::torn && hero->x > scene::behindWeb; };
    addFloor(scene::insideFloor, scene::insideToWeb, [=] { return inside() && webStops(); })->name = "inside_to_web";
    addFloor(scene::insideFloor, scene::inside, [=] { return inside() && !webStops(); })->name = "inside";

    addAction(scene::redEyes, &Game::knock, [=, this] { return onBranch() && !hasWater; });
    sprout = addAction(scene::sprout, &Game::useSprout, onBranch);
    addWayAround("hollow", scene::hollowsWalls, &Game::climbUp, inside);
    addEntry("hollow", scene::root, &Game::climbUp, inside);
    addAction(scene::pitcher, &Game::takePitcher, [=, this] { return inside() && !has("water_plant"); });
    // The steps follow from the conditions: water needs the pitcher, and the bud needs the water.
    // While he carries water he can't knock, fall or jump.
    addAction(scene::water, &Game::takeWater, [=, this] { return onBranch() && has("water_plant") && !hasWater; });
    bud = addAction(scene::obelisk, &Game::waterBud, [=, this] { return onBranch() && hasWater; });
    // The hole takes the same place as the rotten wood. It is added later, so it gets the tap when
    // both conditions hold.
    addEntry("hollow", scene::rottenWood, &Game::fallInside,
             [=, this] { return onBranch() && woodShakes && !hasWater; });
    addEntry("hollow", scene::hole, &Game::jumpInside, [=, this] { return onBranch() && holeOpen && !hasWater; });
    addAction(scene::web, &Game::useWeb, [=, this] { return inside() && web != Web::torn; });
}

/// A flower that opens beside the obelisk.
void Game::createSecret(const std::string& secretName) {
    // Any other name is passed over, which leaves `secret` and `flower` null.
    if (secretName != "flower") return;
    flower = layer("level_content_bg")->add(getGafMovieClip("gaf_bonus"));
    flower->setPivot(bonusPivot.x, bonusPivot.y);
    flower->setPosition(scene::secretFlower);
    flower->visible = false;
    secret = layer("level_areas")->add(make<LevelSecret>(secretName, secretSize, secretSize));
    secret->setPosition(scene::secretFlower);
    // Flower and secret share one place and wait together, one hidden and the other disabled.
    // Unlocking hides the flower again.
    secret->setEnable(false);
    secret->signals.addSignalListener("unlock", [this] { flower->visible = false; });
}

void Game::cheat(int key) {
    // Works when he is free, on the branch and without water. The pitcher is given first if he has
    // none, because the water is carried in it.
    if (key != 'Q' || !heroFree() || inHollow || hasWater) return;
    if (!has("water_plant")) give("water_plant");
    carryWater(true);
}
