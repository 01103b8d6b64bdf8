/*
 * Builds the base as one tall scene and ties its floors together by lift and camera. init() runs
 * in a fixed order: camera, robot and hero, then the floors, then the lift and the notebook, which
 * use them. A floor's name is also its camera target and its lift station, so one string finds it
 * in all three places. Once everything stands, the arrival begins as the hero's first story.
 */
#include "game/level4_2/game.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/liftconsole.h"
#include "game/core/managers/camera.h"
#include "game/level4_2/barracks.h"
#include "game/level4_2/factory.h"
#include "game/level4_2/farm.h"
#include "game/level4_2/laboratory.h"
#include "game/level4_2/objects/forest.h"

static constexpr const char* baseSounds = "sound_g_base";
static constexpr double liftSpeed = 250;
static constexpr double earX = 1010;

Game::Game()
    : BasicLevel("level4_2", {.locationSounds = {"forest_scene_sounds"},
                              .gafBundles = {"gaf_main", "gaf_level_forest"},
                              .atlases = {"texture_atlas", "texture_atlas_notebook"},
                              .randomSounds = false}) {}

void Game::initSounds() {
    BasicLevel::initSounds();
    // The base gets a sound group of its own, whose key also goes to the forest, so that a visit
    // there can fade the base without touching the forest's sounds.
    soundManager->addSoundGroup(baseSounds, soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS));
    SoundsDefinition& heard = *soundManager->getDefinition("scene_sounds");
    heard.group = baseSounds;
    heard.createAllRandomSoundsSequences(baseSounds);
}

void Game::init() {
    BasicLevel::init();
    const auto [x, y, width, height] = scene::base;
    // The camera takes edges rather than a size, hence x + width and y + height.
    camera = make<Camera>(layerLevel, x, y, x + width, y + height);
    robot = addRobo(scene::robotOutside);
    addHero(scene::heroOutside);
    addParallax({.content = 100, .over = 150}, width, height);
    addFloors();
    addLift();
    addNotebook();
    // At each update the listener takes the camera's height but keeps x at 1010, so moving the
    // camera sideways doesn't shift what is heard.
    addForUpdate([this] { audioListenerCamera->x = earX, audioListenerCamera->y = camera->getY(); });
    act(arrive());
}

void Game::addLayers() {
    BasicLevel::addLayers();
    auto* content = layersManager.getLayer("level_content");
    const auto addBehind = [&](const char* key, const char* next) {
        auto* added = layersManager.add(key, "level_content");
        added->touchable = false;
        // Inserting at the index of the next layer puts the new one directly behind it. As "lift"
        // and "lift_over" both go before "level_content_cg", the order from the back is lift,
        // lift_over, level_content_cg.
        content->insert(added, static_cast<std::size_t>(content->indexOf(layersManager.getLayer(next))));
    };
    addBehind("lift", "level_content_cg");
    addBehind("lift_over", "level_content_cg");
    addBehind("darkness", "level_areas");
}

void Game::addFloors() {
    addThings(scene::unlit);
    factory = make<Factory>(*this);
    barracks = make<Barracks>(*this);
    farm = make<Farm>(*this);
    laboratory = make<Laboratory>(*this);
    floors = {factory, barracks, farm, laboratory};
    for (const Floor* floor : floors) camera->addTarget(floor->name, 0, floor->plan.cameraY);
    // The targets must have been added by now, as the barracks are looked up here by name.
    camera->setToTarget(barracks->name);
    barracks->enter();
    forest = make<Forest>(*camera, baseSounds);
}

void Game::addLift() {
    std::vector<LiftStation> stations;
    // The stations follow the order of floors, from the lowest up, and the sounds below name
    // neighbouring pairs in that same order.
    for (const Floor* floor : floors) stations.push_back({floor->name, floor->plan.lift});
    lift = make<SimpleLift>(layer("lift"), LiftData{.stations = std::move(stations),
                                                    .speed = liftSpeed,
                                                    .sounds = {{factory->name, barracks->name, "lift_move0_1"},
                                                               {barracks->name, farm->name, "lift_move1_2"},
                                                               {farm->name, laboratory->name, "lift_move2_3"}},
                                                    .seenInside = true});
    lift->add(getImage("lift/platform", "texture_atlas"));
    liftConsole = make<LiftConsole>(layer("level_minigames"), *lift, scene::liftConsole, [this] { act(ride()); });
    lift->setOnStation(barracks->name);
    liftConsole->openBy(addSpot(scene::liftPanel), [this] { return heroIsAtLift(); });
}

void Game::addNotebook() {
    notebook = make<HelpNotebook>("level4_2_notebook_page", scene::notebookPage);
    farm->hideThing(scene::butterfly, scene::butterflySize, scene::butterflySize);
}

void Game::cheat(int key) {
    static const std::map<int, const char*> items = {
        {'Q', "card"}, {'W', "gasmask"}, {'A', "mushroom_brown"}, {'S', "mushroom_violet"}, {'D', "mushroom_blue"}};
    const auto item = items.find(key);
    // An item he already carries isn't given twice, and other keys find nothing in the map.
    if (item != items.end() && !has(item->second)) give(item->second);
    if (key == 'F') act(forest->visit(factory->name));
    if (key == 'E') barracks->showLockers();
}

void Game::createSecret(const std::string& secret) {
    if (secret == "duck") forest->addDuck();
}
