/*
 * Calls the parallel loop from five threads at once, and from within itself, and counts the calls
 * for each index.
 */
#include "engine/core/Parallel.h"

#include <atomic>
#include <thread>

using namespace engine;

TEST(Parallel, EachIndexIsCalledOnceWhoeverAsks)
{
    std::vector<std::jthread> callers;
    for (const size_t count : {0u, 1u, 3u, 500u, 500u})
        callers.emplace_back([count] {
            for (int round = 0; round < 50; ++round) {
                std::vector<std::atomic<int>> calls(count);
                ForEachInParallel(count, [&](size_t i) {
                    // Index 0 gets its own call and four from the nested loop, hence 5.
                    ++calls[i];
                    if (i == 0)
                        ForEachInParallel(4, [&](size_t) { ++calls[0]; });
                });
                for (size_t i = 0; i < count; ++i)
                    EXPECT_EQ(calls[i], i == 0 ? 5 : 1) << i << " of " << count;
            }
        });
}
