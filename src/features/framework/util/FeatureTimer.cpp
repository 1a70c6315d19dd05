/*
 * Counts down in a coroutine that is cancelled by number: StartTimer and RemoveTimer raise
 * m_countdown, and a CountDown that holds an older number leaves its loop when it next wakes,
 * without raising the end event.
 */
#include "features/framework/util/FeatureTimer.h"

#include "engine/core/Clock.h"
#include "engine/scene/NextFullSecond.h"

namespace features::framework {

void FeatureTimer::StartTimer(int64_t endDate)
{
    RemoveTimer();
    if (endDate > Clock::UnixSeconds())
        CountDown(endDate, m_countdown);
}

Task<> FeatureTimer::CountDown(int64_t endDate, int countdown)
{
    while (countdown == m_countdown) {
        // Taken from the clock in each round, so a late wake-up skips seconds instead of
        // stretching the countdown.
        const int64_t left = endDate - Clock::UnixSeconds();
        if (left <= 0) {
            OnPlanTimerEnd.Raise();
            co_return;
        }
        OnPlanTimerUpdate.Raise(left);
        co_await engine::NextFullSecond();
    }
}

}
