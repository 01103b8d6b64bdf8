#pragma once

#include "stage/clock.h"
#include "stage/story.h"

#include <cstddef>
#include <memory>
#include <utility>

namespace stage {

class DisplayObject;
struct Store;

/// Targets of a tween of a display object; what isn't named stays as it is.
struct TweenParams {
    std::optional<double> x{}, y{}, scaleX{}, scaleY{}, skewX{}, skewY{};
    std::optional<double> rotation{};  ///< radians, the shorter way
    std::optional<double> alpha{};
    double delay = 0;
    Ease style = ease::linear;
};

/// Whoever makes things that live on has an Owner, and its end ends them all: objects, timers, tweens, listeners,
/// stories. The application has one, each level has one.
///
/// end() may be called from anywhere, also from a callback of its own things: from then on none of them runs, and the
/// memory goes when the tick is over.
class Owner {
public:
    explicit Owner(Clock& clock);
    /// For a part of what `outer` does: it ends with that at the latest.
    explicit Owner(Owner& outer);
    ~Owner();
    Owner(const Owner&) = delete;

    /// Makes an object that lives as long as this owner; code keeps plain pointers to it. If T has a function `built`,
    /// it's called once the whole object exists, so that it may call what subclasses override.
    template <class T, class... Arguments>
    T* make(Arguments&&... arguments) {
        auto* object = new T(std::forward<Arguments>(arguments)...);
        keep(object, sizeof(T), [](void* o) { delete static_cast<T*>(o); });
        if constexpr (requires { object->built(); }) object->built();
        return object;
    }
    /// Gives an object back before the owner's end; its tweens stop now, its memory goes when the tick is over. For
    /// things made often.
    template <class T>
    void release(T* object) {
        if constexpr (requires { object->removeFromParent(); }) object->removeFromParent();
        if constexpr (std::is_polymorphic_v<T>)
            releaseObject(dynamic_cast<void*>(object));
        else
            releaseObject(object);
    }

    void timer(double milliseconds, std::function<void()> f);
    TweenRef tween(double seconds);
    TweenRef tween(DisplayObject& object, double seconds, const TweenParams& params,
                   std::function<void()> then = nullptr);
    void everyTick(std::function<void()> f);
    void everyTickUntil(std::function<bool()> f);
    /// Starts a story, which runs on by itself until its end or the owner's.
    void play(Story story, std::function<void()> then = nullptr);
    /// The same for a lambda that is a story; its captures live as long as the story does.
    template <class F>
    requires std::is_invocable_r_v<Story, F&>
    void play(F lambda) { play(holding(std::move(lambda))); }

    void end();
    bool ended() const { return !*alive_; }
    /// True until the owner's end; listeners keep it to know whether they may still be called.
    std::shared_ptr<const bool> alive() const { return alive_; }
    Clock& clock() const { return clock_; }
    std::size_t objectCount() const;

    /// Objects of all owners that still have memory: what a module must leave at zero before it closes.
    static std::size_t totalObjects();

private:
    friend class Wait;

    void keep(void* object, std::size_t size, void (*destroy)(void*));
    void releaseObject(void* object);
    const std::shared_ptr<Store>& store() const { return store_; }
    template <class F>
    static Story holding(F lambda) {
        co_await lambda();
    }

    Clock& clock_;
    std::shared_ptr<bool> alive_;
    std::shared_ptr<const bool> family_;  ///< alive() of the outermost owner
    std::shared_ptr<Store> store_;
    std::shared_ptr<Store> outer_;
};

/// Listeners to something that happens. They end with the owner under which they were added.
template <class... Arguments>
class Event {
public:
    using Listener = std::function<void(Arguments...)>;

    void add(const Owner& owner, Listener listener) { listeners_.push_back({owner.alive(), std::move(listener)}); }

    /// Calls the listeners in the order of adding; they may add and remove others and end their owners.
    void send(Arguments... arguments) {
        ++depth_;
        for (std::size_t i = 0; i < listeners_.size(); ++i)
            if (*listeners_[i].alive) listeners_[i].call(arguments...);
        --depth_;
        forgetEnded();
    }

    /// Frees the listeners whose owners have ended.
    void forgetEnded() {
        if (depth_ == 0) std::erase_if(listeners_, [](const Entry& e) { return !*e.alive; });
    }

private:
    struct Entry {
        std::shared_ptr<const bool> alive;
        Listener call;
    };
    std::deque<Entry> listeners_;  // stays in place while a listener adds another
    int depth_ = 0;
};

}  // namespace stage
