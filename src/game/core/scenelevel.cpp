/*
 * Sets up the usual layers of a scene and puts actors and parallax into them. init() fills the
 * layer pointers from a table, and the other methods use those pointers, so it has to run first.
 * Actors go into the hero's layer and are sorted there by their feet. The parallax follows the
 * hero, so he must be added before it.
 */
#include "game/core/scenelevel.h"

#include "engine/audio/sounds.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/robo.h"
#include "game/tools/parallax.h"

template <class Actor>
Actor* SceneLevel::sorted(Actor* actor) {
    // footShiftY leads from the actor's position to the feet, which decide who stands in front.
    layersManager.addSortObject(layerHero, actor, actor->footShiftY);
    return actor;
}

void SceneLevel::init() {
    BasicLevel::init();
    const struct {
        // A reference to the member, so that the loop below fills the level's own pointers through
        // the table.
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
    // The order of the rows matters: a parent has to come before its children, as "level_content"
    // does, and siblings go from back to front.
    for (const auto& [layer, key, parent, touchable] : layers) {
        layer = layersManager.add(key, parent);
        layer->touchable = touchable;
    }
    audioListenerTobrin->enable = false;
}

void SceneLevel::addHero(double x, double y) {
    BasicLevel::addHero(layerHero, x, y);
    sorted(hero);
}

Driada* SceneLevel::addDriada(double x, double y) {
    return sorted(Driada::create(layerHero, x, y));
}

Robo* SceneLevel::addRobo(double x, double y) {
    return sorted(Robo::create(layerHero, x, y));
}

void SceneLevel::addParallax(const ParallaxShifts& shifts, double width, double height) {
    parallax = make<Parallax>(0, 0, width, height);
    // Layers nearer the viewer move further, by default 50, 80 and 100 to the left, which gives
    // depth. "level_bg_3" isn't added and stands still, while the layers inside "level_content"
    // move with it.
    parallax->addLayer(layerLevelBg2, 0, 0, -shifts.bg2, 0);
    parallax->addLayer(layerLevelContent, 0, 0, -shifts.content, 0);
    parallax->addLayer(layerLevelOver, 0, 0, -shifts.over, 0);
    parallax->setTarget(hero);
}
