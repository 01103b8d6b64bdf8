#include "game/core/main.h"

#include "game/level7/game.h"

LEVEL_MODULE(Game)
