#pragma once

#include "game/legacy/legacylevel.h"

class ConsoleBattery;
class DoorModule;
class MinigameN;
class ShyAnimal;
class Terminal;
namespace scene {
struct UpperRoom;
}

/// The station of two floors: Tobrin gives it power, mends the pipes in both upper rooms and opens the way out.
class Game : public LegacyLevel {
public:
    Game();

private:
    void init() override;
    void update();

    // How the scene is built.
    void addLamps();
    void addUpperRoom(const scene::UpperRoom& room, std::size_t gate);
    void addDark(ActionSpot spot);
    DoorModule* addDoor(const std::string& name);
    void addActions();

    // What goes on by itself.
    stage::Story hint();
    stage::Story power();
    stage::Story openExit();

    // What the hero does.
    stage::Story arrive();
    stage::Story missPower(double x);
    stage::Story ride(DoorModule& from, DoorModule& to, const scene::UpperRoom& room);
    stage::Story takeLift(DoorModule& from, DoorModule& to, const scene::UpperRoom& room);
    stage::Story mend(MinigameN& pipes, std::size_t gate, const scene::UpperRoom& room);
    stage::Story knock();
    stage::Story smellFlower();
    stage::Story sitDown();
    stage::Story leave();
    void passBehindDoors(bool behind);

    ConsoleBattery* battery;
    Terminal* terminal;
    std::vector<Area*> consoles;  ///< of the upper rooms
    ShyAnimal* animal;
    Area* exit;

    const scene::UpperRoom* above = nullptr;  ///< the room where the hero is; null in the hall
    bool powered = false;
    bool exitOpen = false;
};
