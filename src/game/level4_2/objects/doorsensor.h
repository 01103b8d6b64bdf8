#pragma once

#include "stage/geometry.h"
#include "stage/story.h"

#include <string>

class Location;

/// A card reader on the wall beside a door.
class DoorSensor {
public:
    DoorSensor(Location& place, stage::Point at);

    /// The hero walks there and holds his card to it, until he's seen again.
    stage::Story tobrinUseCard(std::string sound);

private:
    Location& place_;
    const stage::Point heroPlace_;
};
