#pragma once

#include "game/core/gui/wallpanel.h"

#include <array>
#include <functional>
#include <utility>
#include <vector>

class Area;
class SimpleLift;

struct LiftConsoleData {
    int lowest;                       ///< the number of the lowest floor
    stage::Point besideLift, onLift;  ///< of the console and of its small copy, seen from the lift
    std::string pictures;             ///< the beginning of their keys, before "bg", "button" and "arrow"
    bool showsWrongFloors = false;    ///< for a moment
};

/// Chooses a floor next to the one where the lift stands. The lift's stations are the floors, from the lowest. A small
/// copy on the lift shows the same number.
class LiftConsole : public WallPanel {
public:
    /// `chosen` is called whenever the number has become that of a floor.
    LiftConsole(stage::Container* layer, SimpleLift& lift, LiftConsoleData data, std::function<void()> chosen);

    /// The area shows the console while the condition holds and the hero is free. It lies as seen from the lift, with
    /// which it goes.
    void openBy(Area* panel, std::function<bool()> condition);
    /// Of the floor whose number is seen; empty if there's no such floor.
    std::string station() const { return stationOf(number_); }

private:
    stage::Clip* addFace(stage::Container* face);
    stage::Image* addPart(stage::Container* face, const char* key, double y);
    void addButton(int step);
    void press(int step);
    void flipTo(int number);
    std::string stationOf(int number) const;
    /// The lift has come there.
    void setStation(const std::string& name);

    const LiftConsoleData data_;
    const std::function<void()> chosen_;
    SimpleLift& lift_;
    std::array<stage::Clip*, 2> digits_;
    std::vector<std::pair<stage::Image*, int>> ways_;  ///< arrows and buttons, with the floors that each goes up
    int floor_ = 0, number_ = 0;
};
