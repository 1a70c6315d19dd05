#pragma once

#include <string>

namespace common {

// Long texts travel packed in messages and JSON: gzip, written as Base64.
class GZipCompressor {
public:
    static std::string CompressString(const std::string& data);
    // Text that is not packed comes back as it is; so does damaged text, with a line in the log.
    static std::string DecompressString(const std::string& compressedData);

    // The same with the text's length in bytes in front of the gzip data: four bytes, the low one first.
    static std::string CompressStringWithLen(const std::string& text);
    static std::string DecompressStringWithLen(const std::string& compressedText); // Throws if it is damaged.

    // Plain gzip data, without Base64.
    static bool IsGZipCompressedData(std::string_view data);
    static std::string DecompressBytes(std::string_view compressedData); // Throws if it is damaged.
};

}
