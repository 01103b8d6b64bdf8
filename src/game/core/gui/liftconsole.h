#pragma once

#include "game/core/gui/wallpanel.h"

#include <array>
#include <functional>

struct LiftConsoleData {
    int lowest, highest;              ///< the floors' numbers
    stage::Point besideLift, onLift;  ///< of the console and of its small copy, seen from the lift
    std::string pictures;             ///< the beginning of their keys, before "bg", "button" and "arrow"
    bool showsWrongFloors = false;    ///< for a moment
};

/// Chooses a floor next to the one where the lift stands. A small copy on the lift shows the same number.
class LiftConsole : public WallPanel {
public:
    /// `chosen` is called whenever the number has become that of a floor.
    LiftConsole(stage::Container* layer, stage::Container& lift, LiftConsoleData data, std::function<void()> chosen);

    int number() const { return number_; }
    /// The lift has come to this floor.
    void setFloor(int floor);

private:
    stage::Clip* addFace(stage::Container* face);
    stage::Image* addPart(stage::Container* face, const char* key, double y);
    void addButton(int step);
    void press(int step);
    void flipTo(int number);

    const LiftConsoleData data_;
    const std::function<void()> chosen_;
    stage::Container& lift_;
    std::array<stage::Clip*, 2> digits_;
    int floor_ = 0, number_ = 0;
};
