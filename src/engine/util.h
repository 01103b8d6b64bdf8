#pragma once

#include "stage/display.h"
#include "stage/owner.h"

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace stage {
class Film;
}

/// Moves a display object and waits for the end.
stage::Wait tweened(stage::DisplayObject* object, double seconds, const stage::TweenParams& params);

/// Numbers, angles and effects that menus and levels share. Screen angles grow clockwise from the right, since y grows
/// downward.
namespace Util {

inline constexpr double TO_RADIANS = std::numbers::pi / 180;
inline constexpr double TO_DEGREES = 180 / std::numbers::pi;
inline constexpr double PI_2 = 2 * std::numbers::pi;

int randomRangeInt(int lower, int upper);              ///< both included
double randomRangeNumber(double lower, double upper);  ///< without upper
/// An empty list gives T{}.
template <class T>
T rendomElement(const std::vector<T>& elements) {
    if (elements.empty()) return T{};
    return elements[static_cast<std::size_t>(randomRangeInt(0, static_cast<int>(elements.size()) - 1))];
}

/// Takes any one out of a list that isn't empty.
template <class T>
T takeAnyElement(std::vector<T>& elements) {
    const auto place = elements.begin() + randomRangeInt(0, static_cast<int>(elements.size()) - 1);
    T taken = std::move(*place);
    elements.erase(place);
    return taken;
}

double angle(stage::Point from, stage::Point to, bool norm = true);  ///< radians; norm: from 0 to 2π
double normalizeAngle(double radians);                               ///< one turn nearer to 0 to 2π
double normalizeDegAngle(double degrees);                            ///< one turn nearer to -180 to 180
/// The turn in degrees, at most `most`, that brings a rotation toward the direction from a to b.
double getRotAngle(stage::Point a, stage::Point b, double rotation, double most);
stage::Point getMoveVector(double length, double degrees);
/// Turns a point about a pivot, counter-clockwise as seen on the screen.
stage::Point rotatePointDeg(stage::Point point, stage::Point pivot, double degrees);
/// The scale of an actor between topY, far away, and botY, near.
double getActorScaleYK(double botY, double topY, double y, double minScale, double maxScale);

/// Calls f, with the touch or nothing, whenever the object is pressed, until f returns true.
template <class F>
void setOnClick(stage::DisplayObject& object, F f) {
    object.onTouch([f = std::move(f), ended = false](const stage::Touch& touch) mutable {
        if (ended || touch.phase != stage::TouchPhase::began) return;
        const auto call = [&] {
            if constexpr (std::is_invocable_v<F&>)
                return f();
            else
                return f(touch);
        };
        if constexpr (std::is_same_v<decltype(call()), bool>)
            ended = call();
        else
            call();
    });
}

/// Shakes the object with `count` quick moves. Its position stays free: it may be placed elsewhere meanwhile.
void jolt(stage::Owner& owner, stage::DisplayObject& object, int count, int shiftMin, int shiftMax);
/// Lets the object shimmer, as through hot air that drifts downward at `speed` pixels a second.
void addDistortionTo(stage::Owner& owner, stage::DisplayObject& target, double strengthX = 5, double strengthY = 5,
                     double speed = 20);
/// Plays a film, which comes onto the layer with its first picture. At its end it's closed before `then` is called.
stage::Film* playVideo(stage::Owner& owner, stage::Container& layer, stage::Point at, const std::string& path,
                       std::function<void()> then = nullptr, bool isBack = true);

}  // namespace Util
