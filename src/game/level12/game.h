/*
 * Declares the level: two overrides of BasicLevel, helpers that fill the scene, and the stories
 * that init() and the tap areas start. The pointers have no initial value, so nothing may use them
 * before init() has set them.
 */
#pragma once

#include "game/core/level.h"

class Driada;
class StonePuzzle;

/// The waterfall. A golem guards the way on until the dryad has joined the lights of the obelisk.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void cheat(int key) override;
    void addBranches(stage::Point at, const std::string& kind);
    void addActions();

    stage::Story sway(stage::Image* branch);

    stage::Story arrive();
    stage::Story useObelisk();
    stage::Story turnCircles();
    stage::Story leaveObelisk();
    stage::Story lightTeleport();
    stage::Story lookAtWaterfall();
    stage::Story lookUp();
    stage::Story wakeGolem();
    stage::Story strike();
    stage::Story land();
    stage::Story landHero(stage::Point at);
    stage::Story landDryad(stage::Point at);
    stage::Story ascend();

    void dryadFollows();

    Driada* dryad;
    StonePuzzle* puzzle;
    Area* backToMeadow;
    stage::Container* nearFog;

    bool obeliskKnown = false, golemKnown = false, hasLanded = false;
    // While this is false, cheat() may start lightTeleport().
    bool teleportLit = false;
};
