#pragma once

#include "game/core/level.h"

class Barracks;
class Factory;
class Farm;
class Floor;
class Forest;
class Laboratory;
class LiftConsole;
class Robo;
class SimpleLift;

/// The base of four floors: Tobrin grows mushrooms, charms a guard with one and wrecks the laboratory with another,
/// whose computer then lets him out.
class Game : public BasicLevel {
public:
    Game();

    // What the floors need of each other.
    Factory* factory;
    Barracks* barracks;
    Farm* farm;
    Laboratory* laboratory;
    Forest* forest;

    SimpleLift* lift;
    Robo* robot;
    bool robotHasBarrel = false;
    void robotFollows();
    /// He goes there, and looks to the right.
    stage::Story robotGoes(stage::Point to);

    /// The camera goes to a floor.
    stage::Wait lookAt(const Floor& floor, double speed, stage::Ease style = ease::inOut);

private:
    // How the scene is built.
    void initSounds() override;
    void init() override;
    void addLayers() override;
    void addFloors();
    void addLift();
    void addNotebook();
    void createSecret(const std::string& name) override;
    void cheat(int key) override;

    stage::Story arrive();

    // The lift.
    Floor& floorAt(const std::string& station) const;
    bool heroIsAtLift() const;
    stage::Story ride();
    stage::Story changeFloor(Floor& from, Floor& to);
    stage::Story skipTo(const Floor& floor, double delay);

    std::vector<Floor*> floors;  ///< from the lowest
    LiftConsole* liftConsole;
};
