#include "stage/filter.h"

#include <cmath>
#include <numbers>

namespace stage {

static constexpr float redPart = 0.299F, greenPart = 0.587F, bluePart = 0.114F;  // of a colour's brightness

ColorFilter::ColorFilter() : matrix{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0} {}

void ColorFilter::tint(std::uint32_t color, double amount) {
    const float keep = static_cast<float>(1 - amount);
    std::array<float, 20> mix{};
    for (std::size_t row = 0; row < 3; ++row) {
        const float part = static_cast<float>(amount * (color >> (16 - 8 * row) & 0xFF) / 255);
        mix[row * 5] = part * redPart;
        mix[row * 5 + 1] = part * greenPart;
        mix[row * 5 + 2] = part * bluePart;
        mix[row * 6] += keep;
    }
    mix[18] = 1;
    concat(mix);
}

void ColorFilter::adjustSaturation(double change) {
    const float keep = static_cast<float>(change + 1), grey = 1 - keep;
    const float r = grey * redPart, g = grey * greenPart, b = grey * bluePart;
    concat({r + keep, g, b, 0, 0, r, g + keep, b, 0, 0, r, g, b + keep, 0, 0, 0, 0, 0, 1, 0});
}

void ColorFilter::adjustBrightness(double change) {
    const float more = static_cast<float>(change);
    concat({1, 0, 0, 0, more, 0, 1, 0, 0, more, 0, 0, 1, 0, more, 0, 0, 0, 1, 0});
}

void ColorFilter::adjustContrast(double change) {
    const float k = static_cast<float>(change + 1), offset = (1 - k) / 2;
    concat({k, 0, 0, 0, offset, 0, k, 0, 0, offset, 0, 0, k, 0, offset, 0, 0, 0, 1, 0});
}

void ColorFilter::adjustHue(double change) {
    const float c = static_cast<float>(std::cos(change * std::numbers::pi));
    const float s = static_cast<float>(std::sin(change * std::numbers::pi));
    const float r = redPart, g = greenPart, b = bluePart;
    // A turn around the grey axis that keeps the brightness.
    concat({r + c * (1 - r) - s * r,
            g - c * g - s * g,
            b - c * b + s * (1 - b),
            0,
            0,  //
            r - c * r + s * (r * r + b * (1 - r)) / g,
            g + c * (1 - g) + s * (r - b),
            b - c * b - s * (r * (1 - b) + b * b) / g,
            0,
            0,  //
            r - c * r - s * (1 - r),
            g - c * g + s * g,
            b + c * (1 - b) + s * b,
            0,
            0,  //
            0,
            0,
            0,
            1,
            0});
}

void ColorFilter::concat(const std::array<float, 20>& next) {
    const std::array<float, 20> first = matrix;
    for (std::size_t row = 0; row < 20; row += 5)
        for (std::size_t column = 0; column < 5; ++column) {
            float sum = column == 4 ? next[row + 4] : 0;
            for (std::size_t k = 0; k < 4; ++k) sum += next[row + k] * first[k * 5 + column];
            matrix[row + column] = sum;
        }
}

}  // namespace stage
