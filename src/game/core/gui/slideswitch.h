#pragma once

#include "stage/display.h"
#include "stage/ease.h"

#include <string>

/// Slides to the right, where its blue dot turns white, when it's on.
class SlideSwitch : public stage::Container {
public:
    /// `travel` is the whole way, around the centre. The pictures are `dots` + "blue" and "white".
    SlideSwitch(stage::Container* layer, stage::Point centre, double travel, const std::string& dots, bool on);

    void slide(bool on, double seconds, stage::Ease style = ease::linear);

private:
    const double offX_, onX_;
    stage::Image *blue_, *white_;
};
