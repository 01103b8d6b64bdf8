/*
 * Makes Game the level of this module, through the macro.
 */
#include "game/core/main.h"

#include "game/level10/game.h"

LEVEL_MODULE(Game)
