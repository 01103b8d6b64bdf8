/*
 * Prints each report to the error stream and keeps it in a list, with one lock for both.
 */
#include "stage/log.h"

#include <iostream>
#include <mutex>

namespace stage {

static std::mutex mutex;
static std::vector<Trouble> all;

void report(const std::string& kind, const std::string& text) {
    const std::lock_guard lock(mutex);
    std::cerr << kind << ": " << text << std::endl;
    all.push_back({kind, text});
}

std::vector<Trouble> troubles() {
    const std::lock_guard lock(mutex);
    // The copy is finished before the lock is released.
    return all;
}

void clearTroubles() {
    const std::lock_guard lock(mutex);
    all.clear();
}

}  // namespace stage
