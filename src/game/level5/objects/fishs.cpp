/*
 * Keeps fish and rings appearing on the water in endless coroutines played by the level's owner.
 * One coroutine serves both fish, while each ring has its own. They go on using this object and
 * its clips, so it has to live as long as they run.
 */
#include "game/level5/objects/fishs.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Point;
using stage::Story;

static const std::vector<Point> fish1Points{{940, 1056},  {952, 945},  {1066, 904},
                                            {1109, 1011}, {1264, 885}, {1268, 1002}};
static const std::vector<Point> fish2Points{{1324, 1024}, {1111, 979}, {1306, 939},
                                            {1164, 918},  {962, 1010}, {889, 874}};
static constexpr stage::Rect water{791, 894, 594, 215};
// Each row makes one ring and gives the range of its first delay, so the rings don't all start
// together.
static constexpr struct {
    double least, most;
} firstRings[] = {{0, 4}, {0.6, 4.6}, {1.4, 5.4}, {0.8, 3.2}, {1, 4}};  // seconds

Fishs::Fishs(stage::Container* layer)
    : layer_(layer), fish1_(addClip("gaf_bg1_fish1", {345, 120})), fish2_(addClip("gaf_bg1_fish2", {255, 135})) {
    for (const auto& [least, most] : firstRings)
        level().owner.play(spread(addClip("gaf_bg1_water_circles", {250, 195}), Util::randomRangeNumber(least, most)));
    level().owner.play(swim());
}

stage::Clip* Fishs::addClip(const char* key, Point pivot) {
    auto* clip = layer_->add(getGafMovieClip(key));
    clip->setPivot(pivot.x, pivot.y);
    clip->visible = clip->touchable = false;
    return clip;
}

Story Fishs::swim() {
    while (true) {
        // The next pause begins only when the last fish is gone, so the two are never shown at
        // once.
        co_await pause(3, 6);
        const bool first = Util::randomRangeInt(0, 1) == 0;
        auto* fish = first ? fish1_ : fish2_;
        fish->setPosition(Util::rendomElement(first ? fish1Points : fish2Points));
        co_await shown(fish);
    }
}

Story Fishs::spread(stage::Clip* ring, double firstDelay) {
    co_await stage::seconds(firstDelay);
    while (true) {
        ring->setPosition(Util::randomRangeNumber(water.x, water.x + water.width),
                          Util::randomRangeNumber(water.y, water.y + water.height));
        // Waits for the longer of the two, so a ring isn't moved while it can be seen: a clip of 3
        // seconds with a pause of 7 gives a new place after 7.
        co_await all(shown(ring), pause(4, 10));
    }
}
