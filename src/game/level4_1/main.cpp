/*
 * Hands this level's Game class to the core's LEVEL_MODULE macro.
 */
#include "game/core/main.h"

#include "game/level4_1/game.h"

LEVEL_MODULE(Game)
