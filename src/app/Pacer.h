#pragma once

#include "engine/core/Clock.h"

#include <algorithm>

namespace app {

// Decides how many fixed steps to run for each displayed frame. Displays have some jitter, so half a step is
// kept in reserve: a 60 Hz display then gets exactly one step per frame.
class Pacer {
public:
    int StepsAfter(double seconds)
    {
        constexpr int most = 4; // on a slow display; any further time is dropped
        m_time = std::min(m_time + seconds, (most + half) * engine::Clock::step);
        const int steps = int(m_time / engine::Clock::step);
        m_time -= steps * engine::Clock::step;
        return steps;
    }
    // Returns the seconds to wait when no display paces the game.
    double UntilNext() const { return (1 + half) * engine::Clock::step - m_time; }
    // A window that the player isn't using is drawn less often. Its game keeps running at full speed.
    bool MayDraw(double now, bool hasAttention)
    {
        constexpr double backgroundInterval = 0.2;
        if (!hasAttention && now < m_nextBackgroundFrame)
            return false;
        m_nextBackgroundFrame = now + backgroundInterval;
        return true;
    }

private:
    static constexpr double half = 0.5;

    double m_time = (1 + half) * engine::Clock::step; // not yet simulated
    double m_nextBackgroundFrame = 0;
};

}
