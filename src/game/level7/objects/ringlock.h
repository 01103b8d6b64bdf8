#pragma once

#include <algorithm>
#include <cmath>

/// The rules of the ring lock. Its six rings turn by themselves and are locked from the outer to the inner one.
namespace ringlock {

inline constexpr int rings = 6;
inline constexpr double reach = 10;  ///< a ring locks when it's less than this from its rest, in degrees

/// Radians in a frame, clockwise: each ring turns faster than the one around it, and the other way.
constexpr double speed(int ring) {
    return (ring % 2 ? -0.01 : 0.01) * (ring + 1);
}

/// How near a ring is to its rest: 0 from `reach` on, 1 within a degree.
inline double nearness(double degrees) {
    return (reach - std::clamp(std::abs(degrees), 1.0, reach)) / (reach - 1);
}

/// How its lamp shines at that angle, turning so many degrees in a frame: it rises while the ring runs towards its
/// rest, and is bright where the ring locks.
inline double light(double degrees, double speed) {
    constexpr double faint = 0.45, bright = 0.7, framesAhead = 30;
    if (const double near = nearness(degrees); near > 0) return bright + (1 - bright) * near;
    const double left = degrees * speed < 0 ? std::abs(degrees) : 360 - std::abs(degrees);
    return faint * std::max(0.0, 1 - left / std::abs(speed) / framesAhead);
}

/// The ring that the player must lock after a tap; `rings` when all are.
constexpr int next(int ring, bool locked) {
    return locked ? ring + 1 : std::max(ring - 1, 0);
}

}  // namespace ringlock
