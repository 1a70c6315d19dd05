#pragma once

#include "engine/data/Collections.h"
#include "engine/data/Format.h"

#include <string>
#include <vector>

namespace common {

// More conversions of texts for the servers and the log.
class FormatTools {
public:
    template <class Map>
    static std::string FormatDictionary(const Map& map)
    {
        std::vector<std::string> pairs;
        for (const auto& [key, value] : map)
            pairs.push_back(Format("{0}={1}", key, value));
        return engine::data::Join(pairs, ",");
    }
    static std::string GetLogTime(); // 9:05:07.25, local

    // Restores the braces and commas of JSON in a message of the game server, which may also be compressed.
    static std::string ConvertCompressedJSONChars(const std::string& text);

    // Compress like GZipCompressor, with the text's length in bytes in front of the gzip data, as four
    // little-endian bytes.
    static std::string CompressStringWithLen(const std::string& text);
    static std::string DecompressStringWithLen(const std::string& compressedText); // Throws if it is damaged.
};

}
