/*
 * Checks how versions become numbers and numbers versions, how lists are joined, how JSON with
 * replaced brackets and commas is restored, and which plural form a formatted text takes.
 */
#include "common/base/FormatUtils.h"

#include "support/ErrorText.h"

using namespace common;

TEST(FormatUtilsTest, Versions)
{
    // A version part takes three decimal digits, so 1.2 is 1 * 1'000'000 + 2 * 1'000. A fourth
    // part doesn't count.
    EXPECT_EQ(FormatUtils::VersionToVersionCode("1.2"), 1'002'000);
    EXPECT_EQ(FormatUtils::VersionToVersionCode("1.2.3.4"), 1'002'003);
    EXPECT_EQ(FormatUtils::VersionCodeToVersion(1'020'003), "1.20.3");
    EXPECT_NE(ErrorText([] { FormatUtils::VersionToVersionCode("1.2.3-beta"); }), "");
}

TEST(FormatUtilsTest, ListsAndMessages)
{
    EXPECT_EQ(FormatUtils::FormatList(std::vector{1, 2, 3}, ","), "1,2,3");
    EXPECT_EQ(FormatUtils::FormatList(std::vector<int>(), ","), "");

    EXPECT_EQ(FormatUtils::ConvertJSONChars("(\"a\":1~\"b\":[])"), R"({"a":1,"b":[]})");
}

TEST(FormatUtilsTest, Plurals)
{
    const auto text = [](int count) {
        return engine::data::FormatWith(PluralFormatProvider(), "Win {0:game;games}-  <sprite=2>{1}x & up",
                                        count, 5);
    };
    EXPECT_EQ(text(1), "Win 1 game-  <sprite=2>5x & up");
    EXPECT_EQ(text(0), "Win 0 games-  <sprite=2>5x & up");
    // Only exactly 1 takes the singular; -1 doesn't.
    EXPECT_EQ(text(-1), "Win -1 games-  <sprite=2>5x & up");
    EXPECT_NE(ErrorText([] { engine::data::FormatWith(PluralFormatProvider(), "{0:game;games}", "two"); }),
              "");
}
