#pragma once

#include "stage/display.h"

#include <map>
#include <string>
#include <vector>

/// The level's layers by name, and the order of depth in them.
class LayersManager {
public:
    explicit LayersManager(stage::Container* root) : layers_{{"root", root}} {}

    /// Makes an empty layer on top of the others in its parent.
    stage::Container* add(const std::string& key, const std::string& parent = "root");
    stage::Container* getLayer(const std::string& key) const;  ///< null when there's none

    /// Objects with a lower foot (y + shiftY) lie further back.
    void addSortObject(stage::Container* layer, stage::DisplayObject* object, double shiftY);
    void removeSortObject(stage::Container* layer, stage::DisplayObject* object);
    /// Puts the layer's sort objects below all its others, in the order of depth.
    void sortLayer(stage::Container* layer);

private:
    struct SortObject {
        stage::DisplayObject* object;
        double shiftY;
    };
    std::map<std::string, stage::Container*> layers_;
    std::map<stage::Container*, std::vector<SortObject>> sortObjects_;
};
