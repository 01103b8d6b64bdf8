#pragma once

#include "game/legacy/legacylevel.h"
#include "game/level3/objects/bee.h"

class ButtonSkip;
class Console;
class SimpleLift;

/// The terrace in the crowns: an owl has the key to the lift's panel. Tobrin gets it, mends the gears and rides down.
class Game : public LegacyLevel {
public:
    Game();

private:
    void init() override;
    void addLift();
    void addActions();

    // What goes on by itself.
    stage::Story swayShadow();
    stage::Story guardFlower();
    stage::Story hint();
    stage::Story flyAbout();
    bool owlSitsLeft() const;
    bool owlSitsRight() const;
    stage::Story dropKey();
    stage::Story spreadPollen();
    stage::Story bootPanel();
    stage::Story callLift();

    // What the hero does.
    stage::Story arrive();
    stage::Story opening();
    stage::Story lookUp();
    stage::Story climbUp();
    stage::Story jumpDown();
    stage::Story shakeFlower();
    stage::Story useKey();
    stage::Story usePanel();
    void thinkOfKey();
    stage::Story lookDown();
    stage::Story leave();

    ButtonSkip* skip;
    Console* console;
    SimpleLift* lift;
    stage::Image* cable;             ///< of the lift
    Area* shaft;                     ///< at the railing
    Area *flower, *flowerFromBelow;  ///< the same one
    std::vector<BeeLocation> beeLocations;

    bool above = false;  ///< the hero is on the branch
    bool hasClimbed = false;
    enum class Key { withOwl, onFloor, used } key = Key::withOwl;
    enum class Panel { dark, booted, done } panel = Panel::dark;
};
