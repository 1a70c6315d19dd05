#pragma once

#include "engine/scene/Routine.h"
#include "foundation/GrowingPause.h"
#include "foundation/Query.h"

#include <functional>

namespace foundation {

// Decides when a server is asked for what follows, such as the next season. After each answer the owner says
// when to ask again, and only the last word counts. The pauses grow while answers are missing, and while they
// still name a date that has passed, because the server's clock is behind.
//
//     if (plan)
//         m_nextPlan.AskAt(plan->endDate);
//     else
//         m_nextPlan.OnFailure(plan);
class NextQuestion : public Owner {
public:
    explicit NextQuestion(std::function<void()> ask) : m_ask(std::move(ask)) {}

    void AskAt(int64_t date) { m_wait = AskAfter(date); } // in Unix seconds
    void AskAgain() { AskAt(0); }                         // after a growing pause
    void Stop() { m_wait.Stop(); }
    // Asks again, unless the server has said that there is nothing, or the session has ended.
    void OnFailure(const Failure& why)
    {
        if (!why.HasNothing() && !why.isReported)
            AskAgain();
    }

private:
    Routine AskAfter(int64_t date);

    std::function<void()> m_ask;
    Routine m_wait;
    GrowingPause m_pause{2, 600};
};

}
