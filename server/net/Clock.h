#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

namespace server {

using Duration = std::chrono::microseconds;
using Time = std::chrono::sys_time<Duration>;

// The server's time. It follows the system clock at some speed, or stands still until it is advanced.
class Clock {
public:
    static Clock Real(double speed = 1) { return {SystemTime(), speed}; }
    static Clock Manual(int64_t secondsSince1970 = 1'800'000'000)
    {
        return {Time(std::chrono::seconds(secondsSince1970)), 0};
    }

    Time Now() const { return m_start + std::chrono::round<Duration>((SystemTime() - m_created) * m_speed); }
    void Advance(Duration duration) { m_start += duration; }

    // Returns nullopt for a manual clock, which never gets there by itself.
    std::optional<Duration> RealTimeUntil(Time time) const
    {
        if (m_speed == 0)
            return std::nullopt;
        return std::chrono::ceil<Duration>((time - Now()) / m_speed);
    }

private:
    Clock(Time start, double speed) : m_start(start), m_speed(speed) {}
    static Time SystemTime() { return std::chrono::floor<Duration>(std::chrono::system_clock::now()); }

    Time m_created = SystemTime();
    Time m_start;
    double m_speed;
};

}
