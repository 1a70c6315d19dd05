/*
 * Pins the exact texts that the wording functions return for amounts, counts, shares, places and
 * times. The tests call these functions directly and share no state, and longer lists of cases run
 * through a table of input and expected text. The inputs sit close to the borders where the form
 * of a text changes, so a shifted border or another way of rounding shows up.
 */
#include "foundation/Wording.h"

#include <gtest/gtest.h>

#include <limits>

namespace foundation::wording {

using engine::data::DateTime;
using engine::data::TimeSpan;

TEST(Wording, ShortAmountsNeverPromiseMoreThanThereIs)
{
    // Digits are cut and not rounded, so 999'999 stays 999K and does not become 1M. At most three
    // digits count: 4'999'997'750'000 is 4,999.99 billion and reads 4,990B. The lowest int64_t has
    // no positive counterpart, so a plain negation of it would overflow.
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},
        {9'999, "9,999"},
        {10'000, "10K"},
        {12'399, "12.3K"},
        {999'999, "999K"},
        {1'239'999, "1.23M"},
        {1'999'999'999, "1.99B"},
        {4'999'997'750'000, "4,990B"},
        {-12'399, "−12.3K"},
        {std::numeric_limits<int64_t>::min(), "−9,220,000,000B"}};
    for (const auto& [amount, text] : cases)
        EXPECT_EQ(ShortAmount(amount), text);
    EXPECT_EQ(Amount(12'399), "12,399");
    EXPECT_EQ(Amount(12'345'000'000), "12.3B");
}

TEST(Wording, CountsHaveTheirPlural)
{
    EXPECT_EQ(Count(1, "hammer"), "1 hammer");
    EXPECT_EQ(Count(0, "hammer"), "0 hammers");
    EXPECT_EQ(Count(1'200, "sheaf", "sheaves"), "1,200 sheaves");
    EXPECT_EQ(Times(1.5), "×1.5");
    EXPECT_EQ(Times(2), "×2");
}

TEST(Wording, SharesAreCutToWholePercent)
{
    // Widened to double, 0.59F and 0.58F lie just below 59 and 58 percent, and a bare cut would
    // give 58% and 57%. Yet 0.999 must not reach 100%.
    const std::pair<double, const char*> cases[] = {{-0.1, "0%"},   {0.59F, "59%"}, {0.58F, "58%"},
                                                    {0.999, "99%"}, {1, "100%"},    {1.2, "100%"}};
    for (const auto& [share, text] : cases)
        EXPECT_EQ(Share(share), text);
}

TEST(Wording, PlacesHaveNamesAndThenEndings)
{
    // The last digit decides the ending, except after 11, 12 and 13, as in 113th.
    const std::pair<int, const char*> cases[] = {{1, "first"}, {10, "tenth"}, {11, "11th"},   {12, "12th"},
                                                 {21, "21st"}, {22, "22nd"},  {103, "103rd"}, {113, "113th"}};
    for (const auto& [place, text] : cases)
        EXPECT_EQ(Place(place), text);
}

TEST(Wording, TimesAreDaysOnlyWhileTheyAreFar)
{
    EXPECT_EQ(TimeLeft(TimeSpan::FromSeconds(-5)), "00:00:00");
    EXPECT_EQ(TimeLeft(TimeSpan::FromHours(48)), "48:00:00");
    // 70 hours are 2 days and 22 hours and count as 2 days, but with only one hour lacking, 71
    // count as 3.
    EXPECT_EQ(TimeLeft(TimeSpan::FromHours(70)), "2 days");
    EXPECT_EQ(TimeLeft(TimeSpan::FromHours(71)), "3 days");
    EXPECT_EQ(Duration(7 * 86400), "7 days");
    EXPECT_EQ(Duration(90 * 60), "1 hour 30 minutes");
    EXPECT_EQ(Duration(0), "0 seconds");
    EXPECT_EQ(ShortDuration(90), "90 min");
    EXPECT_EQ(ShortDuration(1440), "24 h");
    const DateTime date = DateTime::FromUnixSeconds(1'767'355'200);
    // The number is noon UTC on 2 January 2026, so no local time zone may shift the text.
    EXPECT_EQ(DateAndTime(date), "2 January, 12:00");
}

}
