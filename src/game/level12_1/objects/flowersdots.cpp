/*
 * Makes 180 dots and gives each an endless story: take a free place, fade in, stay, fade out, give
 * the place back. All stories share free_, which keeps two dots from one place.
 */
#include "game/level12_1/objects/flowersdots.h"

#include "engine/util.h"
#include "game/level12_1/objects/flowerpoints.h"

#include <iterator>

// flowerPoints must hold at least this many places, as every dot holds one while it is lit or
// waiting.
static constexpr int count = 180;
static constexpr double leastSize = 0.3, mostSize = 0.5;

FlowersDots::FlowersDots(stage::Container* layer) : free_(std::begin(flowerPoints), std::end(flowerPoints)) {
    layer->add(this);
    for (int i = 0; i < count; ++i) {
        auto* dot = add(getImage(std::string("flowers_dots/dot_") + (Util::randomRangeInt(0, 1) ? "blue" : "yellow"),
                                 "texture_atlas"));
        dot->centrePivot();
        dot->alpha = 0;
        level().owner.play(twinkle(dot));
    }
}

stage::Story FlowersDots::twinkle(stage::Image* dot) {
    const auto fade = [dot](double alpha) {
        return tweened(dot, Util::randomRangeNumber(0.9, 1.6), {.alpha = alpha, .style = ease::out});
    };
    while (true) {
        const stage::Point at = Util::takeAnyElement(free_);
        dot->setPosition(at);
        dot->setScale(Util::randomRangeNumber(leastSize, mostSize));
        co_await pause(0.2, 2);
        co_await fade(1);
        co_await pause(0.8, 1.5);
        co_await fade(0);
        // Returned only after the fade, when the dot can't be seen.
        free_.push_back(at);
    }
}
