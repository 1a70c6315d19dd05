/*
 * Sleeps 2.3 seconds before a tick and checks that Now then lags Date by over 200 ms.
 */
#include "server/net/Clock.h"

#include <thread>

namespace server {

using namespace std::chrono_literals;

TEST(ClockTest, TheTimeForWhichTheProcessWasStoppedDoesNotCount)
{
    Clock clock = Clock::Real();
    std::this_thread::sleep_for(2300ms);
    clock.Tick();
    const Time now = clock.Now();
    EXPECT_GT(clock.Date() - now, 200ms);
}

}
