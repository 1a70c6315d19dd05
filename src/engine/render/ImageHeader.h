#pragma once

#include <string_view>

namespace engine::render {

// What an image file claims to be.
struct ImageHeader {
    enum class Format { Png, Jpeg };

    Format format;
    int width;
    int height;
};

// Decodes nothing. Throws an Error unless the file begins as a PNG or JPEG image of an acceptable size.
ImageHeader ReadImageHeader(std::string_view file);

}
