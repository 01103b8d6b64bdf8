/*
 * Makes Game the module of this level through the shared macro.
 */
#include "game/core/main.h"

#include "game/level14/game.h"

LEVEL_MODULE(Game)
