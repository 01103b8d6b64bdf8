#pragma once

#include <functional>

namespace workshop {

/// Runs work(0) to work(count - 1) on all cores. The first fault, by index, comes out when all are done.
void onAllCores(int count, const std::function<void(int)>& work);

}  // namespace workshop
