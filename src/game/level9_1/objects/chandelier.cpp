/*
 * Hangs a lamp clip by its hook and keeps it swinging with an endless coroutine, started by the
 * constructor from a random tilt.
 */
#include "game/level9_1/objects/chandelier.h"

#include "engine/util.h"
#include "game/core/level.h"

static constexpr stage::Point hook{276, 140};
static constexpr double most = 2;  // degrees to each side
static constexpr double leastTime = 3, mostTime = 4;

Chandelier::Chandelier(stage::Container* layer, stage::Point at)
    : lamp_(layer->add(getGafMovieClip("gaf_chandelier"))) {
    lamp_->setPivot(hook.x, hook.y);
    lamp_->setPosition(at);
    lamp_->rotation = Util::randomRangeNumber(-most, most) * Util::TO_RADIANS;
    level().owner.play(swings());
}

stage::Story Chandelier::swings() {
    // The first side is left to chance, then the sides alternate. Each swing draws its own time of
    // 3 to 4 seconds, so several lamps don't keep step.
    for (double side = Util::randomRangeInt(0, 1) ? most : -most;; side = -side)
        co_await tweened(lamp_, Util::randomRangeNumber(leastTime, mostTime),
                         {.rotation = side * Util::TO_RADIANS, .style = ease::inOut});
}
