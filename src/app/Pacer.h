#pragma once

#include "engine/core/Clock.h"

#include <algorithm>

namespace app {

// How many steps of the game a picture takes. Displays are never quite on time, so half a step is kept
// in hand: one that shows 60 pictures a second gets one step for each.
class Pacer {
public:
    int StepsAfter(double seconds)
    {
        constexpr int most = 4; // of a slow display; what is left beyond them is dropped
        m_time = std::min(m_time + seconds, (most + half) * engine::Clock::Step);
        const int steps = int(m_time / engine::Clock::Step);
        m_time -= steps * engine::Clock::Step;
        return steps;
    }
    // Seconds to wait where no display holds the game up.
    double UntilNext() const { return (1 + half) * engine::Clock::Step - m_time; }
    // A window that the player isn't using is drawn seldom. Its game runs on at full speed.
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

    double m_time = (1 + half) * engine::Clock::Step; // not yet played
    double m_nextBackgroundFrame = 0;
};

}
