#include "server/net/Clock.h"

#include <thread>

namespace server {

using namespace std::chrono_literals;

TEST(ClockTest, TheTimeForWhichTheProcessWasStoppedDoesNotCount)
{
    Clock clock = Clock::Real(1000);
    clock.Tick();
    const Time start = clock.Now();
    std::this_thread::sleep_for(2200ms);
    EXPECT_LE(clock.Now() - start, 2000s);
    EXPECT_GT(clock.Date() - start, 2100s) << "the date goes on";
    clock.Tick();
    std::this_thread::sleep_for(5ms);
    EXPECT_GT(clock.Now() - start, 2000s);
}

}
