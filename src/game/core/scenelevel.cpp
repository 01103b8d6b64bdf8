#include "game/core/scenelevel.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/tools/parallax.h"

void SceneLevel::init() {
    BasicLevel::init();
    const struct {
        stage::Container*& layer;
        const char *key, *parent;
        bool touchable = true;
    } layers[] = {
        {layerLevelBg3, "level_bg_3", "level"},
        {layerLevelBg2, "level_bg_2", "level"},
        {layerLevelContent, "level_content", "level"},
        {layerLevelContentBg, "level_content_bg", "level_content", false},
        {layerLevelContentCg, "level_content_cg", "level_content", false},
        {layerHero, "layer_hero", "level_content"},
        {layerLevelContentOg, "level_content_og", "level_content", false},
        {layerLevelAreas, "level_areas", "level_content"},
        {layerLevelMinigames, "level_minigames", "level_content"},
        {layerLevelOver, "level_over", "level", false},
    };
    for (const auto& [layer, key, parent, touchable] : layers) {
        layer = layersManager.add(key, parent);
        layer->touchable = touchable;
    }
}

void SceneLevel::addHero(double x, double y) {
    hero = Hero::create(layerHero, x, y);
    hero->initSteps(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, audioListenerCamera,
                    sceneSounds()->createStepsSurfaces("hero"), true, layerHero);
    layersManager.addSortObject(layerHero, hero, hero->footShiftY);
}

Driada* SceneLevel::addDriada(double x, double y) {
    auto* driada = Driada::create(layerHero, x, y);
    layersManager.addSortObject(layerHero, driada, driada->footShiftY);
    return driada;
}

void SceneLevel::addParallax(double width, double height) {
    parallax = make<Parallax>(0, 0, width, height);
    parallax->addLayer(layerLevelBg2, 0, 0, -50, 0);
    parallax->addLayer(layerLevelContent, 0, 0, -80, 0);
    parallax->addLayer(layerLevelOver, 0, 0, -100, 0);
    parallax->setTarget(hero);
}
