/*
 * Runs stories as coroutines that stop at a Wait and go on when its Resume is called.
 * Wait::await_suspend makes a Point, shared by the Wait and its Resumes, and hands a Resume to
 * `begin`. Calling that continues the story, and a story that ends passes control to the parent
 * that awaits it. The functions at the end build waits from an Owner's timers and from stories it
 * plays.
 */
#include "stage/story.h"

#include "stage/owner.h"
#include "stage/store.h"

namespace stage {

// What a Wait and its Resumes share. The Wait clears `story` when it goes, so a Resume called late
// finds nothing to continue.
struct Resume::Point {
    Story::Handle story;
    std::shared_ptr<const bool> alive;
    std::shared_ptr<Store> store;
    Clock* clock;
    bool called = false;
    bool waiting = false;
    bool cancelled = false;
};

void Resume::operator()() const {
    Point& point = *point_;
    if (point.called || !point.story || !*point.alive) return;
    point.called = true;
    // Still inside `begin`: the story mustn't be resumed from within its own await_suspend. The
    // mark in `called` is enough, as await_suspend then lets it go straight on.
    if (!point.waiting) return;
    // Held in a local, because the resumed story may destroy its Wait and the callback that holds
    // this Resume, while the Store is needed afterwards.
    const auto store = point.store;
    point.story.resume();
    store->closeStories();
}

void Resume::cancel() const {
    Point& point = *point_;
    if (point.called || !point.story || !*point.alive) return;
    point.called = point.cancelled = true;
    Story::Handle first = point.story;
    while (first.promise().parent) first = first.promise().parent;
    point.store->cancel(first, *point.clock);
}

Story StoryPromise::get_return_object() {
    return Story(Story::Handle::from_promise(*this));
}

std::coroutine_handle<> StoryPromise::Final::await_suspend(std::coroutine_handle<StoryPromise> story) noexcept {
    if (const auto parent = story.promise().parent) return parent;
    return std::noop_coroutine();
}

void StoryPromise::unhandled_exception() {
    throw;
}

std::coroutine_handle<> Story::await_suspend(Handle parent) {
    handle_.promise().owner = parent.promise().owner;
    handle_.promise().parent = parent;
    return handle_;
}

// The functions come by value: the coroutine starts later, when the caller's own may be gone, and
// its frame keeps these.
static Story storyOf(std::function<void(Owner&, Resume)> begin, std::function<void()> cancelled) {
    co_await Wait(std::move(begin), std::move(cancelled));
}

Story::Story(Wait&& wait) : Story(storyOf(std::move(wait.begin_), std::move(wait.cancelled_))) {}

Wait::Wait(std::function<void(Owner&, Resume)> begin) : begin_(std::move(begin)) {}

Wait::Wait(std::function<void(Owner&, Resume)> begin, std::function<void()> cancelled)
    : begin_(std::move(begin)), cancelled_(std::move(cancelled)) {}

Wait::~Wait() {
    if (!point_) return;
    point_->story = nullptr;
    std::erase_if(point_->store->waits, [this](const Store::Waiting& w) { return w.wait == this; });
}

bool Wait::await_suspend(Story::Handle story) {
    Owner& owner = *story.promise().owner;
    if (owner.ended()) return true;  // the story stops here for good
    const auto point =
        std::make_shared<Resume::Point>(Resume::Point{story, owner.alive(), owner.store(), &owner.clock()});
    point_ = point;
    if (cancelled_) owner.store()->waits.push_back({this, std::move(cancelled_)});
    begin_(owner, Resume(point));
    point->waiting = !point->called;
    // False lets the story run on at once, as when `begin` called the Resume. A cancel inside
    // `begin` sets `called` too, but then the story must stay suspended.
    return point->waiting || point->cancelled;
}

Wait seconds(double time) {
    return Wait([time](Owner& owner, Resume resume) { owner.timer(time * 1000, resume); });
}

Wait ticks(int count) {
    return Wait([count](Owner& owner, Resume resume) {
        if (count <= 0)
            resume();
        else
            owner.timer(count * 1000.0 / ticksPerSecond, resume);
    });
}

Wait until(std::function<bool()> condition) {
    return Wait([condition = std::move(condition)](Owner& owner, Resume resume) {
        if (condition()) return resume();
        owner.everyTickUntil([condition, resume] {
            if (!condition()) return false;
            resume();
            return true;
        });
    });
}

Wait allOf(std::vector<Story> stories) {
    auto list = std::make_shared<std::vector<Story>>(std::move(stories));
    return Wait([list](Owner& owner, Resume resume) {
        // One more than there are stories, for the call after the loop. Two stories that end
        // inside play take it from 3 to 1, and that last call to 0. An empty list resumes at once.
        const auto left = std::make_shared<std::size_t>(list->size() + 1);
        const auto ended = [left, resume] {
            if (--*left == 0) resume();
        };
        for (Story& story : *list) owner.play(std::move(story), ended);
        ended();
    });
}

Wait firstOf(std::vector<Story> stories, int* winner) {
    struct Race {
        std::vector<Story> stories;
        std::vector<std::unique_ptr<Owner>> owners;  // each story's own, so that it ends with all that it waits for
        bool over = false;
    };
    auto race = std::make_shared<Race>(Race{std::move(stories), {}, false});
    return Wait([race, winner](Owner& owner, Resume resume) {
        const auto kept = race;  // its end may come within the loop
        for (std::size_t i = 0; i < kept->stories.size() && !kept->over; ++i) {
            kept->owners.push_back(std::make_unique<Owner>(owner));
            Owner& own = *kept->owners.back();
            own.play(std::move(kept->stories[i]), [race = kept, i, winner, resume] {
                // The first story to end sets `over`, which also stops the loop above. One that
                // ends later neither changes the winner nor resumes again.
                if (std::exchange(race->over, true)) return;
                if (winner) *winner = static_cast<int>(i);
                for (const auto& other : race->owners) other->end();
                resume();
            });
        }
    });
}

}  // namespace stage
