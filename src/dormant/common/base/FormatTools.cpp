/*
 * Builds text conversions on the engine's gzip, Base64 and date functions. The two length-prefixed
 * methods are a pair: one puts four length bytes before the gzip data and encodes the whole as
 * Base64, the other undoes this in reverse order.
 */
#include "dormant/common/base/FormatTools.h"

#include "common/base/FormatUtils.h"
#include "common/base/GZipCompressor.h"
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/DateTime.h"
#include "engine/data/Gzip.h"

namespace common {

namespace {

constexpr size_t lengthSize = 4;

}

std::string FormatTools::GetLogTime()
{
    return engine::data::ToText(DateTime::LocalNow(), "H:mm:ss.ff");
}

std::string FormatTools::ConvertCompressedJSONChars(const std::string& text)
{
    return FormatUtils::ConvertJSONChars(GZipCompressor::DecompressString(text));
}

std::string FormatTools::CompressStringWithLen(const std::string& text)
{
    std::string bytes;
    // The lowest byte comes first: a text of 300 bytes gets 44, 1, 0, 0.
    for (size_t i = 0; i < lengthSize; ++i)
        bytes += char(text.size() >> 8 * i);
    return engine::data::ToBase64(bytes + engine::data::Gzip(text));
}

std::string FormatTools::DecompressStringWithLen(const std::string& compressedText)
{
    const auto bytes = engine::data::FromBase64(compressedText);
    if (!bytes || bytes->size() < lengthSize)
        throw Error("the compressed text has no length");
    size_t length = 0;
    for (size_t i = 0; i < lengthSize; ++i)
        length |= size_t(uint8_t((*bytes)[i])) << 8 * i;
    // The stored length only cuts off what exceeds it. A text that turns out shorter is returned
    // as it is, without an error.
    return GZipCompressor::DecompressBytes(std::string_view(*bytes).substr(lengthSize)).substr(0, length);
}

}
