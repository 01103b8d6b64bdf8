#pragma once

#include <coroutine>
#include <functional>
#include <memory>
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
    std::coroutine_handle<> parent;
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
    Wait(const Wait&) = delete;
    ~Wait();

    bool await_ready() const { return false; }
    bool await_suspend(Story::Handle story);
    void await_resume() const {}

private:
    std::function<void(Owner&, Resume)> begin_;
    std::shared_ptr<Resume::Point> point_;
};

Wait seconds(double time);
Wait ticks(int count);
/// Looks once in each tick.
Wait until(std::function<bool()> condition);
/// Plays the stories side by side and goes on when the last has ended.
Wait allOf(std::vector<Story> stories);
template <class... Stories>
Wait all(Stories... stories) {
    std::vector<Story> list;
    (list.push_back(std::move(stories)), ...);
    return allOf(std::move(list));
}

}  // namespace stage
