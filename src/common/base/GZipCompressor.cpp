/*
 * Packs text with gzip and then Base64, and undoes both in reverse. The text functions tolerate
 * input that was never packed, while DecompressBytes lets errors through.
 */
#include "common/base/GZipCompressor.h"

#include "common/base/Log.h"
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "foundation/Download.h"

namespace common {

std::string GZipCompressor::CompressString(const std::string& data)
{
    return engine::data::ToBase64(engine::data::Gzip(data));
}

std::string GZipCompressor::DecompressString(const std::string& compressedData)
{
    const auto bytes = engine::data::FromBase64(compressedData);
    // Plain text can happen to be valid Base64, so the decoded bytes are checked as well.
    if (!bytes || !IsGZipCompressedData(*bytes))
        return compressedData;
    try {
        return DecompressBytes(*bytes);
    } catch (const Error& error) {
        LogError(error.what());
        return compressedData;
    }
}

bool GZipCompressor::IsGZipCompressedData(std::string_view data)
{
    return engine::data::IsGzip(data);
}

std::string GZipCompressor::DecompressBytes(std::string_view compressedData)
{
    // The limit is shared with the download code, so changing it there also affects this call.
    return engine::data::Gunzip(compressedData, foundation::longestJson);
}

}
