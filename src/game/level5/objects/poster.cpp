/*
 * Shows a wall picture as a close-up in the middle of the screen.
 */
#include "game/level5/objects/poster.h"

#include "game/core/level.h"

static constexpr stage::Point middle{stage::designWidth / 2, stage::designHeight / 2};

// The shift is counted from the middle: a picture hanging 100 to the left of it starts at -100.
Poster::Poster(const std::string& picture, stage::Point onWall)
    : CloseUp({.place = middle,
               .from = {.shift = onWall - middle, .scale = 0.2},
               .shade = 0.4,
               .showSound = "bg2_wall_paper_show",
               .hideSound = "bg2_wall_paper_hide"}) {
    add(getImage(picture, "texture_atlas"))->centrePivot();
}
