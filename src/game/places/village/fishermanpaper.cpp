/*
 * Fills the close-up with one picture from the coast's atlas, pivoted at its centre.
 */
#include "game/places/village/fishermanpaper.h"

#include "game/core/words.h"

FishermanPaper::FishermanPaper() : CloseUp({.place = {1210, 540}, .from = {.scale = 0.85}}) {
    add(getImage("scene_coast/fisherman_paper", "texture_atlas_coast"))->centrePivot();
}
