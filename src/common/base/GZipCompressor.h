#pragma once

#include <string>

namespace common {

// Long texts travel packed in messages and JSON: gzip, written as Base64.
class GZipCompressor {
public:
    static std::string CompressString(const std::string& data);
    // Text that is not packed comes back as it is; so does damaged text, with a line in the log.
    static std::string DecompressString(const std::string& compressedData);
};

}
