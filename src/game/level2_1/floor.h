#pragma once

#include "game/core/location.h"
#include "game/level2_1/scene.h"

/// One floor of the station. While the hero is on another one it lies in the dark.
class Floor : public Location {
public:
    explicit Floor(const scene::FloorPlan& floorPlan);

    const scene::FloorPlan& plan;

    stage::Wait darkened();
    stage::Wait lighted();

protected:
    stage::Story glow(scene::Glow light);
    /// Opens the door whenever the hero is near, and closes it behind him.
    void serve(const scene::DoorPlan& door);

private:
    stage::Container* cover_;  ///< what is seen of it from the next floor
};
