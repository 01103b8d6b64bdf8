#pragma once

#include "game/level4_2/floor.h"
#include "game/level4_2/objects/mushroom.h"

class Veil;

/// The highest floor, behind a massive door: what the factory sends up is brewed here, and a computer opens the exit.
class Laboratory : public Floor {
public:
    explicit Laboratory(Game& base);

    /// Something has come up from the factory and goes into the flask.
    stage::Story receive(Mushroom mushroom);

private:
    void addActions();

    stage::Story useReader();
    void burst();
    stage::Story explode(stage::Clip* flask);

    // The fog.
    stage::Story fogStopsHero();
    stage::Story enterFog();
    stage::Story leaveFog();
    stage::Story putMaskOn();
    stage::Story takeMaskOff();
    stage::Story turnBack();

    stage::Story openExit();
    stage::Story showOpenDoor();

    Veil* darkness;
    SingleSound* errorSound;

    bool revealed = false;  ///< seen from elsewhere, or through the door
    bool open = false;      ///< and foggy
    bool masked = false;
    bool exitAsked = false;
};
