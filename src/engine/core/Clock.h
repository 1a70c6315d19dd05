#pragma once

#include <cstdint>

namespace engine {

// The program's clocks. They are sampled at the start of a frame and stay constant during it.
class Clock {
public:
    // A frame is one step of this many seconds, whatever the display does.
    static constexpr double step = 1.0 / 60;
    // Deadlines count as reached this much early, so that 0.05 s is exactly 3 frames.
    static constexpr double slack = 1e-6;

    static double Now();     // game time in seconds; scaled, and paused in the background
    static double RealNow(); // seconds since the start; keeps running in the background
    static int64_t Frame();  // the number of the current frame, starting at 1

    // Wall time, UTC: the system's date, unless a server has shown that it is wrong.
    static int64_t UnixSeconds();
    static int64_t UnixMilliseconds();
    static int64_t Ticks();       // 100 ns since the beginning of year 1
    static int64_t LocalOffset(); // seconds to add for local time

    static double TimeScale();
    static void SetTimeScale(double scale);

    // The frame loop and tests advance the clocks through these.
    static void Reset();
    static void BeginFrame(double realSeconds);
    static void PassReal(double seconds); // time spent in the background
    static void SetWall(int64_t unixMilliseconds);
    static void SetLocalOffset(int64_t seconds);
    static void FollowSystem(); // takes wall time from the system, and notes its time zone
    // Returns whether the system's date or time zone has been set since then.
    static bool IsSystemSetAnew();
    // Whatever counts down has a date in local time. So local time stays in its zone until a sign-in replaces
    // all that, and the sign-in enters the new one.
    static void EnterNewZone();
    // Takes the date of a server's answer, because everything opens and ends in the server's time. It may be
    // of any moment since the question. A clock that is a little behind may stay so. If it were ahead, the
    // game would ask what comes next before the server has ended what was there.
    static void FollowServer(int64_t unixSeconds, int64_t askedAt);
    // What the servers' date adds to the system's, in seconds. Any thread may ask for it.
    static int64_t AheadOfSystem();
};

}
