#pragma once

#include "game/level4_2/floor.h"

class Greenhouse;

/// The floor of the greenhouse, where a saw bars the way. A hatch leads down into the barracks.
class Farm : public Floor {
public:
    explicit Farm(Game& base);

private:
    void addActions();
    /// The robot stays at the entrance while the hero goes on.
    void leadRobot();
    /// Along the way, and then right on the point.
    stage::Wait stepTo(stage::Point target);
    stage::Story robotReturns();

    // The saw.
    stage::Story sawBarsWay();
    stage::Story fearSaw();
    stage::Story throwBarrel();

    stage::Story pickMushroom();

    // The hatch.
    stage::Story useHatch();
    stage::Story openHatch();
    stage::Story lookDown();
    /// What the player taps while the hero looks down: the guard, or else the way out.
    stage::Story choose(bool& guard);
    stage::Story charmGuard();
    stage::Story climbDown();
    stage::Story stealCard();
    stage::Story climbOut();
    stage::Story lookAway();
    stage::Story cardIsMissed();
    stage::Story stepAside();
    stage::Story alarm();

    Greenhouse* greenhouse;
    SingleSound* sawSound;
    Area *guard, *wayOut;

    bool sawWorks = true;
    bool hatchIsOpen = false;
    bool choosing = false;
    bool heroIsBelow = false;  ///< in the hatch
};
