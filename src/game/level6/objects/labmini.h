#pragma once

#include "game/core/level.h"

#include <array>
#include <cstdint>

/// The three flasks on the bench in the scene, white at first.
class LabMini : public stage::Container {
public:
    LabMini(stage::Container* layer, stage::Point at);

    /// The liquids turn into these colours, from the left to the right.
    void tweenColors(const std::array<std::uint32_t, 3>& colours, double seconds);

private:
    std::array<stage::Image*, 3> liquids_{};
    std::array<stage::TweenRef, 3> tweens_{};
};
