/*
 * Checks that text conversion copes with packed, plain and damaged input, and that packing with a
 * length prefix can be undone.
 */
#include "dormant/common/base/FormatTools.h"

#include "common/base/GZipCompressor.h"
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"

using common::FormatTools;
using common::GZipCompressor;

TEST(FormatTools, MapsAndMessages)
{
    EXPECT_EQ(FormatTools::FormatDictionary(std::map<std::string, int>{{"a", 1}, {"b", 2}}), "a=1,b=2");
    const std::string packed = GZipCompressor::CompressString("(\"a\":1)");
    EXPECT_EQ(FormatTools::ConvertCompressedJSONChars(packed), R"({"a":1})");
    EXPECT_EQ(FormatTools::ConvertCompressedJSONChars("(\"a\":1)"), R"({"a":1})");
    // Compressed, but damaged.
    const std::string damaged = engine::data::ToBase64("\x1F\x8B no more");
    // Text that looks packed but can't be unpacked comes back unchanged instead of throwing.
    EXPECT_EQ(FormatTools::ConvertCompressedJSONChars(damaged), damaged);
}

TEST(FormatTools, TheLengthPrefixCountsBytes)
{
    const std::string text = std::string(70'000, 'x') + "é";
    const std::string packed = FormatTools::CompressStringWithLen(text);
    // 70,000 letters and the two UTF-8 bytes of é make 70,002 = 0x11172, stored lowest byte first
    // in four bytes ahead of the gzip data. The explicit 6 is needed because the expected text
    // contains a zero byte.
    EXPECT_EQ(engine::data::FromBase64(packed)->substr(0, 6), std::string("\x72\x11\x01\x00\x1F\x8B", 6));
    EXPECT_EQ(FormatTools::DecompressStringWithLen(packed), text);
    for (const char* damaged : {"AAA=", "not Base64", "AQAAAHh4"})
        EXPECT_THROW(FormatTools::DecompressStringWithLen(damaged), engine::Error) << damaged;
}
