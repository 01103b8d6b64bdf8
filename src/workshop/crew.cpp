/*
 * Shares numbered pieces of work among threads: the caller and its helpers draw indices from one
 * counter, so a slow piece holds up only its own thread.
 */
#include "workshop/crew.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <thread>
#include <utility>
#include <vector>

namespace workshop {

void onAllCores(int count, const std::function<void(int)>& work) {
    static thread_local bool busy = false;  // work inside of work stays on its core
    std::vector<std::exception_ptr> faults(static_cast<size_t>(count));
    std::atomic<int> next = 0;
    const auto run = [&] {
        // The old value goes back afterwards, because the calling thread lives on and must be able
        // to spread its next work.
        const bool before = std::exchange(busy, true);
        for (int i; (i = next++) < count;) {
            try {
                work(i);
            } catch (...) {
                faults[static_cast<size_t>(i)] = std::current_exception();
            }
        }
        busy = before;
    };
    std::vector<std::jthread> helpers;
    const int cores = busy ? 1 : static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    for (int i = 1; i < std::min(cores, count); ++i) helpers.emplace_back(run);
    run();
    // Clearing joins the helpers, so all faults are written before they are read.
    helpers.clear();
    for (const auto& fault : faults)
        if (fault) std::rethrow_exception(fault);
}

}  // namespace workshop
