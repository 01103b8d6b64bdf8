/*
 * Makes Game the level of this module, through LEVEL_MODULE.
 */
#include "game/core/main.h"

#include "game/level9_2/game.h"

LEVEL_MODULE(Game)
