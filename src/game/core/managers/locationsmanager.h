#pragma once

#include "stage/clip.h"
#include "stage/owner.h"

#include <vector>

/// What belongs to one part of the scene, hidden and shown together. An object that the level itself had hidden stays
/// hidden.
class LocationGroup {
public:
    void addObject(stage::DisplayObject* object) { objects_.push_back({object, object->visible}); }
    void hide();
    void show();
    bool shown() const { return shown_; }

private:
    struct Entry {
        stage::DisplayObject* object;
        bool visible;
    };
    std::vector<Entry> objects_;
    bool shown_ = true;
};

class LocationsManager {
public:
    explicit LocationsManager(stage::Owner& owner) : owner_(owner) {}
    LocationGroup* createLocation() { return owner_.make<LocationGroup>(); }

private:
    stage::Owner& owner_;
};

/// Clips that are stopped and hidden together; those that were playing go on when they're shown again.
class MovieClipLocationsManager {
public:
    void addObject(stage::Clip* clip) { clips_.push_back({clip, clip->visible, clip->playing()}); }
    void setVisible(bool visible);
    bool visible() const { return visible_; }

private:
    struct Entry {
        stage::Clip* clip;
        bool visible;
        bool playing;
    };
    std::vector<Entry> clips_;
    bool visible_ = true;
};
