/*
 * Hands Game to the macro that makes it a level module.
 */
#include "game/core/main.h"

#include "game/level9/game.h"

LEVEL_MODULE(Game)
