#pragma once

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

}
