/*
 * Hands the night meadow's Game class to the LEVEL_MODULE macro.
 */
#include "game/core/main.h"

#include "game/level12_1/game.h"

LEVEL_MODULE(Game)
