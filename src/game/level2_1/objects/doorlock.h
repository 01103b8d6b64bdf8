#pragma once

#include "game/core/gui/wallpanel.h"

#include <array>

/// Three number wheels, which open the greenhouse once they show its number.
class DoorLock : public WallPanel {
public:
    explicit DoorLock(stage::Container* layer);

    bool isSolved() const { return isSolved_; }

private:
    void addWheel(std::size_t place);
    stage::Story turn(stage::Clip* wheel);

    std::array<stage::Clip*, 3> wheels_;
    bool turning_ = false;
    bool isSolved_ = false;
};
