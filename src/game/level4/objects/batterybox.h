#pragma once

#include "game/core/gui/closeup.h"
#include "stage/clip.h"

#include <string>
#include <vector>

/// The panel in the sleeping robot. Its cover comes off with the key, then it takes four batteries.
class BatteryBox : public CloseUp {
public:
    BatteryBox();

    static constexpr const char* colours[] = {"blue", "green", "orange", "purple"};
    bool isOpen() const { return isOpen_; }
    bool isActive() const { return isActive_; }  ///< it has all batteries

    /// Turns the key and takes the cover off.
    stage::Story open();
    /// Puts batteries in, one after the other. With the last one the box closes for good.
    stage::Story insert(std::vector<std::string> batteries);

private:
    struct Slot {
        std::string colour;
        stage::Image *battery, *redLamp, *greenLamp;
        bool full = false;
    };
    void addSlot(const std::string& colour, double x);
    stage::Story fill(Slot& slot, double delay);
    stage::Story powerUp();

    std::vector<Slot> slots_;
    stage::Clip* power_;
    stage::Container* cover_;
    stage::Clip* key_;
    bool isOpen_ = false;
    bool isActive_ = false;
};
