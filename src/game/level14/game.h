#pragma once

#include "game/core/level.h"

class Driada;
class LowerFloor;
class SimpleLift;
class UniDoor;
class UpperFloor;

/// The professor's secret laboratory on two floors. He and a caged animal have one half each of the exit's number; he
/// himself gives the lock current, once Tobrin has switched on his computer.
class Game : public BasicLevel {
public:
    Game();

    // What the floors need of each other.
    UpperFloor* upper;
    LowerFloor* lower;
    Driada* dryad;
    SimpleLift* lift;
    UniDoor *liftDoorAbove, *liftDoorBelow;

    /// The hero has a half of the number. With both he puts them together.
    stage::Story takeHalf(const char* half);

    stage::Story rideTo(Location& floor);

private:
    void init() override;
    void addLayers() override;
    void addLift();
    void addDarkness();
    void cheat(int key) override;

    stage::Story arrive();
    stage::Story liftComes();
    void dryadFollows();
    stage::Story changeFloor(Location& to);
};
