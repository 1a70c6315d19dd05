#include "common/base/FormatUtils.h"

#include "common/base/GZipCompressor.h"
#include "engine/data/Crypto.h"
#include "support/ErrorText.h"

using namespace common;

TEST(FormatUtilsTest, Amounts)
{
    constexpr auto most = std::numeric_limits<int64_t>::max();
    constexpr auto least = std::numeric_limits<int64_t>::min();
    struct Case {
        std::string (*format)(std::optional<int64_t>);
        std::vector<std::pair<std::optional<int64_t>, std::string_view>> texts;
    };
    const auto balance = [](std::optional<int64_t> amount) { return FormatUtils::FormatBalance(*amount); };
    const auto roundDown = [](std::optional<int64_t> amount) {
        return FormatUtils::FormatBuyInRoundDown(*amount);
    };
    const auto shortened = [](std::optional<int64_t> amount) {
        return FormatUtils::ShortenedFormat(*amount);
    };
    const Case cases[] = {
        {balance, {{0, "0"}, {-1234, "-1,234"}, {most, "9,223,372,036,854,775,807"}}},
        {FormatUtils::FormatBuyIn,
         {{std::nullopt, ""},
          {0, "0"},
          {9999, "9,999"},
          {-1234, "-1,234"},
          {10'000, "10K"},
          {12'345, "12.35K"},
          {15'500, "15.5K"},
          {-15'000, "-15K"},
          {999'999, "1000K"},
          {1'234'567, "1.23M"},
          {999'999'999, "1000M"},
          {1'234'567'890'123, "1234.57B"},
          {least, "-9223372036.85B"}}},
        {FormatUtils::FormatPrice,
         {{std::nullopt, ""},
          {0, "0"},
          {99'999, "99,999"},
          {-1'500'000, "-1,500,000"},
          {100'000, "100K"},
          {123'456, "123K"},
          {150'500, "151K"},
          {999'500, "1,000K"},
          {1'500'000, "1.5M"},
          {1'235'000, "1.24M"},
          {999'999'999, "1,000M"},
          {1'234'567'890'123, "1,234.57B"}}},
        {FormatUtils::FormatContestPrize,
         {{std::nullopt, ""},
          {0, "0"},
          {9'999, "9,999"},
          {10'000, "10.00K"},
          {12'345, "12.35K"},
          {999'999, "1,000.00K"},
          {1'500'000, "1.50M"},
          {1'000'000'000, "1.00B"}}},
        {roundDown,
         {{0, "0"},
          {999, "999"},
          {-15'000, "-15,000"},
          {1'234, "1.23K"},
          {12'345, "12.3K"},
          {99'999, "99.9K"},
          {123'456, "123k"},
          {999'999, "999k"},
          {1'235'000, "1.23M"},
          {12'345'678, "12.3M"},
          {123'456'789, "123M"},
          {1'234'567'890, "1.23B"},
          {1'234'567'890'123, "1230B"}}},
        {shortened,
         {{0, "0"},
          {-5'678, "-5,678"},
          {1'234, "1K"},
          {99'999, "99K"},
          {123'456, "123k"},
          {1'500'000, "1M"},
          {99'999'999, "99M"},
          {123'456'789, "123M"},
          {1'230'000'000, "1B"},
          {1'500'000'000, "2B"},
          {999'999'999'999, "999B"},
          {1'000'000'000'000, "1000B"}}},
        {FormatUtils::FormatRoundedNumber,
         {{std::nullopt, ""},
          {0, "0"},
          {10'000, "10K"},
          {12'345, "12,345"},
          {1'235'000, "1235K"},
          {1'234'567, "1,234,567"},
          {1'500'000, "1.5M"},
          {1'235'000'000, "1235M"},
          {1'500'000'000, "1.5B"},
          {2'000'000'000, "2B"},
          {-10'000, "-10,000"}}},
        {FormatUtils::FormatRoundedNineDigitsNumber,
         {{std::nullopt, ""}, {10'000, "10,000"}, {1'500'000, "1.5M"}, {1'235'000, "1,235,000"}}},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        for (const auto& [amount, text] : cases[i].texts)
            EXPECT_EQ(cases[i].format(amount), text) << "form " << i << " of " << amount.value_or(-1);

    EXPECT_EQ(FormatUtils::SignificantDigits(most), 9'220'000'000'000'000'000);
    EXPECT_EQ(FormatUtils::SignificantDigits(1'009), 1'000);
    EXPECT_EQ(FormatUtils::FormatJackpot(1234.5), "1,235");
    EXPECT_EQ(FormatUtils::FormatJackpot(0.4), "0");
    EXPECT_EQ(FormatUtils::FormatBalanceWithCoinSprite(1234, 1, true, true), "<sprite=1> 1,234");
    EXPECT_EQ(FormatUtils::FormatBuyInWithCoinSprite(15'500, 2, false, false), "15.5K<sprite=2>");
}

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
