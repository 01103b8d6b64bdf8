#pragma once

#include "game/level13_1/game.h"

class FishermanPaper;

/// The coast by night: the fisherman and the farmer boast by a fire, and a robot sleeps beside it.
class Coast : public LakesidePlace {
public:
    explicit Coast(Game& game);

private:
    void wakeRobot();
    stage::Story listen();
    /// The dryad stays where the ways for her end.
    stage::Story waitForHero();

    Game& game;
    House* house;
    FishermanPaper* paper;
    bool farmerBoasts = false;  ///< it's his turn
};
