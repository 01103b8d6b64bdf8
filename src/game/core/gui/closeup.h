#pragma once

#include "connect/signals.h"
#include "stage/display.h"
#include "stage/story.h"

#include <string>

/// Something of the scene seen from near, over the darkened scene: a console, a lock, a book. A tap beside it closes
/// it.
class CloseUp : public stage::Container {
public:
    /// State "state": "hide", "to_show", "show", "to_hide", and what else the thing does meanwhile, during which it
    /// can't be closed.
    SignalsManager signals;
    bool is(const std::string& state) const { return signals.getState("state") == state; }

    // Both wait for the end of the movement, and do nothing at a wrong time.
    stage::Story show();
    stage::Story hide();

protected:
    struct Look {
        stage::Point place;
        stage::Point hiddenShift{0, -100};  ///< from there it comes
        double hiddenScale = 1;
        double shadeAlpha = 0.8;
        std::string showSound{}, hideSound{};  ///< of the scene
    };
    CloseUp(stage::Container* layer, const Look& look);

private:
    const Look look_;
};
