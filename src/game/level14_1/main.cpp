/*
 * Makes Game the level that this module provides.
 */
#include "game/core/main.h"

#include "game/level14_1/game.h"

LEVEL_MODULE(Game)
