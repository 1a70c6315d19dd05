#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Calls `work` with each index below the count, on all cores, and returns when all calls have ended. The
// calls begin in order, and must not throw. Any thread may use it.
void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);

// Begins work that must not throw on another thread, and returns at once.
void InParallel(std::function<void()> work);

}
