#pragma once

#include <string>
#include <string_view>

namespace engine::render {

// What an image file claims to be.
struct ImageHeader {
    enum class Format { Png, Jpeg };

    Format format;
    int width;
    int height;
};

// Decodes nothing. Throws an Error unless the file begins as a PNG or JPEG image of an acceptable size, or
// if a JPEG image has too many scans.
ImageHeader ReadImageHeader(std::string_view file);

// Returns a PNG file with only the chunks that its pixels depend on. The decoder would unpack and keep all
// texts, which can take a thousand times as much memory as the file.
std::string WithoutMetadata(std::string_view png);

}
