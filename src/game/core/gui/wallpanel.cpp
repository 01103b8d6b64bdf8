/*
 * Opens a panel by growing it from its spot on the wall, at 0.4 of its size, and shrinks it back
 * there. Derived panels use flip() to change a number.
 */
#include "game/core/gui/wallpanel.h"

#include "engine/util.h"
#include "game/core/words.h"

static constexpr double onWallScale = 0.4, panelTime = 0.4;
static constexpr double flipTime = 0.1, flippedScale = 0.3;

WallPanel::WallPanel(stage::Container* layer, stage::Point place, stage::Point onWall, const std::string& sounds)
    : SmallPanel(layer, {.place = place,
                         .from = {.shift = onWall, .scale = onWallScale, .style = ease::outBack},
                         .to = PopUpAway{.shift = onWall, .scale = onWallScale, .style = ease::inBack},
                         .time = panelTime,
                         .showSound = sounds + "_open",
                         .hideSound = sounds + "_close"}) {}

stage::Story WallPanel::flip(stage::Clip* number, int frame, double size) {
    const double flat = size * flippedScale;
    // The frame changes while the number is transparent, so the jump isn't seen. A size of 1
    // shrinks to 0.3 and grows back, 0.2 seconds in all.
    co_await tweened(number, flipTime, {.scaleX = flat, .scaleY = flat, .alpha = 0});
    number->stopAt(frame);
    co_await tweened(number, flipTime, {.scaleX = size, .scaleY = size, .alpha = 1});
}
