#pragma once

#include <cstdint>

/// Nine lights in three columns; a tap switches one.
struct FlyRobotLights {
    static constexpr int count = 9;
    static constexpr std::uint32_t wakeUp = 1 << 0 | 1 << 2 | 1 << 4 | 1 << 6;

    std::uint32_t lit = 0;  ///< a bit each, column by column

    void tap(int cell) { lit ^= 1U << cell; }
    bool isLit(int cell) const { return lit >> cell & 1; }
    bool wakes() const { return lit == wakeUp; }
};
