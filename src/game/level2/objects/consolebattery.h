#pragma once

#include "game/core/gui/smallpanel.h"

#include <vector>

class Area;

/// The lever that gives the station its power. It's seen twice: small on the wall, and large when the player opens it.
class ConsoleBattery : public SmallPanel {
public:
    ConsoleBattery(stage::Container* panels, stage::Container* wall);

    /// Waits until the player has thrown the lever and the panel goes.
    stage::Story thrown();
    bool isThrown() const { return isThrown_; }

private:
    struct View {
        stage::Image* lever;
        std::vector<stage::Image*> red, green;
    };
    void addView(stage::Container* to);
    stage::Story turnGreen(View view);

    std::vector<View> views_;
    Area* area_;
    bool isThrown_ = false;
};
