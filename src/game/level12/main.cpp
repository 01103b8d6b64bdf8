/*
 * Hands Game to LEVEL_MODULE as the level of this module.
 */
#include "game/core/main.h"

#include "game/level12/game.h"

LEVEL_MODULE(Game)
