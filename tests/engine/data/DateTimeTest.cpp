/*
 * Checks the arithmetic, patterns and parsing of TimeSpan and DateTime, then the Clock from which
 * UtcNow and LocalNow take their time. The Clock is state of the whole process, so the tests that
 * set its time, offset or source put it back with Clock::Reset() at their end.
 */
#include "engine/data/DateTime.h"
#include "engine/core/Clock.h"
#include "engine/data/Files.h"
#include "engine/data/Format.h"
#include "support/TemporaryFolder.h"

namespace engine::data {

TEST(TimeSpan, HasPartsAndTotals)
{
    TimeSpan span = TimeSpan::FromSeconds(2 * 86400 + 3 * 3600 + 4 * 60 + 5.25);
    EXPECT_EQ(Format("{0} {1} {2} {3} {4}", span.Days(), span.Hours(), span.Minutes(), span.Seconds(),
                     span.Milliseconds()),
              "2 3 4 5 250");
    // The parts are cut toward zero and take the sign of the span. Rounding down would give 20
    // hours of an earlier day instead.
    EXPECT_EQ((-span).Hours(), -3);
    EXPECT_DOUBLE_EQ(TimeSpan::FromHours(36).TotalDays(), 1.5);
    // The pattern reads minutes and seconds as parts, so the total of 2 * 24 + 3 = 51 hours is
    // passed as a number of its own.
    EXPECT_EQ(Format("{0}:{1:mm}:{1:ss}", 51, span), "51:04:05");
    EXPECT_EQ(ToText(span), "2.03:04:05.2500000");
    EXPECT_EQ(ToText(-TimeSpan::FromMinutes(1)), "-00:01:00");
}

TEST(TimeSpan, OfNonsenseStaysUsable)
{
    // This many seconds would be 9e25 ticks, which no int64_t holds. The sum must still land in
    // the far future and not wrap round into the past.
    DateTime expiry = DateTime(2024, 5, 31) + TimeSpan::FromSeconds(9e18);
    EXPECT_GT(expiry, DateTime(9999, 1, 1));
    EXPECT_EQ(ToText(DateTime::FromUnixSeconds(INT64_MAX) - DateTime::FromUnixSeconds(0)),
              "3650000.00:00:00");
}

TEST(DateTime, CountsTicksSinceTheYearOne)
{
    EXPECT_EQ(DateTime(1, 1, 1).Ticks(), 0);
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    DateTime date(2024, 2, 29, 23, 59, 59);
    EXPECT_EQ(date.UnixSeconds(), 1709251199);
    EXPECT_EQ(DateTime::FromUnixSeconds(1709251199), date);
    EXPECT_EQ(date + TimeSpan::FromSeconds(1), DateTime(2024, 3, 1));
    EXPECT_EQ(date.Date(), DateTime(2024, 2, 29));
}

TEST(DateTime, FollowsPatterns)
{
    // A tick is 100 nanoseconds, so this adds 123.9999 milliseconds. The patterns cut and do not
    // round: fff gives 123, and ff gives 12.
    DateTime date = DateTime(2024, 5, 31, 8, 5, 9) + TimeSpan(1239999);
    std::pair<const char*, const char*> cases[] = {
        {"HH:mm:ss.fff", "08:05:09.123"}, {"yyyy-MM-dd HH:mm:ss.fff", "2024-05-31 08:05:09.123"},
        {"dd-MM-yy", "31-05-24"},         {"H:mm:ss.ff", "8:05:09.12"},
        {"", "05/31/2024 08:05:09"},
    };
    for (auto& [pattern, text] : cases)
        EXPECT_EQ(ToText(date, pattern), text);
}

TEST(DateTime, ReadsItsOwnText)
{
    DateTime date(2031, 12, 1, 0, 0, 7);
    EXPECT_EQ(DateTime::Parse(ToText(date)), date);
    EXPECT_EQ(DateTime::Parse(ToText(DateTime())), DateTime());
    // In turn: nothing, no time, a day and a month that do not exist, hour 24, something after the
    // end, and signs inside the numbers.
    for (const char* text : {"", "12/01/2031", "02/30/2024 10:00:00", "13/01/2024 10:00:00",
                             "01/01/2024 24:00:00", "01/01/2024 10:00:00Z", "-1/-1/2024 10:00:00"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
}

TEST(DateTime, KnowsTheLocalZone)
{
    // This is 2024-01-01 03:00:00 UTC in milliseconds. Five hours to the west it is still 22:00 of
    // the day before.
    Clock::SetWall(1704078000'000);
    Clock::SetLocalOffset(-5 * 3600);
    EXPECT_EQ(DateTime::UtcNow(), DateTime(2024, 1, 1, 3));
    EXPECT_EQ(DateTime::LocalNow(), DateTime(2023, 12, 31, 22));
    EXPECT_EQ(DateTime::Parse("2024-01-01T03:00:00Z"), DateTime(2023, 12, 31, 22));
    // A text with a zone is turned into local time, and its fraction is dropped: 03:00 at +02:30
    // is 00:30 UTC, which is 19:30 here. A text without a zone, as in the next line, is taken as
    // it stands.
    EXPECT_EQ(DateTime::Parse("2024-01-01T03:00:00.125+02:30"), DateTime(2023, 12, 31, 19, 30));
    EXPECT_EQ(DateTime::Parse("2024-01-01T03:00:00.125"), DateTime(2024, 1, 1, 3));
    EXPECT_EQ(DateTime::Parse("2024-01-01T03:00:00-0100"), DateTime(2023, 12, 31, 23));
    EXPECT_FALSE(DateTime::Parse("2024-01-01T03:00:00 soon"));
    Clock::Reset();
}

TEST(DateTime, ANewZoneCountsAsANewDateAndIsEnteredLater)
{
    const char* const before = std::getenv("TZ");
    // The text is copied because setenv may invalidate what getenv returned. Afterwards the
    // pointer serves just to tell whether TZ was set at all.
    const std::string zone = before ? before : "";
    // In TZ the sign is turned round: HOME-1 lies one hour east of UTC, and AWAY-9 nine hours.
    setenv("TZ", "HOME-1", 1);
    Clock::FollowSystem();
    Clock::EnterNewZone();
    EXPECT_FALSE(Clock::IsSystemSetAnew());
    setenv("TZ", "AWAY-9", 1);
    EXPECT_TRUE(Clock::IsSystemSetAnew());
    // This takes note of the new zone, so it no longer counts as a change, but the offset stays at
    // the old hour until EnterNewZone.
    Clock::FollowSystem();
    EXPECT_FALSE(Clock::IsSystemSetAnew());
    EXPECT_EQ(Clock::LocalOffset(), 3600);
    Clock::EnterNewZone();
    EXPECT_EQ(Clock::LocalOffset(), 9 * 3600);
    before ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
    Clock::Reset();
}

TEST(DateTime, AServersDateReplacesAWrongOne)
{
    const TemporaryFolder folder;
    SetDataFolder(folder.path);
    Clock::FollowSystem();
    const int64_t wrong = Clock::UnixSeconds();
    // The second argument is the clock's own time when the server was asked. A server's date
    // between that and the present fits and changes nothing, and one second beyond is tolerated.
    Clock::FollowServer(wrong + 1, wrong);
    Clock::FollowServer(wrong - 3500, wrong - 3600); // The computer slept before it read the answer.
    EXPECT_EQ(Clock::UnixSeconds(), wrong);
    Clock::FollowServer(wrong - 2, wrong);
    EXPECT_EQ(Clock::UnixSeconds(), wrong - 2) << "it must not be ahead";
    Clock::FollowServer(wrong + 20, wrong - 2);
    EXPECT_EQ(Clock::UnixSeconds(), wrong + 20) << "nor behind";

    const int64_t right = wrong + 800 * 24 * 3600;
    Clock::FollowServer(right, wrong);
    EXPECT_EQ(Clock::UnixSeconds(), right);
    EXPECT_FALSE(Clock::IsSystemSetAnew());
    WriteFile("new", "");
    // The system stamps the file with its own date, 800 days behind. WrittenAt has to shift that
    // by the clock's correction, or the file would look 800 days old.
    EXPECT_LT((DateTime::UtcNow() - *WrittenAt("new")).TotalMinutes(), 1) << "although the system dates it";

    // The player corrects the device's date.
    Clock::FollowServer(wrong, right);
    Clock::FollowSystem();
    EXPECT_EQ(Clock::AheadOfSystem(), 0);
    Clock::Reset();
}

}
