/*
 * Checks time stamps and the countdowns written into labels. The clock is set or moved by hand:
 * many short frames stand for normal play, one long step for time in the background. A countdown
 * has to follow the time that really passed, call its end once and stop with its owner.
 */
#include "engine/WorldTest.h"

#include "engine/ui/Label.h"
#include "foundation/DateUtils.h"

using engine::Clock;
using engine::SceneObject;
using engine::data::DateTime;
using engine::data::TimeSpan;
using foundation::DateUtils;

namespace {

constexpr TimeSpan Span(int64_t days, int64_t hours = 0, int64_t minutes = 0, int64_t seconds = 0)
{
    return TimeSpan((((days * 24 + hours) * 60 + minutes) * 60 + seconds) * TimeSpan::ticksPerSecond);
}

}

class DateUtilsTest : public WorldTest {};

TEST_F(DateUtilsTest, Stamps)
{
    Clock::SetWall(1'700'000'000'600);
    Clock::SetLocalOffset(7200);
    // The 600 milliseconds are cut off, not rounded up.
    EXPECT_EQ(DateUtils::UnixTimestamp(), 1'700'000'000);
    EXPECT_EQ(DateUtils::TotalSeconds(1'700'000'060), 60);
    // A DateTime is compared with the fraction of the present time, so 59.4 seconds are left and
    // 59 remain. The local offset must not count.
    EXPECT_EQ(DateUtils::TotalSeconds(DateTime::FromUnixSeconds(1'700'000'060).FromUtcToLocal()), 59);
}

TEST_F(DateUtilsTest, CountdownsEndOnceAndDieWithTheirOwner)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    int ends = 0;
    DateUtils::RunTimer(*label, Span(0, 0, 0, 2), label, "in ", [&] { ++ends; });
    EXPECT_EQ(label->Text(), "in 00:00:02");
    m_world.Run(1);
    EXPECT_EQ(label->Text(), "in 00:00:01");
    m_world.Run(1.5);
    EXPECT_EQ(label->Text(), "in 00:00:00");
    // After 2.5 seconds the label already shows zero, but the end is only reported later.
    EXPECT_EQ(ends, 0);
    m_world.Run(10);
    EXPECT_EQ(label->Text(), "in 00:00:00");
    EXPECT_EQ(ends, 1);

    // A span below zero ends within the call and leaves the old text, so the prefix "never" does
    // not appear.
    DateUtils::RunTimer(*label, Span(0, 0, 0, -1), label, "never", [&] { ++ends; });
    EXPECT_EQ(label->Text(), "in 00:00:00");
    EXPECT_EQ(ends, 2);

    // Time in the background counts.
    DateUtils::RunTimer(*label, Span(1), label, "", [&] { ++ends; });
    m_world.Step(3600);
    EXPECT_EQ(label->Text(), "23:00:00");
    // The step is far longer than the day that is left, yet the end is not called, as the label's
    // object is inactive.
    label->Object()->SetActive(false);
    m_world.Step(1e6);
    EXPECT_EQ(ends, 2);
}

TEST_F(DateUtilsTest, ACountdownToADateFollowsTheClock)
{
    Clock::SetWall(1'700'000'000'000);
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    int ends = 0;
    DateUtils::CountDownTo(*label, 1'700'000'100, label, "in ", [&] { ++ends; });
    EXPECT_EQ(label->Text(), "in 00:01:40");
    // The clock jumps to 10 seconds before the date. Counting frames alone would still show more
    // than a minute and a half.
    Clock::SetWall(1'700'000'090'000);
    m_world.Run(1);
    EXPECT_EQ(label->Text(), "in 00:00:09");
    m_world.Run(10);
    EXPECT_EQ(ends, 1);

    DateUtils::CountDownTo(*label, 1'700'000'100, label, "never", [&] { ++ends; });
    EXPECT_EQ(ends, 2) << "the moment has passed";
}

TEST_F(DateUtilsTest, LongCountdownsWaitWhileTheyShowDays)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    DateUtils::RunTimer(*label, Span(5), label, "");
    EXPECT_EQ(label->Text(), "5 days");
    m_world.Step(86'400);
    EXPECT_EQ(label->Text(), "4 days");
    m_world.Step(3600);
    // Only 95 hours are left, less than four days, but the label is not written anew until the
    // next step.
    EXPECT_EQ(label->Text(), "4 days");
    m_world.Step(1);
    EXPECT_EQ(label->Text(), "3 days") << "as for whoever looks only now";
    // Leaves 172,801 seconds, one more than 48 hours. The next second reaches the limit, where the
    // days give way to hours.
    m_world.Step(2 * 86'400 - 3600 - 2);
    EXPECT_EQ(label->Text(), "2 days");
    m_world.Step(1);
    EXPECT_EQ(label->Text(), "48:00:00");
    m_world.Run(1);
    EXPECT_EQ(label->Text(), "47:59:59");
}

TEST_F(DateUtilsTest, ALongCountdownCountsTheTimeInTheBackground)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    DateUtils::RunTimer(*label, TimeSpan::FromSeconds(49 * 3600), label, "");
    // Starts one hour above the limit, in the slow waiting. All ten hours have to be taken off,
    // not just the one it meant to wait.
    m_world.Step(10 * 3600);
    EXPECT_EQ(label->Text(), "39:00:00");
}
