#pragma once

#include "game/core/location.h"

#include <functional>

/// Hides what lies behind it until somebody can see that: the dark over rooms, the wall of a glass house.
class Veil {
public:
    Veil(stage::DisplayObject* cloth, std::function<bool()> lifted);
    /// The dark over some rooms of a floor, in the layer "darkness".
    Veil(Location& floor, const stage::Rect& rooms, std::function<bool()> seen);

    double time = 1;  ///< seconds that it takes to go or come

private:
    stage::DisplayObject* const cloth_;
    bool lifted_ = false;
    stage::TweenRef tween_;
};
