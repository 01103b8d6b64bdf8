#pragma once

#include "game/core/gui/popup.h"

#include <array>
#include <string>
#include <vector>

class Area;
class MagnetCrane;

/// Shows how much energy the crane has.
class EnergyBattery : public stage::Container {
public:
    EnergyBattery();
    void setEnergy(double energy);

private:
    std::array<stage::Image*, 7> units_{};  ///< from the bottom
    int lit_;
};

/// The crane's screen: red and locked at first, then green.
class ConsoleScreen : public stage::Container {
public:
    ConsoleScreen();
    stage::Story unlock();

    EnergyBattery* const battery;

private:
    stage::Image *red_, *green_;
    stage::Clip *awake_, *lock_;
};

/// The crane's console. The player draws a stroke over its nine dots: one unlocks it, four others give orders. The
/// same screen is seen small in the booth.
class MinigameMagnet : public PopUp {
public:
    MinigameMagnet(stage::Container* layer, stage::Container* booth, MagnetCrane& crane);

    /// Shows the console until the player taps beside it.
    stage::Story used();

    static constexpr int dots = 9;
    /// Where they lie on the screen, three in a row.
    static constexpr stage::Point dotPlace(int dot) { return {(dot % 3 - 1) * 63.0, (dot / 3 - 1) * 63.0}; }

private:
    void take(const stage::Touch& touch);
    void select(int dot);
    void endStroke();
    void order(const std::string& stroke);
    struct Order;
    static const Order orders[];
    void give(const Order& order);

    MagnetCrane& crane_;
    ConsoleScreen *large_, *small_;
    std::array<stage::Image*, dots> rings_{};
    Area* beside_;
    bool unlocked_ = false;
    const Order* next_ = nullptr;  ///< drawn while the crane was busy

    int finger_ = -1;     ///< that draws the stroke, or -1
    std::string stroke_;  ///< the dots' numbers
    std::vector<stage::Quad*> lines_;
};
