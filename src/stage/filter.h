#pragma once

#include "stage/texture.h"

#include <array>
#include <cstdint>
#include <memory>

namespace stage {

/// Changes the finished picture of an object.
class Filter {
public:
    virtual ~Filter() = default;
};

/// Colour matrix: four rows (red, green, blue, alpha) of five factors, the last one an offset from 0 to 1.
class ColorFilter : public Filter {
public:
    std::array<float, 20> matrix{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};
    /// Mixes the picture with one colour of the same brightness; amount from 0 to 1.
    void tint(std::uint32_t color, double amount);
};

/// Draws each pixel from a place moved by the map's red part: (red - 128) * strength / 256.
class DisplacementFilter : public Filter {
public:
    std::shared_ptr<Texture> map;  ///< repeats
    double mapX = 0, mapY = 0;     ///< where the map's corner lies, in the object's coordinates
    double strengthX = 0, strengthY = 0;
};

}  // namespace stage
