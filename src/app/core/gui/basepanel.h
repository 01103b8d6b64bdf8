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

/// Black around (0, 0) that covers the whole screen and takes all touches.
class BlackOver : public stage::Quad {
public:
    static constexpr double fadeTime = 1.5;

    BlackOver();
    stage::Story lift();  ///< fades away
    stage::Story fall();  ///< and comes back
};

/// How dark it is behind what lies over everything, and in what time it gets so.
inline constexpr double dimness = 0.6, dimTime = 0.4;

}  // namespace menu
