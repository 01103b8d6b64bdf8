/*
 * Lists the five herbs and counts them. The enum's order is also that of the names and the counts,
 * so all must change together.
 */
#pragma once

#include <array>
#include <string>

enum class Herb { violet, orange, green, red, yellow };
inline constexpr std::array allHerbs{Herb::violet, Herb::orange, Herb::green, Herb::red, Herb::yellow};
inline constexpr int mostHerbs = 6;  ///< of each

inline std::string nameOf(Herb herb) {
    return std::array{"violet", "orange", "green", "red", "yellow"}.at(static_cast<std::size_t>(herb));
}

/// How many of each the forest man's bundle holds.
class Herbs {
public:
    // Callers change the count through this reference and keep it from 0 to mostHerbs themselves.
    int& operator[](Herb herb) { return counts_.at(static_cast<std::size_t>(herb)); }

private:
    std::array<int, allHerbs.size()> counts_{2, 3, 0, 1, 1};
};
