#pragma once

#include "game/level2_1/floor.h"

/// The corridor upstairs, and behind its door a dark room with a secret.
class Rooms : public Floor {
public:
    Rooms();

    void hideRoboHand();

private:
    stage::Story lightRoom();
    stage::Story useLamp();
    stage::Story jumpOnBed();
    stage::Story knockInRoom();
    stage::Story knockInCorridor();
    stage::Story playWithBall();

    bool roomIsLit = false;
};
