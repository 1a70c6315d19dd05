#pragma once

#include <algorithm>
#include <utility>

namespace foundation {

// The pauses between attempts to reach a server, in seconds. Each is twice as long as the one before.
class GrowingPause {
public:
    constexpr GrowingPause(double first, double longest) : m_first(first), m_longest(longest), m_next(first)
    {
    }

    double Next() { return std::exchange(m_next, std::min(2 * m_next, m_longest)); }
    void Reset() { m_next = m_first; } // after a success

private:
    double m_first;
    double m_longest;
    double m_next;
};

}
