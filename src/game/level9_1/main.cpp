/*
 * Makes Game the level that this module runs.
 */
#include "game/core/main.h"

#include "game/level9_1/game.h"

LEVEL_MODULE(Game)
