#include "common/base/FormatUtils.h"

#include "common/base/GZipCompressor.h"
#include "engine/data/Crypto.h"
#include "support/ErrorText.h"

using namespace common;

TEST(FormatUtilsTest, Versions)
{
    EXPECT_EQ(FormatUtils::VersionToVersionCode("1.2"), 1'002'000);
    EXPECT_EQ(FormatUtils::VersionToVersionCode("1.2.3.4"), 1'002'003);
    EXPECT_EQ(FormatUtils::VersionCodeToVersion(1'020'003), "1.20.3");
    EXPECT_NE(ErrorText([] { FormatUtils::VersionToVersionCode("1.2.3-beta"); }), "");
}

TEST(FormatUtilsTest, ListsAndMessages)
{
    EXPECT_EQ(FormatUtils::FormatList(std::vector{1, 2, 3}, ","), "1,2,3");
    EXPECT_EQ(FormatUtils::FormatList(std::vector<int>(), ","), "");
    EXPECT_EQ(FormatUtils::FormatDictionary(std::map<std::string, int>{{"a", 1}, {"b", 2}}), "a=1,b=2");

    EXPECT_EQ(FormatUtils::ConvertJSONChars("(\"a\":1~\"b\":[])"), R"({"a":1,"b":[]})");
    const std::string packed = GZipCompressor::CompressString("(\"a\":1)");
    EXPECT_EQ(FormatUtils::ConvertCompressedJSONChars(packed), R"({"a":1})");
    EXPECT_EQ(FormatUtils::ConvertCompressedJSONChars("(\"a\":1)"), R"({"a":1})");
    // Compressed, but damaged.
    const std::string damaged = engine::data::ToBase64("\x1F\x8B no more");
    EXPECT_EQ(FormatUtils::ConvertCompressedJSONChars(damaged), damaged);
}

TEST(GZipCompressor, TheLengthPrefixCountsBytes)
{
    const std::string text = std::string(70'000, 'x') + "é";
    const std::string packed = GZipCompressor::CompressStringWithLen(text);
    EXPECT_EQ(engine::data::FromBase64(packed)->substr(0, 6), std::string("\x72\x11\x01\x00\x1F\x8B", 6));
    EXPECT_EQ(GZipCompressor::DecompressStringWithLen(packed), text);
    for (const char* damaged : {"AAA=", "not Base64", "AQAAAHh4"})
        EXPECT_THROW(GZipCompressor::DecompressStringWithLen(damaged), engine::Error) << damaged;
}

TEST(FormatUtilsTest, Plurals)
{
    const auto text = [](int count) {
        return engine::data::FormatWith(PluralFormatProvider(), "Win {0:game;games}-  <sprite=2>{1}x & up",
                                        count, 5);
    };
    EXPECT_EQ(text(1), "Win 1 game-  <sprite=2>5x & up");
    EXPECT_EQ(text(0), "Win 0 games-  <sprite=2>5x & up");
    EXPECT_EQ(text(-1), "Win -1 games-  <sprite=2>5x & up");
    EXPECT_NE(ErrorText([] { engine::data::FormatWith(PluralFormatProvider(), "{0:game;games}", "two"); }),
              "");
}
