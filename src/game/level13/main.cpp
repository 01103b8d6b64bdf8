/*
 * Hands the morning river's Game class to the LEVEL_MODULE macro.
 */
#include "game/core/main.h"

#include "game/level13/game.h"

LEVEL_MODULE(Game)
