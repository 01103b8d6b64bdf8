#pragma once

#include "game/core/gui/closeup.h"

#include <array>
#include <cstdint>

class Stove;
class TouchableObject;

/// Three stoves heat three flasks, whose colours follow their temperature. Each must have its own at the same time. A
/// lever cools them all.
class MinigameLab : public CloseUp {
public:
    MinigameLab();

    /// Of the left, centre and right flask when it's solved.
    static constexpr std::array<std::uint32_t, 3> solution{0xEDED14, 0xEC111C, 0x0CEAEA};
    /// It says so, closes by itself and stays solved. Until then the player can leave and come back.
    bool isSolved() const { return isSolved_; }

private:
    void update();
    bool isWarm() const;
    stage::Story cool();
    stage::Story swingLever();
    stage::Story complete();

    std::array<Stove*, 3> stoves_{};
    std::array<stage::Image*, 3> ticks_{};  ///< beside the flasks, when all are right
    stage::Image* lever_;
    TouchableObject* leverTouch_;
    bool isSolved_ = false;
};
