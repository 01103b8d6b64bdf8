#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace stage {

class Owner;
class Story;
class Clip;

/// Continues a waiting story; calling it twice, or after the story is gone, does nothing.
class Resume {
public:
    void operator()() const;
    /// What the story waits for won't come: it ends here, and so do those that await it.
    void cancel() const;

private:
    friend class Wait;
    struct Point;
    explicit Resume(std::shared_ptr<Point> point) : point_(std::move(point)) {}
    std::shared_ptr<Point> point_;
};

class StoryPromise {
public:
    Story get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<StoryPromise> story) noexcept;
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    Owner* owner = nullptr;
    std::coroutine_handle<StoryPromise> parent;
    std::function<void()> onEnd;
};

/// Steps of the game that read top to bottom:
///
///     Story Game::branchTakeKey() {
///         co_await walk(hero, keyPoint);
///         hero->visible = false;
///         mcTakeKey->play();
///         co_await frame(mcTakeKey, 40);
///         ...
///
/// A story begins when an Owner plays it or another story awaits it, and ends at the latest with that owner. What can
/// be awaited always comes from a function and can't be copied.
class [[nodiscard]] Story {
public:
    using promise_type = StoryPromise;
    using Handle = std::coroutine_handle<StoryPromise>;

    explicit Story(Handle handle) : handle_(handle) {}
    /// A story of one wait, for all() and first().
    Story(class Wait&& wait);
    Story(Story&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Story& operator=(Story&&) = delete;
    ~Story() {
        if (handle_) handle_.destroy();
    }

    bool await_ready() const { return false; }
    std::coroutine_handle<> await_suspend(Handle parent);
    void await_resume() const {}

private:
    friend class Owner;
    Handle handle_;
};

/// One wait of a story, made of anything that takes a callback.
class [[nodiscard]] Wait {
public:
    /// `begin` runs when the story reaches the wait; the story goes on when the Resume is called, at once if that
    /// happens inside `begin`.
    explicit Wait(std::function<void(Owner&, Resume)> begin);
    /// `cancelled` runs when the story is ended while it waits, though not at the end of the whole level.
    Wait(std::function<void(Owner&, Resume)> begin, std::function<void()> cancelled);
    Wait(const Wait&) = delete;
    ~Wait();

    bool await_ready() const { return false; }
    bool await_suspend(Story::Handle story);
    void await_resume() const {}

private:
    friend class Story;
    std::function<void(Owner&, Resume)> begin_;
    std::function<void()> cancelled_;  ///< until the story waits
    std::shared_ptr<Resume::Point> point_;
};

Wait seconds(double time);
Wait ticks(int count);
/// Looks once in each tick.
Wait until(std::function<bool()> condition);
/// Plays the stories side by side and goes on when the last has ended.
Wait allOf(std::vector<Story> stories);
/// Plays the stories side by side and goes on when the first has ended. The others end there too, with all that they
/// wait for; what else they shall take along they hold in a variable. `winner` tells which it was, from 0.
Wait firstOf(std::vector<Story> stories, int* winner = nullptr);

template <class... Stories>
std::vector<Story> storiesOf(Stories&&... stories) {
    std::vector<Story> list;
    (list.emplace_back(std::forward<Stories>(stories)), ...);
    return list;
}
/// co_await all(walk(), door->opened()): stories and waits.
template <class... Stories>
Wait all(Stories&&... stories) {
    return allOf(storiesOf(std::forward<Stories>(stories)...));
}
template <class... Stories>
requires(std::is_constructible_v<Story, Stories>&&...) Wait first(Stories&&... stories) {
    return firstOf(storiesOf(std::forward<Stories>(stories)...));
}
/// int ended; co_await first(ended, arrival(), skipButton->tapped());
template <class... Stories>
Wait first(int& winner, Stories&&... stories) {
    return firstOf(storiesOf(std::forward<Stories>(stories)...), &winner);
}

}  // namespace stage
