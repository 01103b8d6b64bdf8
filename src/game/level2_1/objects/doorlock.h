#pragma once

#include "game/core/gui/wallpanel.h"
#include "game/util/taps.h"

#include <array>

/// Three number wheels, which open the greenhouse once they show its number. Its bus tells "refused" of another one.
class DoorLock : public WallPanel {
public:
    explicit DoorLock(stage::Container* layer);

    bool isSolved() const { return isSolved_; }

private:
    void addWheel(std::size_t place);
    stage::Story turn(std::size_t place);
    bool rests() const;
    stage::Story judge();

    std::array<stage::Clip*, 3> wheels_;
    std::array<Taps, 3> taps_{};
    int turns_ = 0;
    bool isSolved_ = false;
};
