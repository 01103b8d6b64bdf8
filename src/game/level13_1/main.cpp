/*
 * Hands the level's Game class to the macro that defines its module.
 */
#include "game/core/main.h"

#include "game/level13_1/game.h"

LEVEL_MODULE(Game)
