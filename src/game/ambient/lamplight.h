#pragma once

#include "stage/display.h"

#include <string>

/// The glow under a lamp; it hangs from a point of its top edge.
struct LampLightData {
    std::string image;
    double pivotX;

    static const LampLightData level4_2Blue, level4_2Yellow, level5, level6;
};

/// Grows and shrinks slowly for ever.
class LampLight {
public:
    LampLight(stage::Container* layer, stage::Point position, const LampLightData& data);

private:
    void pulse(bool up);

    stage::Image* imgLight_;
};
