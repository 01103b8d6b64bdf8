/*
 * Hands Game to the engine's macro as this module's level.
 */
#include "game/core/main.h"

#include "game/level4_2/game.h"

LEVEL_MODULE(Game)
