#pragma once

#include "game/core/gui/closeup.h"
#include "stage/clip.h"

#include <array>

class Circle;
class SingleSound;

/// The ring lock of the electric block. A carriage waits at one ring: a tap while the ring's lamp shines there locks
/// the ring and sends the carriage on to the next one; a tap at a wrong time frees the ring before it. The last one
/// bursts the core.
class Minigame : public CloseUp {
public:
    Minigame();

    /// It's unlocked: the next time that it's opened it starts to work.
    void setReady() { ready_ = true; }
    bool isReady() const { return ready_; }
    bool isSolved() const { return isSolved_; }

    stage::Story splash();

private:
    void build();
    void buildRings();

    stage::Story activate();
    void tap(bool onButton);
    void refuseWithoutPower();
    stage::Story turnKey();
    void showLocked();
    void hum(bool on);

    bool ready_ = false, works_ = false, isSolved_ = false;
    std::array<Circle*, 6> circles_{};
    int ring_ = 0;  ///< where the carriage is

    stage::Container *sensorGroup_, *ringGroup_, *button_;
    std::array<stage::Clip*, 3> sensors_{};
    stage::Clip *loading_, *core_, *praise_;
    stage::Image *darkGlass_, *carriage_, *buttonOff_, *buttonOn_;
    SingleSound* const hum_;
    const double humVolume_;
};
