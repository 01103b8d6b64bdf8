#pragma once

#include "stage/display.h"

#include <string>

/// The glow under a lamp; it hangs from a point of its top edge.
struct LampLightData {
    struct Range {
        double least, most;
        double random() const;
    };

    std::string image;
    double pivotX;
    Range small{0.7, 0.9}, large{1.1, 1.3};  ///< scales
    Range time{1.8, 3}, pause{0.4, 1.2};     ///< seconds

    static const LampLightData level4_2Blue, level4_2Yellow, level6;
};

/// Grows and shrinks slowly for ever.
class LampLight {
public:
    LampLight(stage::Container* layer, stage::Point position, const LampLightData& data);

private:
    void pulse(bool up);

    const LampLightData data_;
    stage::Image* imgLight_;
};
