#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <optional>

namespace server {

using Duration = std::chrono::microseconds;
using Time = std::chrono::sys_time<Duration>;

// The server's time. It runs at some speed, or stands still until it is advanced.
class Clock {
public:
    static Clock Real(double speed = 1) { return {SystemTime(), speed}; }
    static Clock Manual(int64_t secondsSince1970 = 1'800'000'000)
    {
        return {Time(std::chrono::seconds(secondsSince1970)), 0};
    }

    // For timers. It starts at the present date, but then neither follows changes of the system clock nor
    // counts the time for which the whole process was stopped.
    Time Now() const { return NowAt(Steady::now()); }
    // For what is kept longer than the server runs.
    Time Date() const { return m_date + Scaled(SystemTime() - m_created); }

    void Advance(Duration duration)
    {
        m_now += duration;
        m_date += duration;
    }
    // Has to be called about once a second, because a longer gap counts as a stop of the process.
    void Tick()
    {
        const auto now = Steady::now();
        m_now = NowAt(now);
        m_ticked = now;
    }

    // Returns nullopt for a manual clock, which never gets there by itself.
    std::optional<Duration> RealTimeUntil(Time time) const
    {
        if (m_speed == 0)
            return std::nullopt;
        return std::chrono::ceil<Duration>((time - Now()) / m_speed);
    }

private:
    using Steady = std::chrono::steady_clock;
    static constexpr std::chrono::seconds longestGap{2};

    Clock(Time start, double speed) : m_date(start), m_now(start), m_speed(speed) {}
    static Time SystemTime() { return std::chrono::floor<Duration>(std::chrono::system_clock::now()); }
    Duration Scaled(auto duration) const { return std::chrono::round<Duration>(duration * m_speed); }
    Time NowAt(Steady::time_point now) const
    {
        return m_now + Scaled(std::min<Steady::duration>(now - m_ticked, longestGap));
    }

    Time m_created = SystemTime();
    Time m_date; // when it was created
    Time m_now;  // at the last tick
    Steady::time_point m_ticked = Steady::now();
    double m_speed;
};

}
