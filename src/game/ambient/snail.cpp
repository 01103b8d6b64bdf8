/*
 * Runs the snail as an endless story: live picks a target, and crawlTo turns the snail if needed
 * and tweens it there, breaking off to hide while the hero is near. After hiding it starts a new
 * tween from where it stopped, at the same speed. A frame callback loops the crawling frames on
 * its own, so hiding and turning use frames after crawlEnd.
 */
#include "game/ambient/snail.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Point;
using stage::Story;

// Frames of the clip, which looks to the left.
static constexpr int crawlEnd = 48, hidden = 83, out = 121, looksLeft = 122, looksRight = 145;

static constexpr Point pivot{276, 212};
static constexpr double scaringDistance = 350;
static constexpr int minSpeed = 10, maxSpeed = 15;
static constexpr double leastRoom = 1 / 3.0, leastWay = 1 / 5.0;  // parts of the whole stretch

static Point along(Point from, Point to, int length) {
    return from + (to - from) * (length / distance(from, to));
}

Snail::Snail(stage::Container* layer, const SnailData& data)
    : data_(data), clip_(layer->add(getGafMovieClip(data.clip))) {
    clip_->touchable = false;
    clip_->setPivot(pivot.x, pivot.y);
    if (data.upsideDown) clip_->scaleY = -1;
    const int length = static_cast<int>(distance(data.from, data.to));
    clip_->setPosition(along(data.from, data.to, Util::randomRangeInt(0, length)));
    level().setOnGafMcFrame(
        clip_, crawlEnd, [this] { clip_->playFrom(1); }, OnFrame::always);
    level().owner.play(live());
}

Story Snail::live() {
    while (true) co_await crawlTo(nextTarget());
}

Point Snail::nextTarget() const {
    const Point at = clip_->position();
    const double length = distance(data_.from, data_.to);
    std::vector<Point> ends;
    // On a stretch of 900, a snail 200 from one end may only make for the other, by 180 to 700. If
    // from and to differ, one end is at least half the stretch away, so ends is never empty.
    for (const Point end : {data_.from, data_.to})
        if (distance(at, end) > length * leastRoom) ends.push_back(end);
    const Point end = Util::rendomElement(ends);
    return along(at, end,
                 Util::randomRangeInt(static_cast<int>(length * leastWay), static_cast<int>(distance(at, end))));
}

Story Snail::crawlTo(Point target) {
    const double speed = Util::randomRangeInt(minSpeed, maxSpeed);
    if (const bool toRight = target.x > clip_->x; toRight != looksRight_) co_await turn(toRight);
    while (true) {
        clip_->playFrom(1);
        auto way = startTween(clip_, distance(clip_->position(), target) / speed, {.x = target.x, .y = target.y});
        // Wakes for either reason. A finished way is looked at first, so a fright at that moment
        // is left to the next crawl.
        co_await stage::until([&] { return scared() || !way.running(); });
        if (!way.running()) co_return;
        way.stop();
        co_await played(clip_, crawlEnd + 1, hidden);
        co_await stage::until([this] { return !scared(); });
        co_await played(clip_, hidden + 1, out);
    }
}

// The turning frames lead from left to right, so a turn to the left takes them from 145 to 122.
// They need an unmirrored clip, hence scaleX = 1 until they're over; crawling to the right is then
// the left-facing part mirrored.
Story Snail::turn(bool toRight) {
    looksRight_ = toRight;
    clip_->scaleX = 1;
    co_await played(clip_, toRight ? looksLeft : looksRight, toRight ? looksRight : looksLeft);
    clip_->stopAt(1);
    clip_->scaleX = toRight ? -1 : 1;
}

bool Snail::scared() const {
    return level().heroDistance(clip_->position()) < scaringDistance;
}
