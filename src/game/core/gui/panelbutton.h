#pragma once

#include "connect/signals.h"
#include "stage/display.h"

class TouchableObject;

/// A button at the top of the screen, which slides in from above and out again.
class PanelButton : public stage::Container {
public:
    /// Signal "click". State "state": "hide", "to_show", "show" or "to_hide"; "clicking": "true" while a press is seen.
    SignalsManager signals;

    void show() { goTo("show"); }
    void hide() { goTo("hide"); }

protected:
    explicit PanelButton(const std::string& iconName);

    stage::Image* icon;
    TouchableObject* touch;

private:
    void goTo(const char* state);
    void move();
    void click();

    std::string wanted_ = "hide";
};
