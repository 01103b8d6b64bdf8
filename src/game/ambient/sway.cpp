/*
 * Tweens the skew to one side and the other by turns, with a new strength and time for each;
 * strength 0.5 leans left to -0.04.
 */
#include "game/ambient/sway.h"

#include "engine/util.h"

static constexpr double leansRight = 0.03, leansLeft = -0.08;  // skews

stage::Story sway(stage::DisplayObject* leaves, bool toRight, SwayData data) {
    for (;; toRight = !toRight) {
        const double lean = (toRight ? leansRight : leansLeft) * Util::randomRangeNumber(data.weakest, data.strongest);
        co_await tweened(leaves, Util::randomRangeNumber(data.leastTime, data.mostTime),
                         {.skewX = lean, .style = ease::inOutBack});
    }
}
