#pragma once

#include "connect/signals.h"
#include "stage/display.h"

#include <functional>

namespace menu {

struct ButtonData {
    const char* name;
    double width, height;  ///< of the area that takes the touches
    const char* icon = nullptr;
};

/// An area with a picture that gives way when it's pressed.
class SimpleButton : public stage::Container {
public:
    explicit SimpleButton(const ButtonData& data);

    /// "click" when it's pressed. "mouse_over" whenever the pointer does something on it, "mouse_out" when it has left.
    SignalsManager signals;
    /// Asked at every press; one without an answer counts.
    std::function<bool()> isBlocked;

protected:
    stage::Container* containerContent;  ///< its pictures

private:
    void press();

    bool pressed_ = false;
};

/// Shows the hand while the pointer is on the object.
void useHandCursor(stage::DisplayObject& object);

}  // namespace menu
