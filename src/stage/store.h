#pragma once

#include "stage/clock.h"
#include "stage/story.h"

#include <cstddef>
#include <vector>

namespace stage {

/// The memory behind an Owner: it outlives the owner's end until nothing of the tick is on the stack.
struct Store {
    struct Kept {
        void* object;
        std::size_t size;
        void (*destroy)(void*);
    };
    std::vector<Kept> objects;
    std::vector<Story::Handle> stories;
    std::vector<Owner*> inner;  ///< owners that end with this one
    struct Waiting {
        const void* wait;
        std::function<void()> cancelled;
    };
    std::vector<Waiting> waits;  ///< those that want to know when they're cancelled

    ~Store() { free(); }
    void free();
    /// Frees the stories that have come to their end, then tells those who wait for them.
    void closeStories();
    /// Ends a story that waits. Those who wait for it are told now, its memory goes when the tick is over.
    void cancel(Story::Handle story, Clock& clock);
};

}  // namespace stage
