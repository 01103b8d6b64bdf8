#pragma once

#include "game/core/gui/closeup.h"
#include "game/util/taps.h"
#include "game/util/wobble.h"

#include <array>

/// Three dials on the forest man's chest. Their right places can be seen in his book and in the notebook.
class ChestLock : public CloseUp {
public:
    ChestLock();
    bool isOpen() const { return open_; }

private:
    struct Dial {
        stage::Image* image;
        int position = 0;  ///< eighths of a turn
        Taps taps{};
    };
    stage::Story turn(Dial& dial);
    void judge();
    stage::Story open();

    std::array<Dial, 3> dials_{};
    stage::Image* shackle_;
    bool open_ = false;
    Wobble tug_;  ///< of its shackle, while it's shut
};
