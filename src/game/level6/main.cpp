/*
 * Hands this level's Game to the macro for level modules.
 */
#include "game/core/main.h"

#include "game/level6/game.h"

LEVEL_MODULE(Game)
