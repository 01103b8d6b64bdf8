#pragma once

#include "game/core/gui/popup.h"
#include "game/util/taps.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

/// Four wheels with symbols, on which a locker's code is set.
class LockerConsole : public PopUp {
public:
    /// `turned` is called when a wheel rests again.
    LockerConsole(stage::Container* layer, std::function<void()> turned);

    /// Shows the number of another locker, or none for 0, with the wheels at their start.
    void askFor(int locker) { wanted_ = locker; }

    int locker() const { return locker_; }  ///< the last one that it has asked for
    std::string password() const;           ///< a digit for each wheel, from 0 to 3

private:
    struct Wheel {
        std::vector<stage::Image*> symbols;
        std::size_t symbol;
        Taps taps{};
    };
    void addWheel(std::size_t n);
    stage::Story turn(Wheel& wheel);
    stage::Story serve();
    void reset();

    const std::function<void()> turned_;
    std::vector<stage::Image*> numbers_;
    std::array<Wheel, 4> wheels_;
    int wanted_ = 0, locker_ = 0;
};
