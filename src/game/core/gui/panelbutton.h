#pragma once

#include "game/core/gui/popup.h"

class TouchableObject;

/// A button at the top of the screen, which slides in from above and out again.
class PanelButton : public PopUp {
public:
    // Its bus tells also "click", and the state "clicking": "true" while a press is seen.

    void show() { setShown(true); }
    void hide() { setShown(false); }

protected:
    explicit PanelButton(const std::string& iconName);

    stage::Image* icon;
    TouchableObject* touch;

private:
    void click();
};
