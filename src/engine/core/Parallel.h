#pragma once

#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

namespace engine {

// Calls `work` with each index below the count, on all cores, and returns when all calls have ended. The
// calls begin in order, and must not throw.
template <typename Work>
void ForEachInParallel(size_t count, const Work& work)
{
    std::atomic<size_t> next = 0;
    const auto takeTurns = [&] {
        for (size_t i = next++; i < count; i = next++)
            work(i);
    };
    std::vector<std::jthread> helpers;
    for (size_t i = 1; i < std::min<size_t>(std::thread::hardware_concurrency(), count); ++i)
        helpers.emplace_back(takeTurns);
    takeTurns();
}

}
