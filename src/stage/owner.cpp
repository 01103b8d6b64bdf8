/*
 * Ties objects, stories, timers and tweens to an owner and ends them together with it. The owner's
 * store holds what has to be destroyed and is shared, so that it can outlast the owner until the
 * tick is over. Owners nest: ending one ends its inner ones first. Once ended, an owner ignores
 * new timers, callbacks and stories.
 */
#include "stage/owner.h"

#include "stage/display.h"
#include "stage/store.h"

namespace stage {

static std::size_t allObjects = 0;

// Stories go before objects, as their frames may still refer to them, and within both the youngest
// goes first. Each entry leaves its list before it's destroyed, so a destructor doesn't meet it
// there again.
void Store::free() {
    while (!stories.empty()) {
        const auto story = stories.back();
        stories.pop_back();
        story.destroy();
    }
    while (!objects.empty()) {
        const Kept kept = objects.back();
        objects.pop_back();
        --allObjects;
        kept.destroy(kept.object);
    }
}

void Store::closeStories() {
    // The callbacks run only after the list has been cleaned, because they may start stories and
    // so change it.
    std::vector<std::function<void()>> ends;
    std::erase_if(stories, [&ends](Story::Handle story) {
        if (!story.done()) return false;
        if (story.promise().onEnd) ends.push_back(std::move(story.promise().onEnd));
        story.destroy();
        return true;
    });
    for (const auto& end : ends) end();
}

void Store::cancel(Story::Handle story, Clock& clock) {
    // Does nothing for a story that has already been closed or cancelled.
    if (!std::erase(stories, story)) return;
    // Taken out first, since destroying the story destroys its promise, too.
    const auto then = std::move(story.promise().onEnd);
    clock.atEndOfTick([story] { story.destroy(); });  // at once if the tick is over
    if (then) then();
}

Owner::Owner(Clock& clock)
    : clock_(clock), alive_(std::make_shared<bool>(true)), family_(alive_), store_(std::make_shared<Store>()) {}

Owner::Owner(Owner& outer) : Owner(outer.clock_) {
    // The whole tree shares the flag of its outermost owner.
    family_ = outer.family_;
    outer_ = outer.store_;
    outer_->inner.push_back(this);
    if (outer.ended()) end();
}

Owner::~Owner() {
    end();
}

// The flag falls first, so that a second call returns at once and nothing new is accepted during
// the rest. Each inner owner removes itself from the list, which ends the loop over them.
void Owner::end() {
    if (ended()) return;
    *alive_ = false;
    if (outer_) std::erase(outer_->inner, this);
    while (!store_->inner.empty()) store_->inner.back()->end();
    clock_.drop(*this);
    // The list is emptied before the calls. They're left out when the outermost owner has ended,
    // since then everything goes.
    for (const Store::Waiting& waiting : std::exchange(store_->waits, {}))
        if (*family_) waiting.cancelled();
    // The callback holds the store itself, because the owner may be gone by then.
    clock_.atEndOfTick([store = store_] { store->free(); });
}

void Owner::keep(void* object, std::size_t size, void (*destroy)(void*)) {
    store_->objects.push_back({object, size, destroy});
    ++allObjects;
}

void Owner::releaseObject(void* object) {
    auto& objects = store_->objects;
    // Things that come and go are among the youngest.
    for (std::size_t i = objects.size(); i-- > 0;) {
        const Store::Kept kept = objects[i];
        if (kept.object != object) continue;
        objects.erase(objects.begin() + static_cast<std::ptrdiff_t>(i));
        --allObjects;
        const auto* begin = static_cast<const char*>(object);
        // Stops the tweens whose target lies within the object's bytes, before its memory goes.
        clock_.stopTweensOn(begin, begin + kept.size);
        clock_.atEndOfTick([kept] { kept.destroy(kept.object); });
        return;
    }
}

std::size_t Owner::objectCount() const {
    return store_->objects.size();
}

std::size_t Owner::totalObjects() {
    return allObjects;
}

void Owner::timer(double milliseconds, std::function<void()> f) {
    if (!ended()) clock_.addTimer(*this, milliseconds, std::move(f));
}

TweenRef Owner::tween(double seconds) {
    return ended() ? TweenRef() : clock_.addTween(*this, seconds);
}

TweenRef Owner::tween(DisplayObject& o, double seconds, const TweenParams& params, std::function<void()> then) {
    TweenRef tween = this->tween(seconds).delay(params.delay).style(params.style).then(std::move(then));
    // Pairs each field with its wish; a field without a value gets no tween and can be moved by
    // others.
    const std::pair<double&, const std::optional<double>&> fields[] = {
        {o.x, params.x},         {o.y, params.y},         {o.scaleX, params.scaleX}, {o.scaleY, params.scaleY},
        {o.skewX, params.skewX}, {o.skewY, params.skewY}, {o.alpha, params.alpha},
    };
    for (const auto& [field, value] : fields)
        if (value) tween.to(field, *value);
    if (params.rotation) tween.turn(o.rotation, *params.rotation);
    return tween;
}

void Owner::everyTick(std::function<void()> f) {
    everyTickUntil([f = std::move(f)] {
        f();
        // False means "not finished", so the callback stays until the owner ends.
        return false;
    });
}

void Owner::everyTickUntil(std::function<bool()> f) {
    if (!ended()) clock_.addTickCallback(*this, std::move(f));
}

void Owner::play(Story story, std::function<void()> then) {
    if (ended()) return;
    const auto handle = std::exchange(story.handle_, nullptr);
    handle.promise().owner = this;
    handle.promise().onEnd = std::move(then);
    store_->stories.push_back(handle);
    // The story may destroy this owner while it runs, so afterwards only the local store is used.
    const auto store = store_;
    handle.resume();
    // A story that ran through without waiting is closed here, and its `then` is called before
    // play returns.
    store->closeStories();
}

}  // namespace stage
