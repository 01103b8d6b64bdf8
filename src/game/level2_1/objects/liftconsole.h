#pragma once

#include "game/level2_1/objects/wallpanel.h"

#include <array>

/// Chooses a floor next to the one where the lift stands. A small copy on the lift shows the same number.
class LiftConsole : public WallPanel {
public:
    /// `chosen` is called whenever the number has become that of a floor.
    LiftConsole(stage::Container* layer, stage::Container& lift, std::function<void()> chosen);

    int number() const { return number_; }
    /// The lift has come to this floor.
    void setFloor(int floor);

private:
    stage::Clip* addFace(stage::Container* face);
    void addButton(int step);
    void press(int step);
    void flipTo(int number);

    const std::function<void()> chosen_;
    stage::Container& lift_;
    std::array<stage::Clip*, 2> digits_;
    int floor_ = 0, number_ = 0;
};
