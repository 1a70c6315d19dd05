/*
 * Checks how numbers become text and text becomes numbers, and how Format puts arguments into a
 * pattern. Numbers go through ToText with a pattern, or with an empty one for the plain form, and
 * come back through ParseNumber, which yields nothing unless the whole text fits. Patterns round
 * halves away from zero, while RoundHalfEven goes to the even neighbour. None of it may depend on
 * the locale of the process.
 */
#include "engine/data/Format.h"
#include "engine/core/Error.h"

#include <locale>

namespace engine::data {

TEST(Format, LaysWholeNumbersIntoPatterns)
{
    // A comma between digit signs groups by thousands, and each comma at the end of the whole part
    // divides by 1000. With #,.##K, 12345 becomes 12.345 and then 12.35K. The sign # prints no
    // needless zero: 999999 rounds to 1000.00 and gives 1000K, and 499 under #,#,K rounds to 0 and
    // leaves just the K. The sign 0 always prints a digit.
    struct {
        const char* pattern;
        int64_t value;
        const char* text;
    } cases[] = {
        {"", -5, "-5"},
        {"", INT64_MIN, "-9223372036854775808"},
        {"#,##0", 0, "0"},
        {"#,##0", 999, "999"},
        {"#,##0", -1234, "-1,234"},
        {"#,##0", INT64_MAX, "9,223,372,036,854,775,807"},
        {"##", 0, ""},
        {"#,###", 0, ""},
        {"#,#", -1500000, "-1,500,000"},
        {"#,0", -15000, "-15,000"},
        {"#,.##K", 12345, "12.35K"},
        {"#,.##K", 15500, "15.5K"},
        {"#,.##K", 999999, "1000K"},
        {"#,.##K", -15000, "-15K"},
        {"##,,.##M", 1234567, "1.23M"},
        {"#,#,,.##M", 1235000, "1.24M"},
        {"##,,,.##B", 1234567890123, "1234.57B"},
        {"#,#,K", 150500, "151K"},
        {"#,#,K", 999500, "1,000K"},
        {"#,#,,,.##B", 1234567890123, "1,234.57B"},
        {"#,#,.00K", 10000, "10.00K"},
        {"#,#,,.00M", 1500000, "1.50M"},
        {"#,#,K", 499, "K"},
        {"00", 5, "05"},
        {"00", -5, "-05"},
        {"D2", 123, "123"},
        {"D1", 0, "0"},
        {"F1", 7, "7.0"},
        {"0 of #", 12, "1 of 2"},
        {"X", 255, "FF"},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(ToText(expected.value, expected.pattern), expected.text) << expected.pattern;
    // The argument is an int, so its hexadecimal form has 8 digits and not the 16 of an int64_t.
    EXPECT_EQ(ToText(-1, "X"), "FFFFFFFF");
    EXPECT_EQ(ToText(UINT64_MAX), "18446744073709551615");
}

TEST(Format, PrintsFractions)
{
    // Without a pattern a double shows at most 15 digits, which hides the error in 0.1 + 0.2.
    // Exponents begin at 1e15 and, for small numbers, below 0.0001. A value that rounds to zero
    // loses its minus sign, as -0.4 does under F0.
    struct {
        const char* pattern;
        double value;
        const char* text;
    } cases[] = {
        {"", 0, "0"},
        {"", 0.1 + 0.2, "0.3"},
        {"", -1.5, "-1.5"},
        {"", 1.0 / 3, "0.333333333333333"},
        {"", 999999999999999, "999999999999999"},
        {"", 1e15, "1E+15"},
        {"", 0.0001, "0.0001"},
        {"", 0.000012345, "1.2345E-05"},
        {"", std::nan(""), "NaN"},
        {"F0", 61.7, "62"},
        {"F2", 40, "40.00"},
        {"F0", -0.4, "0"},
        {"0.#", 2.25, "2.3"},
        {"0.##K", 12.3, "12.3K"},
        {"#,##0", 1234.5, "1,235"},
        {"#,##0", 0.4, "0"},
        {"#.##", 0.5, ".5"},
        {"0.###", 0.9996, "1"},
        {"#,##0", 1e18, "1,000,000,000,000,000,000"},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(ToText(expected.value, expected.pattern), expected.text) << expected.pattern;

    // A float shows at most 7 digits. Treated as a double, this one would print as
    // 9.98999977111816.
    EXPECT_EQ(ToText(9.99f), "9.99");
    EXPECT_EQ(ToText(2.0f), "2");
    EXPECT_EQ(ToText(1234567.0f), "1234567");
    EXPECT_EQ(ToText(12345678.0f), "1.234568E+07");
}

enum class Suit { Clubs = 1, Hearts };
ENUM_NAMES(Suit, Clubs, Hearts)

TEST(Format, PutsArgumentsInPlace)
{
    EXPECT_EQ(Format("{0} {0:D}", Suit::Hearts), "Hearts 2");
    EXPECT_EQ(Format("a {{b}}"), "a {b}");
    // An optional without a value prints as nothing, so {3} leaves no trace in the text.
    std::optional<int> none;
    // Doubled braces stand for one brace, so the triple ones are a brace around the argument.
    EXPECT_EQ(Format("{{{0}}} {1:00}:{0} {2}{3} {4}", "a", 7, true, none, std::string("end")),
              "{a} 07:a True end");
    // There is one argument, so index 1 is already out of range. The others are braces left open
    // or unmatched, and indexes that are no plain number.
    for (const char* pattern : {"{1}", "{", "}", "{0", "{x}", "{-1}", "{0}}"})
        EXPECT_THROW(Format(pattern, 1), Error) << pattern;
}

TEST(Format, TakesAFormatterForACall)
{
    // The formatter gets what follows the colon, and the argument itself. For {1} nothing follows,
    // so the number stands alone.
    auto plural = [](std::string_view forms, const FormatArgument& count) {
        size_t middle = forms.find(';');
        if (forms.empty())
            return count.Text();
        // A form without a semicolon would be used whole in both cases, because npos + 1 wraps to
        // 0.
        return count.Text() + ' ' +
               std::string(count.Text() == "1" ? forms.substr(0, middle) : forms.substr(middle + 1));
    };
    EXPECT_EQ(FormatWith(plural, "Win {0:game;games} {1}x", 1, 5), "Win 1 game 5x");
    EXPECT_EQ(FormatWith(plural, "Win {0:game;games} {1}x", 0, 5), "Win 0 games 5x");
}

TEST(Numbers, AreReadWholeOrNotAtAll)
{
    EXPECT_EQ(ParseNumber<int>(" -12 "), -12);
    EXPECT_EQ(ParseNumber<int>("+7"), 7);
    EXPECT_EQ(ParseNumber<int64_t>("-9223372036854775808"), INT64_MIN);
    EXPECT_EQ(ParseNumber<float>("1.5e3"), 1500.0f);
    EXPECT_EQ(ParseNumber<double>(".5"), 0.5);
    // The last text is one more than the largest int: overflow is refused, not wrapped or limited.
    for (const char* text : {"", " ", "-", "+-1", "1 2", "12x", "1.5", "1,000", "2147483648"})
        EXPECT_FALSE(ParseNumber<int>(text)) << text;
    // Some of these, such as nan, -inf and 0x10, are numbers to the C library, but not here.
    for (const char* text : {"nan", "-inf", "1e", "0x10", "1,5", "."})
        EXPECT_FALSE(ParseNumber<double>(text)) << text;
}

TEST(Numbers, RoundHalvesToEven)
{
    EXPECT_EQ(RoundHalfEven(0.5), 0);
    EXPECT_EQ(RoundHalfEven(2.5), 2);
    EXPECT_EQ(RoundHalfEven(3.5), 4);
    // 1.25 has an exact binary form, so this is a true half and goes to the even 1.2.
    EXPECT_EQ(RoundHalfEven(1.25, 1), 1.2);
}

// No locale but "C" need be installed: the program's own one writes numbers the German way.
TEST(Numbers, IgnoreTheLocale)
{
    struct German : std::numpunct<char> {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    // The locale owns the facet and deletes it. The call returns the former global locale, which
    // the last line restores for the tests that follow.
    std::locale before = std::locale::global(std::locale(std::locale(), new German));
    EXPECT_EQ(ToText(1234.5), "1234.5");
    EXPECT_EQ(ToText(1234567, "#,##0"), "1,234,567");
    EXPECT_EQ(ParseNumber<double>("1234.5"), 1234.5);
    std::locale::global(before);
}

}
