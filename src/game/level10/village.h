#pragma once

#include "game/level10/game.h"

/// The village by day: the farmer, the herbalist, the crone and the chief, and the monster in the garden.
class Village : public LakesidePlace {
public:
    explicit Village(Game& game);

private:
    Game& game;
};
