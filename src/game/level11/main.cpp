/*
 * Names Game as the class behind this level's module.
 */
#include "game/core/main.h"

#include "game/level11/game.h"

LEVEL_MODULE(Game)
