#pragma once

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

    ~Store() { free(); }
    void free();
    /// Frees the stories that have come to their end, then tells those who wait for them.
    void closeStories();
};

}  // namespace stage
