/*
 * Builds the colour matrix that mixes a picture towards one colour while each pixel's brightness
 * decides how much of it appears.
 */
#include "stage/filter.h"

namespace stage {

static constexpr float redPart = 0.299F, greenPart = 0.587F, bluePart = 0.114F;  // of a colour's brightness

void ColorFilter::tint(std::uint32_t color, double amount) {
    const float keep = static_cast<float>(1 - amount);
    matrix = {};
    for (std::size_t row = 0; row < 3; ++row) {
        const float part = static_cast<float>(amount * (color >> (16 - 8 * row) & 0xFF) / 255);
        matrix[row * 5] = part * redPart;
        matrix[row * 5 + 1] = part * greenPart;
        matrix[row * 5 + 2] = part * bluePart;
        // The diagonal 0, 6, 12 already holds a tint factor, hence the addition.
        matrix[row * 6] += keep;
    }
    matrix[18] = 1;
}

}  // namespace stage
