/*
 * Builds the level's module around its Game class with LEVEL_MODULE.
 */
#include "game/core/main.h"

#include "game/level3/game.h"

LEVEL_MODULE(Game)
