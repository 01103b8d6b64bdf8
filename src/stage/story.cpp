#include "stage/story.h"

#include "stage/owner.h"
#include "stage/store.h"

namespace stage {

struct Resume::Point {
    Story::Handle story;
    std::shared_ptr<const bool> alive;
    std::shared_ptr<Store> store;
    bool called = false;
    bool waiting = false;
};

void Resume::operator()() const {
    Point& point = *point_;
    if (point.called || !point.story || !*point.alive) return;
    point.called = true;
    if (!point.waiting) return;
    const auto store = point.store;
    point.story.resume();
    store->closeStories();
}

Story StoryPromise::get_return_object() {
    return Story(Story::Handle::from_promise(*this));
}

std::coroutine_handle<> StoryPromise::Final::await_suspend(std::coroutine_handle<StoryPromise> story) noexcept {
    const auto parent = story.promise().parent;
    return parent ? parent : std::noop_coroutine();
}

void StoryPromise::unhandled_exception() {
    throw;
}

std::coroutine_handle<> Story::await_suspend(Handle parent) {
    handle_.promise().owner = parent.promise().owner;
    handle_.promise().parent = parent;
    return handle_;
}

Wait::Wait(std::function<void(Owner&, Resume)> begin) : begin_(std::move(begin)) {}

Wait::~Wait() {
    if (point_) point_->story = nullptr;
}

bool Wait::await_suspend(Story::Handle story) {
    Owner& owner = *story.promise().owner;
    if (owner.ended()) return true;  // the story stops here for good
    const auto point = std::make_shared<Resume::Point>(Resume::Point{story, owner.alive(), owner.store()});
    point_ = point;
    begin_(owner, Resume(point));
    point->waiting = !point->called;
    return point->waiting;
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
        const auto left = std::make_shared<std::size_t>(list->size() + 1);
        const auto ended = [left, resume] {
            if (--*left == 0) resume();
        };
        for (Story& story : *list) owner.play(std::move(story), ended);
        ended();
    });
}

}  // namespace stage
