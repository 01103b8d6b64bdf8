#pragma once

#include "stage/clock.h"
#include "stage/display.h"

/// Shows whoever touches a thing that it's loose.
class Wobble {
public:
    /// Swings the thing around its present angle, at first by this one; in radians.
    void start(stage::DisplayObject* thing, double angle);
    /// Puts it back at once, if it still swings.
    void settle();

private:
    stage::DisplayObject* thing_ = nullptr;
    double rest_ = 0;
    stage::TweenRef swing_;
};
