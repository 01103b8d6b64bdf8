/*
 * Shrinks a button to a given scale, then brings it back to 1, whatever it started from.
 */
#include "game/core/gui/parts.h"

#include "game/core/words.h"

static constexpr double dipTime = 0.1;

void dip(stage::DisplayObject* button, double scale, stage::Ease style) {
    startTween(button, dipTime, {.scaleX = scale, .scaleY = scale, .style = style},
               [=] { startTween(button, dipTime, {.scaleX = 1, .scaleY = 1, .style = style}); });
}
