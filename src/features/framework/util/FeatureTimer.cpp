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

void FeatureTimer::StartUntilNext(int64_t endDate)
{
    StartTimer(endDate);
    const double pause = m_pause.Until(endDate);
    if (endDate > 0 && endDate <= Clock::UnixSeconds())
        EndAgain(pause, m_countdown);
}

Task<> FeatureTimer::EndAgain(double pause, int countdown)
{
    co_await engine::RealSeconds(pause);
    if (countdown == m_countdown)
        OnPlanTimerEnd.Raise();
}

Task<> FeatureTimer::CountDown(int64_t endDate, int countdown)
{
    while (countdown == m_countdown) {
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
