/*
 * Names Game as this level's class for the LEVEL_MODULE macro.
 */
#include "game/core/main.h"

#include "game/level2/game.h"

LEVEL_MODULE(Game)
