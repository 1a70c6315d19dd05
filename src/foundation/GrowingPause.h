#pragma once

#include "engine/core/Clock.h"
#include "engine/data/Random.h"

#include <algorithm>
#include <utility>

namespace foundation {

// The pauses between attempts to reach a server, in seconds. Each is about twice as long as the one before.
// They differ by chance, because all clients lose a server in the same second, and must not all come back in
// the same second.
class GrowingPause {
public:
    constexpr GrowingPause(double first, double longest) : m_first(first), m_longest(longest), m_next(first)
    {
    }

    double Next()
    {
        const double pause = std::exchange(m_next, std::min(2 * m_next, m_longest));
        return pause * engine::data::Random::Shared().Between(0.8F, 1);
    }
    void Reset() { m_next = m_first; } // after a success

private:
    double m_first;
    double m_longest;
    double m_next;
};

// The pauses before a server is asked for what follows a date that it has named, such as the end of a race.
// While its answers still name a date that has passed, its clock is behind, and the pauses grow. Keep this as
// a member, because each answer would begin a new one with short pauses.
//
//     m_refresh = RefreshAfter(m_pause.Until(plan.endDate));
class PauseUntilDate {
public:
    // Takes Unix seconds, and returns seconds.
    double Until(int64_t date)
    {
        const int64_t left = date - Clock::UnixSeconds();
        if (left < 0)
            return m_pause.Next();
        m_pause.Reset();
        return double(left + 1);
    }

private:
    GrowingPause m_pause{2, 600};
};

}
