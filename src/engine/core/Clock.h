#pragma once

#include <cstdint>

namespace engine {

// The clocks, read once at the start of a frame and constant in it.
class Clock {
public:
    // A frame is one step of this many seconds, whatever the display does.
    static constexpr double Step = 1.0 / 60;
    // Times are due this much early, so that 0.05 s is exactly 3 frames.
    static constexpr double Slack = 1e-6;

    static double Now();     // game time in seconds: scaled, and still in the background
    static double RealNow(); // seconds since the start, running on in the background
    static int64_t Frame();  // number of the present frame, the first is 1

    // Wall time, UTC.
    static int64_t UnixSeconds();
    static int64_t UnixMilliseconds();
    static int64_t Ticks();       // 100 ns since the beginning of year 1
    static int64_t LocalOffset(); // seconds to add for local time

    static double TimeScale();
    static void SetTimeScale(double scale);

    // For the frame loop and for tests, which turn the clocks by hand.
    static void Reset();
    static void BeginFrame(double realSeconds);
    static void PassReal(double seconds); // a stay in the background
    static void SetWall(int64_t unixMilliseconds);
    static void SetLocalOffset(int64_t seconds);
    static void FollowSystem(); // wall time and zone as the machine tells them
};

}
