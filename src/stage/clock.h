#pragma once

#include "stage/ease.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <vector>

namespace stage {

class Clip;
class Owner;

inline constexpr int ticksPerSecond = 60;

/// A number that a tween moves: a plain field, or a pair of functions.
class Property {
public:
    Property(double& field) : target_(&field) {}
    Property(void* target, double (*get)(const void*), void (*set)(void*, double))
        : target_(target), get_(get), set_(set) {}

    double get() const { return get_ ? get_(target_) : *static_cast<double*>(target_); }
    void set(double value) const {
        if (set_)
            set_(target_, value);
        else
            *static_cast<double*>(target_) = value;
    }
    const void* target() const { return target_; }

private:
    void* target_;
    double (*get_)(const void*) = nullptr;
    void (*set_)(void*, double) = nullptr;
};

/// property<&Group::volume, &Group::setVolume>(group)
template <auto Get, auto Set, class T>
Property property(T& target) {
    return {&target, [](const void* t) { return static_cast<double>((static_cast<const T*>(t)->*Get)()); },
            [](void* t, double v) { (static_cast<T*>(t)->*Set)(v); }};
}

/// Names a running tween. It may be kept after the tween's end: every call then does nothing.
class TweenRef {
public:
    TweenRef() = default;

    TweenRef& to(Property property, double value);
    /// Turns to an angle in radians the shorter way.
    TweenRef& turn(double& rotation, double angle);
    TweenRef& style(Ease ease);
    TweenRef& delay(double seconds);
    TweenRef& onUpdate(std::function<void()> f);
    TweenRef& then(std::function<void()> f);
    /// Leaves the values where they are; `then` isn't called.
    void stop();
    bool running() const;

private:
    friend class Clock;
    TweenRef(class Clock* clock, int slot, std::uint32_t serial) : clock_(clock), slot_(slot), serial_(serial) {}
    struct Tween* tween() const;

    class Clock* clock_ = nullptr;
    int slot_ = 0;
    std::uint32_t serial_ = 0;
};

/// The one clock of the game. A tick is 1/60 s and runs, in this order: input, due timers, tweens, clips, per-tick
/// callbacks, releases. Nothing in the game reads any other time.
class Clock {
public:
    Clock();
    ~Clock();
    Clock(const Clock&) = delete;

    std::int64_t ticks() const { return ticks_; }
    double seconds() const { return static_cast<double>(ticks_) / ticksPerSecond; }

    /// Calls f once, at the first tick that lies at least this long ahead; never inside this call.
    void addTimer(Owner& owner, double milliseconds, std::function<void()> f);
    /// Starts with the next tick. Start values are read when the delay is over; of several tweens on one number the one
    /// added last wins.
    TweenRef addTween(Owner& owner, double seconds);
    /// Calls f in every tick until it returns true, in the order of adding, those added during the pass included.
    void addTickCallback(Owner& owner, std::function<bool()> f);
    /// Runs f when nothing of this tick is on the stack any more, in the order of adding; at once if that is now.
    void atEndOfTick(std::function<void()> f);

    void stopTweensOn(const void* begin, const void* end);
    /// Drops all that the owner has here. Its callbacks don't run again.
    void drop(const Owner& owner);

    /// Everything of a tick after the input.
    void advance();
    void runReleases();

    int runningTweens() const;

private:
    friend class TweenRef;
    friend class Clip;
    struct Timer;
    struct TickCallback;

    void runTimers();
    void runTweens();
    void runClips();
    void runTickCallbacks();
    /// Frees what has ended, unless it's being walked over.
    void sweep();

    std::int64_t ticks_ = 0;
    std::vector<Timer> timers_;
    std::deque<struct Tween> tweens_;
    std::vector<int> freeTweens_;
    std::vector<int> tweenOrder_;
    std::vector<Clip*> clips_;  ///< playing
    std::deque<TickCallback> tickCallbacks_;
    std::vector<std::function<void()>> releases_;
    bool walking_ = false;     ///< tweens or tick callbacks are being run
    bool clipsMoved_ = false;  ///< in this tick
    bool releasing_ = false;
};

}  // namespace stage
