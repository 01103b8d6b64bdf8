#pragma once

#include "game/core/gui/smallpanel.h"
#include "game/level4_2/objects/mushroom.h"

#include <functional>

class Location;

/// The panel of the conveyor: three mushrooms, of which those can be chosen that the hero has with him.
class ConsoleSelectMush : public SmallPanel {
public:
    /// The panel goes when one is chosen.
    ConsoleSelectMush(Location& factory, std::function<void(Mushroom)> chosen);

private:
    void addCell(Mushroom mushroom, double x);
    void choose(stage::Container* cell, Mushroom mushroom);

    const std::function<void(Mushroom)> chosen_;
};
