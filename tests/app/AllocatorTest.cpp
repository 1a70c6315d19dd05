/*
 * Follows the process's resident memory to see that freed memory stays with the allocator at first
 * and goes back to the system after five minutes without use.
 */
#include "app/Allocator.h"

#include <fstream>
#include <unistd.h>
#include <vector>

namespace app {

namespace {

size_t ResidentMegabytes()
{
    size_t pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * size_t(getpagesize()) >> 20;
}

TEST(Allocator, GivesBackWhatIsNotUsedForSomeMinutes)
{
#if __has_feature(address_sanitizer)
    GTEST_SKIP() << "the sanitizer has an allocator of its own";
#endif
    Allocator allocator;
    std::vector<std::string> images;
    const auto use = [&] {
        for (int i = 0; i < 200; ++i)
            images.emplace_back(1 << 20, 'x');
    };
    use();
    const std::string above = std::move(images.back()); // keeps the heap from shrinking by itself
    const size_t full = ResidentMegabytes();

    images.clear();
    for (double now = 0; now < 300; now += 10)
        allocator.GiveBackUnused(now);
    // Using it all again just before the call at 300 starts the wait anew, so the memory must
    // still be there afterwards, and be gone by 610.
    use();
    allocator.GiveBackUnused(300);
    images.clear();
    EXPECT_GT(ResidentMegabytes(), full - 100);

    for (double now = 310; now <= 610; now += 10)
        allocator.GiveBackUnused(now);
    EXPECT_LT(ResidentMegabytes(), full - 100);
}

}

}
