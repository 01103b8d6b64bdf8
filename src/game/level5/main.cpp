/*
 * Hands this level's Game class to the LEVEL_MODULE macro, nothing more.
 */
#include "game/core/main.h"

#include "game/level5/game.h"

LEVEL_MODULE(Game)
