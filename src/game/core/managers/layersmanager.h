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

    /// Sort objects lie below all others of their layer, those whose feet (y + shiftY) stand higher further back.
    void addSortObject(stage::Container* layer, stage::DisplayObject* object, double shiftY);
    void removeSortObject(stage::Container* layer, stage::DisplayObject* object);
    /// Once a frame, by the level.
    void sort();

private:
    struct SortObject {
        stage::DisplayObject* object;
        double shiftY;
    };
    static void sortLayer(stage::Container* layer, const std::vector<SortObject>& objects);

    std::map<std::string, stage::Container*> layers_;
    std::map<stage::Container*, std::vector<SortObject>> sortObjects_;
};
