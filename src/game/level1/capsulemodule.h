#pragma once

#include "connect/signals.h"
#include "game/util/taps.h"
#include "stage/clip.h"
#include "stage/story.h"

#include <string>

/// A column of eight capsules, which rolls up and down behind its window. "rolled" on its bus: it stands again.
class CapsuleModule : public stage::Container {
public:
    /// `pictures` names them from the top, each by one character; '*' is the hero's.
    CapsuleModule(stage::Container* layer, double x, std::string_view pictures, std::string moveSound = "");

    SignalsManager signals;
    stage::Container* const capsules;  ///< rolls with them
    stage::Clip* heroCapsule = nullptr;
    bool locked = false;  ///< doesn't roll

    static constexpr int lowest = 1, highest = 6;
    int position() const { return position_; }
    /// One capsule up (1) or down (-1). False if it's locked or at its end.
    bool roll(int step);

    /// Far above, as long as the hall sleeps.
    void hideAway();
    stage::Wait slideIn();

private:
    stage::Story follow();

    std::string moveSound_;
    int position_ = 3;
    Taps taps_;
};
