#pragma once

#include <string>

/// What the greenhouse grows. In the inventory they are called "mushroom_" + name.
enum class Mushroom { blue, brown, violet };

inline constexpr Mushroom mushrooms[] = {Mushroom::blue, Mushroom::brown, Mushroom::violet};

inline std::string nameOf(Mushroom mushroom) {
    constexpr const char* names[] = {"blue", "brown", "violet"};
    return names[static_cast<int>(mushroom)];
}
inline std::string itemOf(Mushroom mushroom) {
    return "mushroom_" + nameOf(mushroom);
}
/// The hero has one with him.
bool carries(Mushroom mushroom);
