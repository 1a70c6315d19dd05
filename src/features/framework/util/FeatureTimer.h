#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Task.h"

namespace features::framework {

// Counts down to the end of a plan or race, once a second. It follows the clock, also after a pause in the
// background.
class FeatureTimer : public Owner {
public:
    Event<int64_t> OnPlanTimerUpdate; // carries the seconds left, at once and then down to 1
    Event<> OnPlanTimerEnd;

    // Replaces a countdown that runs. An end date that has passed raises no event.
    void StartTimer(int64_t endDate); // in Unix seconds
    void RemoveTimer() { ++m_countdown; }

private:
    Task<> CountDown(int64_t endDate, int countdown);

    int m_countdown = 0; // the number of the one that runs; older ones end by themselves
};

}
