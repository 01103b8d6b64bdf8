/*
 * Replaces the program's plain new and delete with versions on malloc and free that count, so that
 * a test can compare the number before and after a stretch of code. The forms of new here all pass
 * through take(). Frees aren't counted, so giving memory back doesn't lower the number.
 */
#include "allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

// This is set before any code runs, so it's ready when other files' static objects take memory.
static std::atomic<int> count = 0;

int allocations() {
    return count;
}

static void* take(std::size_t size) {
    ++count;
    return std::malloc(size);
}

static void* takeOrThrow(std::size_t size) {
    if (void* memory = take(size)) return memory;
    throw std::bad_alloc();
}

// All of them, so that none is paired with another library's.
void* operator new(std::size_t size) {
    return takeOrThrow(size);
}
void* operator new[](std::size_t size) {
    return takeOrThrow(size);
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    return take(size);
}
void* operator new[](std::size_t size, const std::nothrow_t&) noexcept {
    return take(size);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete[](void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
void operator delete[](void* memory, std::size_t) noexcept {
    std::free(memory);
}
