#pragma once

#include "stage/display.h"
#include "stage/ease.h"

#include <string>

/// The glow under a lamp, which hangs from a point of its top edge, or around a window or a fire.
struct LampLightData {
    struct Range {
        double least, most;
        double random() const;
    };

    std::string image;
    double pivotX;
    Range small{0.7, 0.9}, large{1.1, 1.3};  ///< scales
    Range time{1.8, 3}, pause{0.4, 1.2};     ///< seconds
    stage::Ease style = ease::out;
    bool centred = false;

    /// A light that breathes around a size, by at most a part of it.
    static LampLightData breathing(const std::string& image, double scale, double shift);

    static const LampLightData level4_2Blue, level4_2Yellow, level6;
};

/// Grows and shrinks slowly for ever.
class LampLight {
public:
    LampLight(stage::Container* layer, stage::Point position, const LampLightData& data);

    stage::Image* const image;

private:
    void pulse(bool up);

    const LampLightData data_;
};
