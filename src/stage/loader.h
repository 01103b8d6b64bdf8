#pragma once

#include "stage/owner.h"
#include "stage/texture.h"

#include <functional>
#include <memory>
#include <string>

namespace stage {

/// Reads a whole file; null, without a log line, when it can't be read.
std::shared_ptr<Bytes> readFile(const std::string& path);

/// Does slow work beside the game. Results arrive in ticks, in the order in which the work was given.
class Loader {
public:
    explicit Loader(Owner& owner);
    ~Loader();
    Loader(const Loader&) = delete;

    /// `work` runs on another thread and may touch nothing of the game; `done` runs in a tick with its result, and not
    /// at all after the owner's end.
    template <class Result>
    void run(std::function<Result()> work, std::function<void(Result)> done) {
        auto result = std::make_shared<std::unique_ptr<Result>>();
        add([result, work = std::move(work)] { *result = std::make_unique<Result>(work()); },
            [result, done = std::move(done)] { done(std::move(**result)); });
    }

    /// True in tests: each tick waits for all work given before it, so that every run goes the same way.
    static bool inStep;

private:
    struct Queue;
    void add(std::function<void()> work, std::function<void()> done);
    std::shared_ptr<Queue> queue_;
};

}  // namespace stage
