#pragma once

#include "game/level9_1/game.h"

/// The clearing: a mushroom, a bell at the bridge, and the tree house on the other side.
class Clearing : public Location {
public:
    explicit Clearing(Game& game);

    stage::Story arrive();
    stage::Story comeBack();
    /// The hero's last way, up the tree.
    stage::Story climbAway();
    void turnToNight();
    void lowerBridge();
    /// After he has lowered the bridge he needs it and his door for a while.
    stage::Wait forestManAtHome();

private:
    enum class Bridge {
        up,
        down,
        creaks,  ///< somebody has pulled the lever
        waits,   ///< for the hero to jump on
        awaits,  ///< he's coming
        moves
    };

    void addFloors();
    void addActions();
    /// Over the bridge, or as he's there.
    bool reachesRightBank() const;

    stage::Story jumpOnCap();
    stage::Story jumpOffCap();
    stage::Story leave();

    stage::Story useBell();
    stage::Story tryBell();
    void missPouch();
    void think(const std::string& bubble, const std::string& sound = "");
    stage::Story scareOwl();
    stage::Story ringBell();
    stage::Story forestManLowersBridge();
    stage::Story forestManGoesHome();
    stage::Story pullLever();
    stage::Story bridgeGetsReady();
    stage::Story moveBridge(Bridge to);
    stage::Story thinkOfBridge();
    stage::Story jumpOnBridge();
    stage::Story bridgeTakesHimUp();
    stage::Story jumpOffBridge();

    stage::Story starsFall();
    stage::Story owlFliesOut();

    Game& game;
    Bridge bridge = Bridge::up;
    bool bridgeWasDown = false;
    bool owlAtBell = true;  ///< it keeps the rope
    int rings = 0;
    bool manOutside = false;
};
