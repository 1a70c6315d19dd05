/*
 * Checks how time spans, durations and timestamps are turned into text and numbers, and how
 * countdowns and delayed actions run. The formatting tests go through tables of functions with
 * their inputs and expected texts. The others set the clock or advance the world, so the passing
 * of time is exact and needs no waiting.
 */
#include "engine/WorldTest.h"

#include "common/base/DateUtils.h"
#include "common/base/InvokingUtils.h"
#include "engine/ui/Label.h"

using namespace common;
using engine::Clock;
using engine::SceneObject;
using engine::data::TimeSpan;

namespace {

// The parts are simply added up, so a negative one gives a negative span.
constexpr TimeSpan Span(int64_t days, int64_t hours = 0, int64_t minutes = 0, int64_t seconds = 0)
{
    return TimeSpan((((days * 24 + hours) * 60 + minutes) * 60 + seconds) * TimeSpan::ticksPerSecond);
}

}

class DateUtilsTest : public WorldTest {};

TEST_F(DateUtilsTest, WhatIsLeft)
{
    struct Case {
        std::string (*format)(TimeSpan);
        std::vector<std::pair<TimeSpan, std::string_view>> texts;
    };
    // The limits are inclusive: exactly 48 hours still show as a clock, and one second more turns
    // them into days. Days are rounded, so 2 days and 12 hours read "3 Days", but 3 days, 11 hours
    // and 59 minutes "3 Days" too.
    const Case cases[] = {
        {DateUtils::TimespanToDateMission,
         {{Span(0, 23, 59, 59), "23:59:59"}, {Span(2, 5), "2D 05:00:00"}, {Span(0, 0, 0, -5), "00:00:-05"}}},
        {DateUtils::TimespanToDate,
         {{Span(0, 10, 5), "10:05:00"},
          {Span(1, 2, 3, 4), "1Day 02:03:04"},
          {Span(3, 0, 0, 10), "3Days 00:00:10"}}},
        {DateUtils::TimespanToDateNoTime,
         {{Span(3), "3 Days "}, {Span(1, 5), "1 Day"}, {Span(0, 5), "05:00:00"}}},
        {DateUtils::TimeSpanToDateShort, {{Span(0, 1, 2, 3), "02:03"}}},
        {DateUtils::TimespanTo48HoursDate,
         {{Span(2), "48:00:00"}, {Span(2, 0, 0, 1), "2 Days"}, {Span(2, 12), "3 Days"}}},
        {DateUtils::TimespanTo72HoursDate, {{Span(3), "72:00:00"}, {Span(3, 11, 59), "3 Days"}}},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        for (const auto& [span, text] : cases[i].texts)
            EXPECT_EQ(cases[i].format(span), text) << "form " << i;

    // Below 24 hours the clock is shown with its prefix. Above, days are rounded up: 30 hours are
    // 1.25 days and give "2 days". A blank suffix leaves only the number. Beyond 7 days the text
    // is empty, unless the threshold is off; then 8 days show as 192 hours.
    const auto timer = [](TimeSpan left, std::string_view suffix = "day", bool threshold = true) {
        return DateUtils::TimespanToTimerString(left, 24, 7, "Ends in", suffix, "days", threshold);
    };
    EXPECT_EQ(timer(Span(0, 5)), "Ends in 05:00:00");
    EXPECT_EQ(timer(Span(1, 6)), "2 days");
    EXPECT_EQ(timer(Span(1, 6), " "), "2");
    EXPECT_EQ(timer(Span(8)), "");
    EXPECT_EQ(timer(Span(8), "day", false), "Ends in 192:00:00");
    // With a limit of 2 hours, 5 hours already count as a day, in the singular.
    EXPECT_EQ(DateUtils::TimespanToTimerString(Span(0, 5), 2, 7, "", "day", "days", true), "1 day");
}

TEST_F(DateUtilsTest, Durations)
{
    struct Case {
        std::string (*format)(int64_t);
        std::vector<std::pair<int64_t, std::string_view>> texts;
    };
    // The amounts are seconds except for BoosterShortDuration, which takes minutes: 90 is "1h30m".
    // In the form with days, half a day rounds up: 212'400 seconds are 59 hours and give 2 days,
    // 216'000 are 60 hours and give 3. FormatDuration moves to the next unit one second early, so
    // 3'599 is "1h" while 3'598 is still "60m".
    const Case cases[] = {
        {DateUtils::ConvertSecondsToDate,
         {{3'725, "01:02:05"}, {34'200, "09:30:00"}, {36'000, "10:00:00"}, {180'000, "50:00:00"}}},
        {DateUtils::ConvertSecondsToDateOrDays,
         {{3'725, "01:02:05"},
          {86'400, "1 Day"},
          {129'600, "2 Days"},
          {212'400, "2 Days"},
          {216'000, "3 Days"}}},
        {DateUtils::BoosterShortDuration,
         {{45, "45m"}, {90, "1h30m"}, {120, "2h"}, {1'440, "24h"}, {1'500, "25h"}}},
        {DateUtils::FormatDuration,
         {{0, "0m"},
          {89, "2m"},
          {3'598, "60m"},
          {3'599, "1h"},
          {8'999, "2h"},
          {86'399, "1d"},
          {129'599, "2d"}}},
        {DateUtils::FormatDurationLong,
         {{2'700, "45 min"}, {3'600, "1 hr"}, {5'400, "1.5 hrs"}, {90'000, "1 day"}, {129'600, "1.5 days"}}},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        for (const auto& [amount, text] : cases[i].texts)
            EXPECT_EQ(cases[i].format(amount), text) << "form " << i << " of " << amount;
}

TEST_F(DateUtilsTest, Stamps)
{
    // The extra 600 milliseconds show who rounds: UnixTimestamp drops them,
    // GetCurrentUnixTimestamp goes up to the next second. From a date, 59.4 seconds remain and are
    // cut to 59.
    Clock::SetWall(1'700'000'000'600);
    // Two hours off, to show that the long date below stays in UTC.
    Clock::SetLocalOffset(7200);
    EXPECT_EQ(DateUtils::UnixTimestamp(), 1'700'000'000);
    EXPECT_EQ(DateUtils::GetCurrentUnixTimestamp(), 1'700'000'001);
    EXPECT_EQ(DateUtils::JavaTimestamp(), 1'700'000'000'600);
    EXPECT_EQ(DateUtils::TotalSeconds(1'700'000'060), 60);
    EXPECT_EQ(DateUtils::TotalSeconds(DateUtils::UnixTimestampToDate(1'700'000'060)), 59);
    EXPECT_EQ(DateUtils::ShowNowLongDate(), "2023-11-14 22:13:20.600");
    EXPECT_EQ(DateUtils::GetUserTimeStampViaDaysFromReg(2), 1'700'000'000 - 172'800);
    EXPECT_TRUE(Logged("User Time Stamp = 1699827200"));
}

TEST_F(DateUtilsTest, CountdownsEndOnceAndDieWithTheirOwner)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    int ends = 0;
    DateUtils::RunTimer(*label, Span(0, 0, 0, 2), label, "in ", [&] { ++ends; });
    EXPECT_EQ(label->Text(), "in 00:00:02");
    m_world.Run(1);
    EXPECT_EQ(label->Text(), "in 00:00:01");
    // 2.5 seconds have passed in all. The text stops at zero, but the callback comes only later,
    // and then once.
    m_world.Run(1.5);
    EXPECT_EQ(label->Text(), "in 00:00:00");
    EXPECT_EQ(ends, 0);
    m_world.Run(10);
    EXPECT_EQ(label->Text(), "in 00:00:00");
    EXPECT_EQ(ends, 1);

    // A span that is already over calls back at once and doesn't touch the label: the text is
    // still that of the first countdown, without "never".
    DateUtils::RunTimer(*label, Span(0, 0, 0, -1), label, "never", [&] { ++ends; });
    EXPECT_EQ(label->Text(), "in 00:00:00");
    EXPECT_EQ(ends, 2);

    // Time in the background counts.
    DateUtils::RunTimer72Format(*label, Span(1), label, "", [&] { ++ends; });
    // A single frame of one hour: the countdown goes by the time passed, not by the number of
    // frames.
    m_world.Step(3600);
    EXPECT_EQ(label->Text(), "23:00:00");
    // Deactivating the owner ends the countdown, so even a step far beyond the remaining 23 hours
    // brings no further call.
    label->Object()->SetActive(false);
    m_world.Step(1e6);
    EXPECT_EQ(ends, 2);
}

TEST_F(DateUtilsTest, LongCountdownsWaitWhileTheyShowDays)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    DateUtils::RunTimer48Format(*label, Span(5), label, "");
    EXPECT_EQ(label->Text(), "5 Days");
    // Leaves 48 hours and one second. The label still says "5 Days", because it isn't refreshed
    // before the clock form begins.
    m_world.Step(3 * 86'400 - 1);
    EXPECT_EQ(label->Text(), "5 Days");
    m_world.Step(1);
    EXPECT_EQ(label->Text(), "48:00:00");
    m_world.Run(1);
    EXPECT_EQ(label->Text(), "47:59:59");
}

TEST_F(DateUtilsTest, ALongCountdownCountsTheTimeInTheBackground)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    DateUtils::RunTimer72Format(*label, TimeSpan::FromSeconds(73 * 3600), label, "");
    // The clock form was due after one hour, and this frame overshoots that by nine. They have to
    // be subtracted as well: 73 - 10 = 63.
    m_world.Step(10 * 3600);
    EXPECT_EQ(label->Text(), "63:00:00");
}

TEST_F(DateUtilsTest, AnActionThatIsOverdueRunsInTheNextFrame)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    int calls = 0;
    // Neither way may run an overdue action inside the call itself; the caller can finish first,
    // and both run once the world moves on.
    DateUtils::DelayAction(*label, TimeSpan::FromSeconds(-5), [&] { ++calls; });
    common::MainThreadDispatcher::DelayedCall(-5, [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    m_world.Run(0.05);
    EXPECT_EQ(calls, 2);
}
