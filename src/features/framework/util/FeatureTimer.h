#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Task.h"
#include "foundation/GrowingPause.h"

namespace features::framework {

// Counts down to the end of a plan or race, once a second. It follows the clock, also after a pause in the
// background.
class FeatureTimer : public Owner {
public:
    Event<int64_t> OnPlanTimerUpdate; // carries the seconds left, at once and then down to 1
    Event<> OnPlanTimerEnd;

    // Replaces a countdown that runs. An end date that has passed raises no event.
    void StartTimer(int64_t endDate); // in Unix seconds
    // The same for a date after which the server is asked for what follows. An answer that still names a date
    // that has passed comes from a server that is a little behind. It is followed by another end, after a
    // pause that grows.
    void StartUntilNext(int64_t endDate);
    void RemoveTimer() { ++m_countdown; }

private:
    Task<> CountDown(int64_t endDate, int countdown);
    Task<> EndAgain(double pause, int countdown);

    int m_countdown = 0; // the number of the one that runs; older ones end by themselves
    foundation::PauseUntilDate m_pause;
};

}
