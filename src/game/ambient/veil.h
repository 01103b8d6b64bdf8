#pragma once

#include "stage/display.h"
#include "stage/owner.h"

#include <functional>

/// Hides what lies behind it until somebody can see that: the dark over rooms, the wall of a glass house.
class Veil {
public:
    Veil(stage::DisplayObject* cloth, std::function<bool()> lifted);

    double time = 1;  ///< seconds that it takes to go or come

private:
    stage::DisplayObject* const cloth_;
    bool lifted_ = false;
    stage::TweenRef tween_;
};
