#include "foundation/DateUtilsBase.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Numbers.h"
#include "engine/ui/LabelBase.h"

using engine::data::RoundHalfEven;
using engine::data::ToText;

namespace foundation {

int64_t DateUtilsBase::UnixTimestamp()
{
    return Clock::UnixSeconds();
}

int64_t DateUtilsBase::JavaTimestamp()
{
    return Clock::UnixMilliseconds();
}

int64_t DateUtilsBase::DateToUnixTimestamp(DateTime date)
{
    return date.UnixSeconds();
}

DateTime DateUtilsBase::UnixTimestampToDate(int64_t unixSeconds)
{
    return DateTime::FromUnixSeconds(unixSeconds).FromUtcToLocal();
}

int64_t DateUtilsBase::TotalSeconds(int64_t unixSeconds)
{
    return unixSeconds - UnixTimestamp();
}

int64_t DateUtilsBase::TotalSeconds(DateTime local)
{
    return (local - DateTime::LocalNow()).Ticks() / TimeSpan::ticksPerSecond;
}

std::string DateUtilsBase::ShowNowLongDate()
{
    return ToText(DateTime::UtcNow(), "yyyy-MM-dd HH:mm:ss.fff");
}

std::string DateUtilsBase::ShowNowTime()
{
    return ToText(DateTime::UtcNow(), "HH:mm:ss.fff");
}

std::string DateUtilsBase::TimeText(int hours, TimeSpan span)
{
    return Format("{0:00}:{1:00}:{2:00}", hours, span.Minutes(), span.Seconds());
}

std::string DateUtilsBase::AllHoursText(TimeSpan span)
{
    return TimeText(int(span.TotalHours()), span);
}

int DateUtilsBase::RoundedDays(TimeSpan span)
{
    return span.Days() + (span.Hours() > 11 ? 1 : 0);
}

std::string DateUtilsBase::HoursUpTo(int days, TimeSpan span)
{
    if (span.TotalDays() <= days)
        return AllHoursText(span);
    const int rounded = RoundedDays(span);
    return Format(rounded == 1 ? "{0} Day" : "{0} Days", rounded);
}

std::string DateUtilsBase::TimespanToDateMission(TimeSpan span)
{
    return (span.Days() < 1 ? "" : Format("{0}D ", span.Days())) + TimeText(span.Hours(), span);
}

std::string DateUtilsBase::TimespanToDate(TimeSpan span)
{
    return (span.Days() < 1 ? "" : Format("{0}{1} ", span.Days(), span.Days() == 1 ? "Day" : "Days")) +
           TimeText(span.Hours(), span);
}

std::string DateUtilsBase::ConvertSecondsToDate(int64_t seconds)
{
    const auto span = TimeSpan::FromSeconds(double(seconds));
    const int hours = int(span.TotalHours());
    return Format(hours < 10 ? "0{0}:{1:mm}:{1:ss}" : "{0}:{1:mm}:{1:ss}", hours, span);
}

std::string DateUtilsBase::FormatDuration(int64_t seconds)
{
    // Totals are rounded in float precision, which matters for values near a half.
    const auto rounded = [](double total) { return RoundHalfEven(float(total)); };
    const auto span = TimeSpan::FromSeconds(double(seconds) + 1);
    if (span.Days() >= 1)
        return Format("{0}d", rounded(span.TotalDays()));
    return span.Hours() < 1 ? Format("{0}m", rounded(span.TotalMinutes()))
                            : Format("{0}h", rounded(span.TotalHours()));
}

Routine DateUtilsBase::DelayAction(Component&, TimeSpan span, Action action)
{
    const double seconds = span.TotalSeconds();
    const auto wait = seconds > 0 ? RealSeconds(seconds) : NextFrame();
    co_await wait;
    if (action)
        action();
}

Routine DateUtilsBase::ShowCountdown(Component& owner, TimeSpan left, const Label& label,
                                     const std::string& prefix, std::function<std::string(TimeSpan)> toText,
                                     Action done, engine::data::CountdownPace pace)
{
    auto show = [label, prefix, toText = std::move(toText)](TimeSpan remaining) {
        if (label)
            label->SetText(prefix + toText(remaining));
    };
    return engine::data::Countdown(owner, left, std::move(show), std::move(done), pace);
}

}
