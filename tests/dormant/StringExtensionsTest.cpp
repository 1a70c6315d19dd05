/*
 * Checks the parsing of numbers and truth values, and the cutting of texts at positions that count
 * UTF-16 units.
 */
#include "dormant/common/base/StringExtensions.h"

#include "support/ErrorText.h"

using common::StringExtensions;

TEST(StringExtensionsTest, Values)
{
    EXPECT_EQ(StringExtensions::ToInt(" -12 "), -12);
    EXPECT_EQ(StringExtensions::ToFloat("1,234.5"), 1234.5F);
    EXPECT_EQ(StringExtensions::ToIntOrDefault("12x", 7), 7);
    EXPECT_TRUE(StringExtensions::ToBool(" True "));
    EXPECT_FALSE(StringExtensions::ToBool("false"));
    EXPECT_FALSE(StringExtensions::ToBool(""));
    // A text that is neither a truth value nor empty is an error, not false.
    EXPECT_NE(ErrorText([] { StringExtensions::ToBool("yes"); }), "");
    EXPECT_NE(ErrorText([] { StringExtensions::ToLong("12.5"); }), "");
    EXPECT_EQ(StringExtensions::ToParsedArray("1;2;3", ';', StringExtensions::ToInt), (std::vector{1, 2, 3}));
    EXPECT_TRUE(StringExtensions::IsEmptyOrWhiteSpace(" \t"));
    EXPECT_EQ(StringExtensions::Random(8).size(), 8u);
}

TEST(StringExtensionsTest, PiecesAreCountedInUtf16AndNeverCutLetters)
{
    // A negative end counts from the back: 6 − 1 = 5, so units 1 to 4 remain.
    EXPECT_EQ(StringExtensions::Slice("abcdef", 1, -1), "bcde");
    EXPECT_EQ(StringExtensions::Slice("a😀b", 1, 3), "😀");
    EXPECT_NE(ErrorText([] { StringExtensions::Slice("abc", 2, 4); }), "");
    EXPECT_EQ(StringExtensions::Max("abc", 10), "abc");
    // The emoji takes units 1 and 2, so a limit of 2 would split it; the piece ends before it
    // instead.
    EXPECT_EQ(StringExtensions::Max("a😀b", 2), "a");
}
