#pragma once

#include "game/level4_2/floor.h"
#include "game/level4_2/objects/mushroom.h"

class ConsoleSelectMush;
class ThoughtBubble;
class UniDoor;

/// The lowest floor: a conveyor takes what falls into its funnel up to the laboratory. A glass door keeps it shut.
class Factory : public Floor {
public:
    explicit Factory(Game& base);

    /// The laboratory has burst, and everything here stands still.
    void breakDown();

private:
    void addSounds();
    void teachRobotToCarry();
    void addActions();

    stage::Story useReader();
    stage::Story takeBarrel();
    stage::Story enterPortal();
    void useFunnel();
    stage::Story throwIn(Mushroom mushroom);
    void fadePortal();

    UniDoor* glassDoor;
    ConsoleSelectMush* mushroomPanel;
    ThoughtBubble* cardBubble;
    SingleSound *conveyorSound, *machineSound, *portalSound, *firewoodSound;

    bool readerKnowsHero = false;
    bool barrelIsThere = true;
    bool works = true;
};
