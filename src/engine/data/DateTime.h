#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine::data {

// A duration, which may be negative, in ticks of 100 ns. Its components (2 days, 3 hours, ...) all carry its
// sign; its totals express the whole duration in one unit.
class TimeSpan {
public:
    static constexpr int64_t ticksPerMillisecond = 10'000;
    static constexpr int64_t ticksPerSecond = 1000 * ticksPerMillisecond;
    static constexpr int64_t ticksPerMinute = 60 * ticksPerSecond;
    static constexpr int64_t ticksPerHour = 60 * ticksPerMinute;
    static constexpr int64_t ticksPerDay = 24 * ticksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : m_ticks(ticks) {}
    // The result is clamped to 10,000 years, because a server may send an absurd value.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr int Days() const { return static_cast<int>(m_ticks / ticksPerDay); }
    constexpr int Hours() const { return static_cast<int>(m_ticks / ticksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(m_ticks / ticksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(m_ticks / ticksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(m_ticks / ticksPerMillisecond % 1000); }

    constexpr int64_t Ticks() const { return m_ticks; }
    constexpr double TotalDays() const { return static_cast<double>(m_ticks) / ticksPerDay; }
    constexpr double TotalHours() const { return static_cast<double>(m_ticks) / ticksPerHour; }
    constexpr double TotalMinutes() const { return static_cast<double>(m_ticks) / ticksPerMinute; }
    constexpr double TotalSeconds() const { return static_cast<double>(m_ticks) / ticksPerSecond; }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.m_ticks + b.m_ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.m_ticks - b.m_ticks); }
    constexpr TimeSpan operator-() const { return TimeSpan(-m_ticks); }
    constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    int64_t m_ticks = 0;
};

// A date and time, in ticks of 100 ns since the start of year 1. It has no time zone: its user must know
// whether it is UTC or local time.
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : m_ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromUnixSeconds(int64_t seconds);
    static DateTime UtcNow();
    static DateTime LocalNow();
    // Parses the default format of ToText, and "2024-05-31T08:15:00". With a trailing "Z" or "+0200" the
    // result is converted to local time.
    static std::optional<DateTime> Parse(std::string_view text);

    constexpr int64_t Ticks() const { return m_ticks; }
    constexpr TimeSpan SinceUnixEpoch() const { return TimeSpan(m_ticks - unixEpochTicks); }
    constexpr int64_t UnixSeconds() const { return SinceUnixEpoch().Ticks() / TimeSpan::ticksPerSecond; }
    // Returns the midnight at the start of this day.
    constexpr DateTime Date() const { return DateTime(m_ticks - m_ticks % TimeSpan::ticksPerDay); }
    constexpr TimeSpan TimeOfDay() const { return *this - Date(); }

    DateTime FromUtcToLocal() const;

    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.m_ticks - b.m_ticks); }
    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return DateTime(a.m_ticks + b.Ticks()); }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return DateTime(a.m_ticks - b.Ticks()); }
    friend constexpr auto operator<=>(DateTime, DateTime) = default;

private:
    static constexpr int64_t unixEpochTicks = 719162 * TimeSpan::ticksPerDay;
    int64_t m_ticks = 0;
};

// Formats with a pattern such as "yyyy-MM-dd HH:mm:ss.fff", "dd-MM-yy" or "H:mm". The number of letters is
// the minimum number of digits. Without a pattern the text is "05/31/2024 08:15:00".
std::string ToText(DateTime date, std::string_view pattern = {});

// The pattern's letters d, h, m, s and f stand for the unsigned components: "mm" is 05. Without a pattern the
// text is "1.02:03:04"; the days and the fraction are omitted when they are zero.
std::string ToText(TimeSpan span, std::string_view pattern = {});

}
