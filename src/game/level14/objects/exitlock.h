/*
 * Declares the close-up lock, which keeps a digit and the waiting taps for each wheel; isSolved
 * turns true shortly before the close-up hides.
 */
#pragma once

#include "game/core/gui/closeup.h"
#include "game/util/taps.h"
#include "stage/clip.h"

#include <array>

/// Six number wheels, which open the exit.
class ExitLock : public CloseUp {
public:
    ExitLock();

    bool isSolved() const { return solved_; }

private:
    struct Wheel {
        stage::Clip* digits;
        int digit = 0;
        Taps taps{};
    };
    void addWheel(std::size_t place);
    stage::Story roll(Wheel& wheel);
    void judge();
    stage::Story open();

    // The tap handlers hold references to these wheels, so they have to stay in place.
    std::array<Wheel, 6> wheels_{};
    bool solved_ = false;
};
