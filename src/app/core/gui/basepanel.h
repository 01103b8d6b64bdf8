#pragma once

#include "connect/signals.h"
#include "stage/display.h"
#include "stage/owner.h"

namespace menu {

/// A screen of the menu, or a part of one, that comes and goes.
class BasePanel : public stage::Container {
public:
    BasePanel();

    /// State "state": "hide", "showing", "show" or "hiding".
    SignalsManager signals;
    bool is(const char* state) const { return signals.getState("state") == state; }

    /// Appears if it's hidden, and ends when it is there.
    stage::Story showAnim();
    /// Disappears if it's shown.
    stage::Story hideAnim();

protected:
    virtual stage::Story show() = 0;
    virtual stage::Story hide() = 0;
};

/// One that slides in from another place.
class SlidingPanel : public BasePanel {
protected:
    SlidingPanel(stage::Point showPosition, stage::Point hidePosition)
        : showPosition_(showPosition), hidePosition_(hidePosition) {}

    stage::Story show() override;
    stage::Story hide() override;

private:
    stage::Point showPosition_, hidePosition_;
};

/// A black quad around (0, 0) that covers the whole screen and takes all touches.
stage::Quad* makeBlackOver();

}  // namespace menu
