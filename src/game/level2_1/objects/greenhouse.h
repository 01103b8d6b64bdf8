#pragma once

#include "game/level2_1/floor.h"

class ControlPanel;
class DoorLock;
class RoboGardener;

/// The middle floor: a locked greenhouse with a tomato, which two robots guard as they work. The hero carries the tomato
/// in his inventory once he has got past them.
class Greenhouse : public Floor {
public:
    Greenhouse();

    /// The lock has its number, and the hero may walk in.
    bool isOpen() const { return isOpen_; }

private:
    void addWater();
    stage::Story openDoor();
    stage::Story clearGlass();

    stage::Story useTomato();
    stage::Story takeTomato();
    stage::Story think();

    DoorLock* lock_;
    RoboGardener *frontRobot_, *backRobot_;
    ControlPanel* panel_;
    bool isOpen_ = false;
    bool tomatoTaken_ = false;
};
