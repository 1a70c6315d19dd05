#include "engine/data/DateTime.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Numbers.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

namespace engine::data {

namespace {

// Copies the pattern, and replaces each run of a format letter with that component of the time. `Part`
// supplies the values for days, months and years.
template <typename Part>
std::string Fill(std::string_view pattern, TimeSpan time, const Part& part)
{
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        char letter = pattern[i];
        size_t width = std::min(pattern.find_first_not_of(letter, i), pattern.size()) - i;
        std::optional<int> value = letter == 'H' || letter == 'h' ? time.Hours()
                                   : letter == 'm'                ? time.Minutes()
                                   : letter == 's'                ? time.Seconds()
                                                                  : part(letter, width);
        if (letter == 'f')
            text += ToText(std::abs(time.Ticks() % TimeSpan::ticksPerSecond), "D7").substr(0, width);
        else if (value)
            text += ToText(std::abs(*value), std::string(width, '0'));
        else
            text += pattern.substr(i, width);
        i += width;
    }
    return text;
}

}

TimeSpan TimeSpan::FromSeconds(double seconds)
{
    constexpr double limit = 10'000 * 365.0 * 86400;
    return TimeSpan(std::llround(std::clamp(seconds, -limit, limit) * ticksPerSecond));
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
{
    auto date = std::chrono::year(year) / month / day;
    m_ticks = unixEpochTicks +
              std::chrono::sys_days(date).time_since_epoch().count() * TimeSpan::ticksPerDay +
              (hour * 3600 + minute * 60 + second) * TimeSpan::ticksPerSecond;
}

DateTime DateTime::FromUnixSeconds(int64_t seconds)
{
    return DateTime(unixEpochTicks) + TimeSpan::FromSeconds(static_cast<double>(seconds));
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    std::string copy(text);
    int year, month, day, hour, minute, second;
    int end = 0;
    const char* pattern = "";
    if (std::sscanf(copy.c_str(), "%2d/%2d/%4d %2d:%2d:%2d%n", &month, &day, &year, &hour, &minute, &second,
                    &end) != 6) {
        pattern = "yyyy-MM-ddTHH:mm:ss";
        if (std::sscanf(copy.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute,
                        &second, &end) != 6)
            return std::nullopt;
    }
    // Only a valid date survives the round trip to text.
    DateTime date(year, month, day, hour, minute, second);
    if (ToText(date, pattern) != copy.substr(0, end))
        return std::nullopt;

    std::string zone = copy.substr(end);
    if (*pattern && zone.starts_with('.'))
        zone.erase(0, std::min(zone.find_first_not_of("0123456789", 1), zone.size()));
    if (zone.empty())
        return date;
    if (!*pattern)
        return std::nullopt;
    std::erase(zone, ':');
    auto ahead = zone == "Z" ? 0 : ParseNumber<int>(zone);
    if (!ahead)
        return std::nullopt;
    return (date - TimeSpan::FromMinutes(*ahead / 100 * 60 + *ahead % 100)).FromUtcToLocal();
}

DateTime DateTime::UtcNow()
{
    return DateTime(Clock::Ticks());
}

DateTime DateTime::LocalNow()
{
    return UtcNow().FromUtcToLocal();
}

DateTime DateTime::FromUtcToLocal() const
{
    return *this + TimeSpan(Clock::LocalOffset() * TimeSpan::ticksPerSecond);
}

std::string ToText(DateTime date, std::string_view pattern)
{
    if (pattern.empty())
        pattern = "MM/dd/yyyy HH:mm:ss";
    std::chrono::year_month_day calendar{
        std::chrono::sys_days(std::chrono::days(date.Date().SinceUnixEpoch().Days()))};
    return Fill(pattern, date.TimeOfDay(), [&](char letter, size_t width) -> std::optional<int> {
        switch (letter) {
        case 'y':
            return width > 2 ? static_cast<int>(calendar.year()) : static_cast<int>(calendar.year()) % 100;
        case 'M':
            return static_cast<unsigned>(calendar.month());
        case 'd':
            return static_cast<unsigned>(calendar.day());
        default:
            return std::nullopt;
        }
    });
}

std::string ToText(TimeSpan span, std::string_view pattern)
{
    auto days = [&](char letter, size_t) {
        return letter == 'd' ? std::optional(span.Days()) : std::nullopt;
    };
    if (!pattern.empty())
        return Fill(pattern, span, days);
    std::string text = span < TimeSpan() ? "-" : "";
    text += Fill(span.Days() ? "d.hh:mm:ss" : "hh:mm:ss", span, days);
    return span.Ticks() % TimeSpan::ticksPerSecond ? text + Fill(".fffffff", span, days) : text;
}

}
