#pragma once

#include "stage/geometry.h"

#include <functional>

namespace stage {

class DisplayObject;

enum class TouchPhase {
    hover,  ///< the mouse moves over the object without a button
    began,
    moved,
    ended,
    left,  ///< the hovering mouse has gone to something else
};

/// One finger or the mouse. A touch belongs to the object on which it began.
struct Touch {
    int id = 0;  ///< 0 is the mouse
    TouchPhase phase = TouchPhase::hover;
    Point at;        ///< on the stage, in design pixels
    Point previous;  ///< where the last event of this touch was
    DisplayObject* target = nullptr;
    int tapCount = 0;        ///< 2 at the second tap of a double tap
    bool brokenOff = false;  ///< ended, but not by the player's letting go there: that's no click
};

using TouchListener = std::function<void(const Touch&)>;

/// Codes of the keys that aren't letters.
namespace key {
inline constexpr int escape = 27, space = 32, end = 35, left = 37, up = 38, right = 39, down = 40;
}

struct KeyEvent {
    int keyCode = 0;   ///< one of `key`; letters as their capital's code
    int charCode = 0;  ///< the letter itself, also while Ctrl is held; 0 for none
    bool alt = false, shift = false, ctrl = false;
};

}  // namespace stage
