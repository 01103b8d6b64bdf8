#pragma once

#include "game/core/gui/wallpanel.h"

#include <array>

/// Three number wheels, which open the greenhouse once they show its number. Its bus tells "refused" of another one.
class DoorLock : public WallPanel {
public:
    explicit DoorLock(stage::Container* layer);

    bool isSolved() const { return isSolved_; }

private:
    void addWheel(std::size_t place);
    stage::Story turn(stage::Clip* wheel);
    stage::Story judge();

    std::array<stage::Clip*, 3> wheels_;
    bool turning_ = false;
    int turns_ = 0;
    bool isSolved_ = false;
};
