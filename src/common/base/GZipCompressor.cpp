#include "common/base/GZipCompressor.h"

#include "common/base/Log.h"
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "foundation/Download.h"

namespace common {

namespace {

constexpr size_t lengthSize = 4;

}

std::string GZipCompressor::CompressString(const std::string& data)
{
    return engine::data::ToBase64(engine::data::Gzip(data));
}

std::string GZipCompressor::DecompressString(const std::string& compressedData)
{
    const auto bytes = engine::data::FromBase64(compressedData);
    if (!bytes || !IsGZipCompressedData(*bytes))
        return compressedData;
    try {
        return DecompressBytes(*bytes);
    } catch (const Error& error) {
        LogError(error.what());
        return compressedData;
    }
}

std::string GZipCompressor::CompressStringWithLen(const std::string& text)
{
    std::string bytes;
    for (size_t i = 0; i < lengthSize; ++i)
        bytes += char(text.size() >> 8 * i);
    return engine::data::ToBase64(bytes + engine::data::Gzip(text));
}

std::string GZipCompressor::DecompressStringWithLen(const std::string& compressedText)
{
    const auto bytes = engine::data::FromBase64(compressedText);
    if (!bytes || bytes->size() < lengthSize)
        throw Error("the compressed text has no length");
    size_t length = 0;
    for (size_t i = 0; i < lengthSize; ++i)
        length |= size_t(uint8_t((*bytes)[i])) << 8 * i;
    return DecompressBytes(std::string_view(*bytes).substr(lengthSize)).substr(0, length);
}

bool GZipCompressor::IsGZipCompressedData(std::string_view data)
{
    return engine::data::IsGzip(data);
}

std::string GZipCompressor::DecompressBytes(std::string_view compressedData)
{
    return engine::data::Gunzip(compressedData, foundation::longestJson);
}

}
