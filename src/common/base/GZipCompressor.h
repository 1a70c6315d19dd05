#pragma once

#include <string>

namespace common {

// Long texts in messages and JSON are compressed with gzip and encoded as Base64.
class GZipCompressor {
public:
    static std::string CompressString(const std::string& data);
    // Uncompressed text is returned unchanged. So is damaged text, which is also logged.
    static std::string DecompressString(const std::string& compressedData);

    // Plain gzip data, without Base64.
    static bool IsGZipCompressedData(std::string_view data);
    static std::string DecompressBytes(std::string_view compressedData); // Throws if it is damaged.
};

}
