/*
 * Turns a thing to and fro twice within 0.4 seconds, ever more weakly, and leaves it at the angle
 * it had before.
 */
#include "game/util/wobble.h"

#include "game/core/words.h"
#include "stage/owner.h"

#include <cmath>
#include <numbers>

static constexpr double swingTime = 0.4;

void Wobble::start(stage::DisplayObject* thing, double angle) {
    // Otherwise a second touch would take an angle from the middle of a swing for the resting one.
    settle();
    thing_ = thing;
    rest_ = thing->rotation;
    swing_ = levelOwner().tween(swingTime);
    swing_.to(thing->rotation, rest_ + angle)
        .style([](double part) { return std::sin(part * 4 * std::numbers::pi) * (1 - part); })
        .then([thing, rest = rest_] { thing->rotation = rest; });
}

void Wobble::settle() {
    if (!swing_.running()) return;
    swing_.stop();
    thing_->rotation = rest_;
}
