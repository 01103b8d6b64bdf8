/*
 * Runs everything timed in fixed steps: advance() calls due timers, moves tweens and clips, then
 * runs the tick callbacks and the queued releases, and raises the tick count last, so all of them
 * read the same time. Tweens live in reusable slots that a TweenRef finds by slot and serial,
 * while tweenOrder_ keeps the order of adding. Callbacks may add, stop or drop entries during a
 * pass, so ended tweens and callbacks are first marked and later cleared by sweep(), which does
 * nothing while walking_ is set.
 */
#include "stage/clock.h"

#include "stage/clip.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace stage {

struct Tween {
    struct Change {
        Property property;
        double from, to;
        // For a turn, `to` is the wanted angle until the tween begins, and then the equivalent
        // angle nearest to `from`.
        bool turn;
    };

    // Raised at each use of the slot, so a reference with serial 7 finds nothing once the slot
    // holds serial 8.
    std::uint32_t serial = 0;
    bool live = false;
    bool begun = false;
    const Owner* owner = nullptr;
    // Counts the delay as well.
    std::int64_t ticks = 0;
    double seconds = 0;
    double delay = 0;
    Ease ease = ease::linear;
    std::vector<Change> changes;
    std::function<void()> onUpdate;
    std::function<void()> then;
};

struct Clock::Timer {
    std::int64_t due;
    const Owner* owner;
    std::function<void()> f;
};

struct Clock::TickCallback {
    const Owner* owner;  ///< null: dropped
    std::function<bool()> f;
};

Tween* TweenRef::tween() const {
    if (!clock_) return nullptr;
    Tween& tween = clock_->tweens_[static_cast<std::size_t>(slot_)];
    return tween.live && tween.serial == serial_ ? &tween : nullptr;
}

TweenRef& TweenRef::to(Property property, double value) {
    if (Tween* t = tween()) t->changes.push_back({property, 0, value, false});
    return *this;
}

TweenRef& TweenRef::turn(double& rotation, double angle) {
    if (Tween* t = tween()) t->changes.push_back({rotation, 0, angle, true});
    return *this;
}

TweenRef& TweenRef::style(Ease ease) {
    if (Tween* t = tween()) t->ease = ease;
    return *this;
}

TweenRef& TweenRef::delay(double seconds) {
    if (Tween* t = tween()) t->delay = seconds;
    return *this;
}

TweenRef& TweenRef::onUpdate(std::function<void()> f) {
    if (Tween* t = tween()) t->onUpdate = std::move(f);
    return *this;
}

TweenRef& TweenRef::then(std::function<void()> f) {
    if (Tween* t = tween()) t->then = std::move(f);
    return *this;
}

void TweenRef::stop() {
    if (Tween* t = tween()) t->live = false;
}

bool TweenRef::running() const {
    return tween() != nullptr;
}

Clock::Clock() = default;

Clock::~Clock() {
    runReleases();
}

void Clock::addTimer(Owner& owner, double milliseconds, std::function<void()> f) {
    // Rounds up to whole ticks: 100 ms are 6 ticks, 101 ms are 7. The small subtraction keeps a
    // rounding error from costing a tick. With at least one tick ahead, a timer that adds itself
    // again can't keep runTimers() looping.
    const double ahead = std::ceil(milliseconds * ticksPerSecond / 1000 - 1e-6);
    timers_.push_back({ticks_ + std::max<std::int64_t>(1, std::llround(ahead)), &owner, std::move(f)});
}

void Clock::runTimers() {
    for (;;) {
        // Searches afresh after each call, since the callback may have added or dropped timers.
        // Among equal due times the one added first wins.
        auto next = timers_.end();
        for (auto t = timers_.begin(); t != timers_.end(); ++t)
            if (t->due <= ticks_ && (next == timers_.end() || t->due < next->due)) next = t;
        if (next == timers_.end()) return;
        // Taken out before the call, because the callback may change timers_ and so move or erase
        // the entry.
        const auto f = std::move(next->f);
        timers_.erase(next);
        f();
    }
}

TweenRef Clock::addTween(Owner& owner, double seconds) {
    if (freeTweens_.empty()) {
        freeTweens_.push_back(static_cast<int>(tweens_.size()));
        // A deque keeps references to its elements when it grows at the end, so runTweens() can
        // hold its Tween& while a callback adds another.
        tweens_.emplace_back();
    }
    const int slot = freeTweens_.back();
    freeTweens_.pop_back();
    Tween& tween = tweens_[static_cast<std::size_t>(slot)];
    ++tween.serial;
    tween.live = true;
    tween.begun = false;
    tween.owner = &owner;
    tween.ticks = 0;
    tween.seconds = seconds;
    tween.delay = 0;
    tween.ease = ease::linear;
    tweenOrder_.push_back(slot);
    return {this, slot, tween.serial};
}

void Clock::runTweens() {
    walking_ = true;
    const std::size_t count = tweenOrder_.size();  // those added by a callback start with the next tick
    for (std::size_t i = 0; i < count; ++i) {
        Tween& tween = tweens_[static_cast<std::size_t>(tweenOrder_[i])];
        if (!tween.live) continue;
        // A tween of 0.5 s without delay ends on its 30th tick. The tolerances here and below
        // absorb rounding in the division.
        const double elapsed = static_cast<double>(++tween.ticks) / ticksPerSecond - tween.delay;
        if (elapsed < -1e-9) continue;
        if (!tween.begun) {
            tween.begun = true;
            for (auto& change : tween.changes) {
                change.from = change.property.get();
                // The remainder lies within half a turn: from 3 to -3 the difference of -6 becomes
                // about 0.283, so the tween ends at 3.283.
                if (change.turn)
                    change.to = change.from + std::remainder(change.to - change.from, 2 * std::numbers::pi);
            }
        }
        // A length of 0 is over at once, which also avoids the division by it. The last step sets
        // `to` itself, whatever the ease returns.
        const bool over = elapsed >= tween.seconds - 1e-9;
        const double part = over ? 1 : tween.ease(elapsed / tween.seconds);
        for (const auto& change : tween.changes)
            change.property.set(over ? change.to : change.from + (change.to - change.from) * part);
        if (tween.onUpdate) tween.onUpdate();
        // A tween stopped by its own setter or onUpdate doesn't reach `then`.
        if (!over || !tween.live) continue;
        tween.live = false;
        if (tween.then) tween.then();
    }
    walking_ = false;
    sweep();
}

void Clock::sweep() {
    // Clearing now could destroy the very function that is running, or shift the list under the
    // loop.
    if (walking_) return;
    std::erase_if(tweenOrder_, [this](int slot) {
        Tween& tween = tweens_[static_cast<std::size_t>(slot)];
        if (tween.live) return false;
        tween.changes.clear();
        tween.onUpdate = nullptr;
        tween.then = nullptr;
        freeTweens_.push_back(slot);
        return true;
    });
    std::erase_if(tickCallbacks_, [](const TickCallback& c) { return !c.owner; });
}

int Clock::runningTweens() const {
    return static_cast<int>(std::count_if(tweens_.begin(), tweens_.end(), [](const Tween& t) { return t.live; }));
}

// The range is half open, and std::less orders even unrelated pointers. One change inside it stops
// the whole tween, its other changes included.
void Clock::stopTweensOn(const void* begin, const void* end) {
    const auto isIn = [=](const Tween::Change& change) {
        return !std::less<>()(change.property.target(), begin) && std::less<>()(change.property.target(), end);
    };
    for (Tween& tween : tweens_)
        if (tween.live && std::any_of(tween.changes.begin(), tween.changes.end(), isIn)) tween.live = false;
}

void Clock::runClips() {
    // Going down, a clip taken out at its own index leaves those still to be visited where they
    // are.
    for (std::size_t i = clips_.size(); i-- > 0;) clips_[i]->advance();
    clipsMoved_ = true;
}

void Clock::addTickCallback(Owner& owner, std::function<bool()> f) {
    tickCallbacks_.push_back({&owner, std::move(f)});
}

void Clock::runTickCallbacks() {
    walking_ = true;
    for (std::size_t i = 0; i < tickCallbacks_.size(); ++i)
        if (tickCallbacks_[i].owner && tickCallbacks_[i].f()) tickCallbacks_[i].owner = nullptr;
    walking_ = false;
}

void Clock::drop(const Owner& owner) {
    // Timers can go at once, as runTimers() holds the function it is calling outside the list.
    std::erase_if(timers_, [&](const Timer& t) { return t.owner == &owner; });
    for (Tween& tween : tweens_)
        if (tween.owner == &owner) tween.live = false;
    for (TickCallback& callback : tickCallbacks_)
        if (callback.owner == &owner) callback.owner = nullptr;
    sweep();
}

void Clock::atEndOfTick(std::function<void()> f) {
    if (releasing_)
        f();
    else
        releases_.push_back(std::move(f));
}

void Clock::runReleases() {
    if (releasing_) return;
    sweep();  // what was dropped may hold code of a module that closes now
    releasing_ = true;
    // While releasing_ is set, atEndOfTick() calls directly, so the list doesn't grow here. Each
    // function is destroyed before the next one runs.
    for (std::size_t i = 0; i < releases_.size(); ++i) std::exchange(releases_[i], nullptr)();
    releases_.clear();
    releasing_ = false;
}

void Clock::advance() {
    runTimers();
    runTweens();
    runClips();
    runTickCallbacks();
    runReleases();
    clipsMoved_ = false;
    ++ticks_;
}

}  // namespace stage
