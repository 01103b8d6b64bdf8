#pragma once

#include "game/core/level.h"

class Game;
class Magnet;

/// The crane yard: a red button calls the magnet, which carries Tobrin and the robot over the water.
class Yard : public Location {
public:
    explicit Yard(Game& game);
    stage::Story arrive();

private:
    stage::Story pressButton();
    stage::Story buttonLight();
    stage::Story boardWhenThere();
    stage::Story crossTheWater();
    stage::Story rideAlong();
    stage::Story goIntoPipe();

    Game& game;
    Magnet* magnet;
    SingleSound* motor;
};
