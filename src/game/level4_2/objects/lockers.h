#pragma once

#include "game/core/gui/closeup.h"
#include "stage/clip.h"

#include <array>
#include <string>

class Location;

/// A wall of lockers. Four of them open by a code of four symbols, one at a time, and one holds the gas mask. A small
/// copy in the room shows the same.
class Lockers : public CloseUp {
public:
    explicit Lockers(Location& room);

    /// The gas mask went into the inventory, as "gasmask".
    bool maskTaken() const { return maskTaken_; }

private:
    bool maskTaken_ = false;
};
