#pragma once

#include "game/core/location.h"

struct FlaskStandData {
    const char *clip, *numbers;
    ActionSpot spot;
    stage::Point heroAt;
    bool toTheRight;  ///< of him
};

/// Shows one of six flasks and its number.
class FlaskStand {
public:
    static const FlaskStandData left, right;

    FlaskStand(Location& floor, const FlaskStandData& itsData);

    const FlaskStandData& data;

    bool canChange() const { return !changing_; }
    /// To the next one.
    stage::Story change();

private:
    stage::Clip *const flasks_, *const numbers_;
    int shown_ = 0;
    bool changing_ = false;
};
