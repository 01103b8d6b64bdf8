/*
 * Keeps bees moving on their own: the constructor seats a bee and starts live(), which goes on
 * waiting a random while, looking for a free place and flying there. The isFree flags in the
 * shared list are what keeps two bees off one place. A bee holds a pointer into that list, so the
 * list must outlive the bees and must not reallocate.
 */
#include "game/level3/objects/bee.h"

#include "engine/util.h"
#include "game/core/level.h"

#include <cstdlib>

static constexpr double leastPause = 1, mostPause = 7;  // seconds
static constexpr double farthest = 500;
static constexpr int tries = 10;
static constexpr double speeds[] = {130, 80, 30};  // of those who leave level 1, 2, 3
static constexpr double levelLength = 1.2;         // by how much a flight from one level to the next is longer

Bee::Bee(const std::string& clip, stage::Container* layer, BeeLocation& start, std::vector<BeeLocation>& locations)
    : mc_(layer->add(getGafMovieClip(clip))), location_(&start), locations_(locations) {
    start.isFree = false;
    mc_->setPosition(start.point);
    mc_->setScale(start.scale());
    mc_->touchable = false;
    mc_->playFrom(Util::randomRangeInt(1, mc_->totalFrames()));
    level().owner.play(live());
}

stage::Story Bee::live() {
    while (true) {
        co_await pause(leastPause, mostPause);
        if (auto* target = findFreeLocation()) co_await flyTo(*target);
    }
}

BeeLocation* Bee::findFreeLocation() const {
    for (int i = 0; i < tries; ++i) {
        BeeLocation& found =
            locations_[static_cast<std::size_t>(Util::randomRangeInt(0, static_cast<int>(locations_.size()) - 1))];
        // The bee's own place isn't free, so it never picks that.
        if (found.isFree && distance(found.point, location_->point) < farthest) return &found;
    }
    return nullptr;
}

stage::Wait Bee::flyTo(BeeLocation& target) {
    BeeLocation& from = *std::exchange(location_, &target);
    from.isFree = true;
    // Taken at take-off already, so no other bee chooses it during the flight.
    target.isFree = false;
    // From level 1 to 3 the factor is 1 + 1.2 * 2 = 3.4: places 200 apart take 680 / 130, about
    // 5.2 seconds.
    const double length = distance(from.point, target.point) * (1 + levelLength * std::abs(from.level - target.level));
    return tweened(mc_, length / speeds[from.level - 1],
                   {.x = target.point.x,
                    .y = target.point.y,
                    .scaleX = target.scale(),
                    .scaleY = target.scale(),
                    .style = ease::out});
}
