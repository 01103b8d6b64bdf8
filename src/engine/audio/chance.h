#pragma once

#include "stage/random.h"

#include <algorithm>
#include <vector>

struct RandomRange {
    double min = 0;
    double max = 0;

    double draw() const { return min + stage::random() * (max - min); }
};

/// Draws one of the variants by their `chance`, parts of `whole`. What the chances leave of it goes to the likeliest
/// variant. Null when there are none.
template <class Variant>
const Variant* choose(const std::vector<Variant>& variants, double whole = 100) {
    if (variants.empty()) return nullptr;
    double left = stage::random() * whole;
    for (const Variant& variant : variants)
        if ((left -= variant.chance) <= 0) return &variant;
    return &*std::ranges::max_element(variants, {}, &Variant::chance);
}
