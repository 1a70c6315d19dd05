#pragma once

#include "engine/core/Clock.h"

#include <algorithm>

namespace app {

// Decides how many fixed steps to run for each displayed frame. The game's time follows the real time on
// every display. Displays have some jitter, so half a step is kept in reserve: a 60 Hz display then gets
// exactly one step per frame.
//
// After a standstill the game catches up at a few times its speed instead of jumping, so that the player sees
// what has happened. This limit also keeps a machine on which even the steps take too long from running ever
// more of them in each frame.
class Pacer {
public:
    int StepsAfter(double seconds)
    {
        constexpr double step = engine::Clock::step;
        constexpr int mostSpeed = 4;
        constexpr double mostUsual = 0.25; // so that a frame never runs more than a second's steps
        constexpr double mostLag = 10;     // Beyond it, time is dropped.
        m_usual += (std::clamp(seconds, step, mostUsual) - m_usual) / 8;
        m_time = std::min(m_time + seconds, mostLag);
        const int steps = int(std::min(m_time, mostSpeed * m_usual + half * step) / step);
        m_time -= steps * step;
        return steps;
    }
    // Returns the seconds to wait after a frame without a picture. While the picture moves, the display paces
    // the game, and each step must come as soon as it is due: then every picture of a 120 Hz display stays
    // for two of its frames.
    double UntilNext(bool isMoving) const
    {
        return std::max((isMoving ? 1 : 1 + half) * engine::Clock::step - m_time, 0.0);
    }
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
    double m_usual = engine::Clock::step;             // length of the last frames
    double m_nextBackgroundFrame = 0;
};

}
