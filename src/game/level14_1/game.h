#pragma once

#include "game/core/level.h"

class Aquarium;
class Driada;
class Hum;
class SimpleLift;
class UniDoor;

/// The last place: the hangar with the rocket that flies home. It needs current, fuel, and a cap that opens; that one
/// is stuck at the bottom of an aquarium.
class Game : public BasicLevel {
public:
    Game();

private:
    /// A fuel valve and what each of its positions lets through.
    struct Valve {
        const char* name;
        const char* sound;
        std::vector<int> fuel;
        std::size_t position = 0;
    };

    void init() override;
    void addLift();
    void addDoors();
    void addActions();
    void createSecret(const std::string& secretName) override;
    void cheat(int key) override;

    /// The hero walks on the floor of this station of the lift.
    bool heroOn(const char* station) const;

    stage::Story arrive();
    stage::Story ride(const char* station, const PathMap& way);

    // The rocket gets ready.
    stage::Story switchPowerOn();
    stage::Story hangarLightsUp();
    stage::Story light();
    stage::Story showFuel();
    stage::Story turnValve(Valve& valve);
    stage::Story changeFuel();
    stage::Story installSoftware();
    stage::Story checkCap();
    stage::Story refuseCap();
    stage::Story openRocket();

    // The aquarium.
    stage::Story knock();
    stage::Story dive();
    stage::Story comeBack();

    // They fly home.
    stage::Story board();
    stage::Story dryadComes();
    stage::Story countDown();
    stage::Story launch();
    stage::Story end();

    Aquarium* aquarium;
    Driada* dryad;
    SimpleLift* lift;
    UniDoor *aquaDoor, *rocketDoor;
    Hum *music, *musicAquarium, *pump, *computers;

    enum { off, switching, on } power = off;
    enum { none, measured, changing, enough } fuel = none;
    Valve left{"valve_left", "tobrin_use_valve_1", {0, 3, 1, 2}},
        right{"valve_right", "tobrin_use_valve_2", {0, 2, 1, 3}};
};
