#pragma once

#include "game/core/level.h"

/// The magnet of the crane carries scrap from the right to the left, without end. When it has been called, it stops at
/// the platform on its next way back and waits there for a while. One ride is more than it can bear.
class Magnet : public stage::Container {
public:
    explicit Magnet(stage::Container* layer);

    void call() { called = true; }
    bool isCalled() const { return called; }  ///< until it has left the platform
    bool isWaiting() const { return waiting; }
    /// It stays at the platform until the ride, however long the passengers take.
    void hold() { held = true; }
    /// Carries the hero and the robot from the platform to the pipe. They are hidden meanwhile.
    stage::Story ride();
    double progress() const;  ///< of the ride, from 0 to 1

private:
    stage::Story work();
    stage::Story waitForPassengers();
    stage::Wait moveTo(double target, double speed);
    void takeScrap();
    stage::Story loseScrap();
    stage::Story sway();

    stage::Story swing();
    stage::Story breakDown();
    stage::Story spark();
    stage::Story loseThings();
    void lose(const std::string& item, stage::Clip* falling);

    std::vector<stage::Clip*> splashes;
    stage::Clip *lostCard, *lostGasmask;
    stage::Image *intact, *broken;
    stage::Container* load;  ///< what hangs below
    stage::Clip* passengers;
    std::vector<stage::Image*> scraps;
    stage::Clip* glow;

    bool called = false, waiting = false, held = false;
    bool struck = false;
    double brakingWay = 0;  ///< once it's broken
};
