/*
 * Keeps a tree of named containers and reorders chosen children in them by the height of their
 * feet. Objects are registered per layer, and each call of sort reads their present y and moves
 * those that are out of place.
 */
#include "game/core/managers/layersmanager.h"

#include "game/core/words.h"
#include "stage/log.h"

#include <algorithm>

stage::Container* LayersManager::add(const std::string& key, const std::string& parent) {
    stage::Container* below = getLayer(parent);
    if (!below) {
        stage::report("layer", "\"" + key + "\" has no parent \"" + parent + "\"");
        // The constructor puts "root" in the map, so there is a layer to fall back on.
        below = layers_["root"];
    }
    auto* layer = below->add(make<stage::Container>());
    layer->name = key;
    return layers_[key] = layer;
}

stage::Container* LayersManager::getLayer(const std::string& key) const {
    const auto layer = layers_.find(key);
    return layer == layers_.end() ? nullptr : layer->second;
}

void LayersManager::addSortObject(stage::Container* layer, stage::DisplayObject* object, double shiftY) {
    sortObjects_[layer].push_back({object, shiftY});
}

void LayersManager::removeSortObject(stage::Container* layer, stage::DisplayObject* object) {
    auto& objects = sortObjects_[layer];
    const auto found = std::find_if(objects.begin(), objects.end(), [=](const auto& o) { return o.object == object; });
    if (found != objects.end()) objects.erase(found);
}

void LayersManager::sort() {
    for (const auto& [layer, objects] : sortObjects_) sortLayer(layer, objects);
}

void LayersManager::sortLayer(stage::Container* layer, const std::vector<SortObject>& objects) {
    struct Placed {
        stage::DisplayObject* object;
        int foot;
    };
    // Kept between calls to reuse its memory; each call starts by clearing it.
    static std::vector<Placed> placed;
    placed.clear();
    for (const SortObject& o : objects)  // one that isn't in the layer may be gone for good
        if (layer->indexOf(o.object) >= 0) placed.push_back({o.object, static_cast<int>(o.object->y + o.shiftY)});
    if (placed.size() < 2) return;
    std::stable_sort(placed.begin(), placed.end(), [](const Placed& a, const Placed& b) { return a.foot < b.foot; });
    // Going upwards, the places below i are already right. With children A, B, C and feet of 300
    // for A and 200 for B, B is inserted at 0, A then fits at 1, and the unsorted C stays above.
    for (std::size_t i = 0; i < placed.size(); ++i)
        if (layer->children()[i] != placed[i].object) layer->insert(placed[i].object, i);
}
