/*
 * Limits how much freed memory glibc's allocator holds on to.
 */
#include "stage/memory.h"

#include <malloc.h>

namespace stage {

void keepMemorySmall() {
    constexpr int megabyte = 1 << 20;
    mallopt(M_ARENA_MAX, 2);
    // Setting this also stops glibc from raising the threshold by itself.
    mallopt(M_MMAP_THRESHOLD, megabyte);
    mallopt(M_TRIM_THRESHOLD, 64 * megabyte);
    mallopt(M_TOP_PAD, 16 * megabyte);
}

void returnMemory() {
    malloc_trim(0);
}

}  // namespace stage
