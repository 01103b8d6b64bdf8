/*
 * Lays the ground that the earlier levels share: the tree of layers, the order of work within a
 * frame and a parallax that trails the hero. Layers, scenery and hero have to be there before
 * addParallax(), which looks its layers up by name and starts from where the hero is.
 */
#include "game/legacy/legacylevel.h"

#include "game/core/level.h"
#include "game/core/managers/parallax.h"

#include <algorithm>

LegacyLevel::LegacyLevel(std::string levelName, LevelFiles files) : BasicLevel(std::move(levelName), std::move(files)) {
    layerCutscenes = layersManager.add("cutscenes", "game");
}

void LegacyLevel::addLayers() {
    for (const char* layer : {"background", "centerground", "overground"}) layersManager.add(layer, "level");
    layersManager.getLayer("overground")->touchable = false;
}

void LegacyLevel::addLayers(const std::vector<const char*>& names) {
    for (const char* layer : names) layersManager.add(layer, "centerground");
    layerHero = layersManager.getLayer("layer_hero");
}

/// Clips' frames are told before the scene's objects are updated.
void LegacyLevel::updateScene() {
    runFrameListeners();
    followHero();
    runUpdates();
}

void LegacyLevel::addParallax(const std::vector<ParallaxLayer>& layers) {
    parallax = make<Parallax>(0, 0, stage::designWidth, stage::designHeight);
    for (const auto& [name, x, shift] : layers) {
        auto* layer = layerLevel->find(name);
        parallax->addLayer(layer, x, layer->y, -shift, 0);
    }
    parallax->setX(heroPosition().x);
    // The target stays within one frame's walk of where the parallax is: with heroSpeed at 600, at
    // most 10 to either side. So a hero who comes out far away is followed gradually, without a
    // jump.
    parallax->setTarget([this] {
        const double pace = heroSpeed / GlobalParametrs::FPS;
        return stage::Point{std::clamp(heroPosition().x, parallax->getX() - pace, parallax->getX() + pace), 0};
    });
}
