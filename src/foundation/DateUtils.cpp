#include "foundation/DateUtils.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

using engine::data::ToText;

namespace foundation {

int64_t DateUtils::UnixTimestamp()
{
    return Clock::UnixSeconds();
}

int64_t DateUtils::JavaTimestamp()
{
    return Clock::UnixMilliseconds();
}

int64_t DateUtils::DateToUnixTimestamp(DateTime date)
{
    return date.UnixSeconds();
}

DateTime DateUtils::UnixTimestampToDate(int64_t unixSeconds)
{
    return DateTime::FromUnixSeconds(unixSeconds).FromUtcToLocal();
}

int64_t DateUtils::TotalSeconds(int64_t unixSeconds)
{
    return unixSeconds - UnixTimestamp();
}

int64_t DateUtils::TotalSeconds(DateTime local)
{
    return (local - DateTime::LocalNow()).Ticks() / TimeSpan::ticksPerSecond;
}

std::string DateUtils::ShowNowLongDate()
{
    return ToText(DateTime::UtcNow(), "yyyy-MM-dd HH:mm:ss.fff");
}

std::string DateUtils::ShowNowTime()
{
    return ToText(DateTime::UtcNow(), "HH:mm:ss.fff");
}

Routine DateUtils::DelayAction(Component&, TimeSpan span, Action action)
{
    const double seconds = span.TotalSeconds();
    const auto wait = seconds > 0 ? RealSeconds(seconds) : NextFrame();
    co_await wait;
    if (action)
        action();
}

Routine DateUtils::CountDownTo(Component&, int64_t unixSeconds, Label label, std::string prefix, Action done)
{
    for (int64_t left; (left = TotalSeconds(unixSeconds)) > 0;) {
        if (label)
            label->SetText(prefix + wording::TimeLeft(left));
        co_await engine::NextFullSecond();
    }
    if (done)
        done();
}

Routine DateUtils::RunTimer(Component& owner, TimeSpan left, const Label& label, const std::string& prefix,
                            Action done)
{
    auto show = [label, prefix](TimeSpan remaining) {
        if (label)
            label->SetText(prefix + wording::TimeLeft(remaining));
    };
    return engine::Countdown(owner, left, std::move(show), std::move(done),
                             {.ticksBelow = TimeSpan::FromDays(2)});
}

}
