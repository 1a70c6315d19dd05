/*
 * Holds the features' texts for times and numbers to their exact wording. Each test walks a table
 * of inputs and expected texts, with values on both sides of the points where a form changes its
 * unit, rounds or cuts. The forms differ in these points, so a change to one must not be carried
 * over to another.
 */
#include "features/framework/util/DateUtils.h"
#include "features/framework/util/FormatUtilsExtension.h"
#include "features/framework/util/NumberFormat.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

using Dates = TollgroveTimeSpanFormattingExtensions;
using Numbers = TollgroveNumericFormattingExtensions;

// Adds up the parts in seconds before turning them into ticks: Span(1, 1) is 25 hours or 90'000
// seconds.
constexpr TimeSpan Span(int64_t days, int64_t hours = 0, int64_t minutes = 0, int64_t seconds = 0)
{
    return TimeSpan((((days * 24 + hours) * 60 + minutes) * 60 + seconds) * TimeSpan::ticksPerSecond);
}

std::string UpToOneDay(TimeSpan span)
{
    return DateUtils::TimespanToDays(span, 1);
}
std::string UpToOneDayCeiling(TimeSpan span)
{
    return DateUtils::TimespanToHoursDate(span, 1);
}

}

// In the clock forms the limit itself still belongs to the clock: 48 hours give 48:00:00, one
// second more gives 2 Days. UpToOneDay rounds to the nearest day, so 2 days and 12 hours become 3
// Days, while UpToOneDayCeiling turns 25 hours into 2 Days.
TEST(FeatureDatesTest, EachFormHasItsOwnEdges)
{
    // The letter forms count a month as 30 days: 75 days are 2m 15d. Once there are years, days
    // are left out. ToElapsedTime keeps the largest unit alone, and its M means minutes in 59M but
    // months in 1M.
    const struct {
        std::string (*format)(TimeSpan);
        std::vector<std::pair<TimeSpan, std::string_view>> texts;
    } cases[] = {
        {DateUtils::TimespanTo48HoursDate,
         {{Span(2), "48:00:00"}, {Span(2, 0, 0, 1), "2 Days"}, {Span(2, 23), "2 Days"}}},
        {UpToOneDay, {{Span(1), "24:00:00"}, {Span(2, 11, 59, 59), "2 Days"}, {Span(2, 12), "3 Days"}}},
        {UpToOneDayCeiling, {{Span(0, 23, 10, 5), "23:10:05"}, {Span(1, 1), "2 Days"}}},
        {DateUtils::TimespanToDetailedLetters,
         {{Span(0, 5), "05:00:00"},
          {Span(5), "5d"},
          {Span(5, 7), "5d 07h"},
          {Span(60), "2m"},
          {Span(75), "2m 15d"},
          {Span(380), "1y"},
          {Span(400), "1y 01m"}}},
        {DateUtils::ToElapsedTime,
         {{Span(0, 0, 59), "59M"},
          {Span(0, 23), "23H"},
          {Span(29), "29D"},
          {Span(45), "1M"},
          {Span(800), "2Y"}}},
        {Dates::FormatWithoutDays, {{Span(1, 2, 3, 4), "02:03:04"}}},
        {Dates::FormatFull,
         {{Span(3, 4), "3 Days"},
          {Span(1), "24 Hours"},
          {Span(0, 1, 30), "1 Hours"},
          {Span(0, 1), "60 Minutes"},
          {Span(0, 0, 1), " 1 Minute"},
          {Span(0, 0, 0, 30), "< 1 Minute"}}},
        {Dates::FormatAbbreviated,
         {{Span(3, 4), "3d 04h"},
          {Span(0, 5, 10), "05h"},
          {Span(0, 0, 1), "01m"},
          {Span(0, 0, 0, 5), "< 1m"}}},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        for (const auto& [span, text] : cases[i].texts)
            EXPECT_EQ(cases[i].format(span), text) << "form " << i;

    // This form leaves the clock sooner than the 48 hour one: 25 hours are 1 Day here already.
    const std::pair<int64_t, std::string_view> seconds[] = {
        {3'661, "01:01:01"}, {50'000, "13:53:20"}, {90'000, "1 Day"}, {172'800, "2 Days"}};
    for (const auto& [count, text] : seconds)
        EXPECT_EQ(DateUtils::ConvertSecondsToDateOrDays(count), text);
}

// Digits are cut and not rounded, towards zero for a negative amount too: 12.75 gives 12.7 and
// -12'345 gives -12K. A zero after the point is dropped, so 1'050'000 is 1M.
TEST(FeatureNumbersTest, ShortFormsCutDigitsOff)
{
    const std::tuple<float, std::string_view, std::string_view> cases[] = {
        {0.F, "0", "0"},
        {12.75F, "12.7", "12.7"},
        {9'999.F, "9999", "9,999"},
        {10'000.F, "10K", "10K"},
        {12'345.F, "12K", "12K"},
        {999'998.F, "999K", "999K"},
        {999'999.F, "999.9K", "999.9K"},
        {1'050'000.F, "1M", "1M"},
        {1'234'567.F, "1.2M", "1.2M"},
        {3e9F, "3B", "3B"},
        {2.5e15F, "2500T", "2,500T"},
        {-12'345.F, "-12K", "-12K"},
    };
    for (const auto& [amount, text, grouped] : cases) {
        EXPECT_EQ(NumberFormat::Format(amount, "", FormatType::Short), text);
        EXPECT_EQ(NumberFormat::Format(amount, "", FormatType::ShortGroup), grouped);
    }
}

// A known currency code becomes its sign, between the minus and the digits, while XYZ stands there
// as it is. For coins-x the part before the dash follows the amount. Percentage and Native show
// neither unit nor minus.
TEST(FeatureNumbersTest, LongFormsAndUnits)
{
    const std::tuple<float, std::string_view, FormatType, std::string_view> cases[] = {
        {1'234.F, "", FormatType::Long1Digit, "1,234.0"},
        {-1'234.5F, "USD", FormatType::Long2Digit, "-$1,234.50"},
        {1'234.5F, "", FormatType::LongNoDecimal, "1,235"},
        {1'500.F, "GBP", FormatType::LongNoDecimal, "£1,500"},
        {1'500.F, "XYZ", FormatType::LongNoDecimal, "XYZ1,500"},
        {1'500'000.F, "coins-x", FormatType::Short, "1.5M coins"},
        {-45.7F, "USD", FormatType::Percentage, "45"},
        {-2.5F, "USD", FormatType::Native, "2.5"},
    };
    for (const auto& [amount, unit, format, text] : cases)
        EXPECT_EQ(NumberFormat::Format(amount, unit, format), text);
    EXPECT_EQ(NumberFormat::FormatNumberMax(120, 99), "99+");
    EXPECT_EQ(NumberFormat::FormatNumberMax(99, 99), "99");
}

// Here zero gives no text, the negative amount is not shortened, and 1'999'999 is cut to 1.9M.
TEST(FeatureNumbersTest, AdjustableAbbreviations)
{
    const std::pair<double, std::string_view> cases[] = {
        {0, ""},         {9'999, "9,999"},     {12'345, "12.3K"}, {1'999'999, "1.9M"},
        {1e15, "1000T"}, {-50'000, "-50,000"},
    };
    for (const auto& [amount, text] : cases)
        EXPECT_EQ(Numbers::FormatAbbreviation(amount), text);
    EXPECT_EQ(Numbers::FormatAbbreviation(9'999, {.useCommaSeparation = false}), "9999");
    EXPECT_EQ(Numbers::FormatAbbreviationRaw(2.5), "2.5");
}

// FormatAmount rounds, unlike the short forms: 12'499 is 12K and 12'500 is 13K. The unit is chosen
// before the rounding, so 999'500 becomes 1,000K and not 1M.
TEST(FeatureNumbersTest, BalancesAndRoundedAmounts)
{
    using Utils = FormatUtilsExtension;
    const std::pair<int64_t, std::string_view> cases[] = {
        {0, "0"},        {-5, "-5"},          {9'999, "9,999"},     {12'499, "12K"},
        {12'500, "13K"}, {999'500, "1,000K"}, {1'235'000, "1.24M"}, {12'345'678'901, "12,345.68M"},
    };
    for (const auto& [amount, text] : cases)
        EXPECT_EQ(Utils::FormatAmount(amount), text);
    EXPECT_EQ(Utils::FormatBalanceWithCoinSprite(1'500, 2, true, false), "1,500 <sprite=2>");
    EXPECT_EQ(Utils::FormatBalanceWithCoinSprite(0, 2, false, true), "<sprite=2>0");
    EXPECT_FLOAT_EQ(Utils::FormatPercentage(0.123456F, 2), 12.35F);
    // Halves go to the even neighbour: 12.5 becomes 12, and 13.5 becomes 14.
    EXPECT_EQ(Utils::FormatRoundedPercentage(0.125F), 12);
    EXPECT_EQ(Utils::FormatRoundedPercentage(0.135F), 14);
}

}
