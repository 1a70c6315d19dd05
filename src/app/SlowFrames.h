#pragma once

#include <optional>
#include <utility>

namespace app {

// Notices when the player has seen too few frames a second for a while. It says so once in ten minutes.
class SlowFrames {
public:
    static constexpr double stretch = 10; // seconds

    // Takes the time of a frame and its length. Returns the frames a second of a slow stretch that ends now.
    std::optional<int> EndingAt(double now, double seconds)
    {
        constexpr double fewest = 25;
        constexpr double pause = 600;
        m_seconds += seconds;
        ++m_frames;
        if (m_seconds < stretch)
            return std::nullopt;
        const double rate = std::exchange(m_frames, 0) / std::exchange(m_seconds, 0);
        if (rate >= fewest || now < m_nextReport)
            return std::nullopt;
        m_nextReport = now + pause;
        return int(rate);
    }
    // The frames until now don't count, because the window was hidden or the machine has slept.
    void BeginAnew() { m_frames = m_seconds = 0; }

private:
    double m_frames = 0;
    double m_seconds = 0;
    double m_nextReport = 0;
};

}
