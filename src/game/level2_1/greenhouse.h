#pragma once

#include "game/level2_1/floor.h"

class DoorLock;
class PopUp;
class RoboGardener;

/// The middle floor: a locked greenhouse with a tomato, which a robot guards as it works. The hero carries the tomato
/// in his inventory once he has got past it.
class Greenhouse : public Floor {
public:
    Greenhouse();

    /// The lock has its number, and the hero may walk in.
    bool isOpen() const { return isOpen_; }
    /// Closes the lock, which hangs before the sign.
    void closeLock();

private:
    void useLock();
    std::function<void(bool)> waterSwitch() const;
    stage::Story openDoor();
    stage::Story clearGlass();

    stage::Story useTomato();
    stage::Story takeTomato();
    stage::Story think(std::string thing);

    DoorLock* lock_;
    RoboGardener *frontRobot_, *backRobot_;
    bool knowsLock_ = false;
    bool isOpen_ = false;
    bool tomatoTaken_ = false;
};
