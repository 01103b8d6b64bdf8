/*
 * Looks for the mushroom's item name among the hero's things.
 */
#include "game/level4_2/objects/mushroom.h"

#include "game/core/level.h"

bool carries(Mushroom mushroom) {
    return has(itemOf(mushroom));
}
