#pragma once

#include "connect/signals.h"
#include "stage/display.h"

namespace menu {

/// A vertical slider: 1 at the top, 0 at the bottom.
class SimpleSlider : public stage::Container {
public:
    SimpleSlider();

    /// "mouse_over" while the pointer is on it or holds it, "mouse_out" when it has left or let go. "value_change" with
    /// the value.
    SignalsManager signals;

    void setValue(double value);

private:
    void takeTouch(const stage::Touch& touch);

    stage::Image* dot_;
    bool dragged_ = false;
};

}  // namespace menu
