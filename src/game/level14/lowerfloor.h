#pragma once

#include "game/level14/floor.h"

class Computer;
class ExitLock;
class FlaskStand;
class OSSplashScreen;
class Pot;
class ProfCall;

/// Where the dryad lets plants grow and the professor calls on the big screen. The exit has a lock with a number.
class LowerFloor : public Floor {
public:
    explicit LowerFloor(Game& base);

    /// The exit's lock gets current from the computer, once that is on.
    void currentComes();
    /// There's only one.
    void pickBerry();

private:
    void addComputer();
    void addActions();

    // The plants.
    stage::Story useBerryPot();
    stage::Story grow(Pot& pot);
    stage::Story takeBerry();

    // The computer.
    stage::Story switchPowerOn();
    stage::Story professorCalls();
    stage::Story lightExit();

    // The exit.
    stage::Story useExit();
    stage::Story useLock();
    stage::Story openExit();
    stage::Story leave();

    Pot *berryPot, *flowerPot;
    FlaskStand *rightFlasks, *leftFlasks;
    Computer* computer;
    OSSplashScreen* splash;
    ProfCall* call;
    ExitLock* lock;
    Area* exit;

    bool berryTaken = false;
    enum { off, switching, on, lighting } power = off;
    enum { dead, locked, open } exitIs = dead;
};
