#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

namespace engine::render {

// Left, top, width and height in real pixels: y is down.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// An image in memory: RGBA, one byte per channel, with rows from the top.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> bytes;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), bytes(size_t(width) * size_t(height) * 4) {}

    bool IsEmpty() const { return bytes.empty(); }
    uint8_t* At(int x, int y) { return bytes.data() + (size_t(y) * size_t(width) + size_t(x)) * 4; }
    const uint8_t* At(int x, int y) const { return const_cast<Pixels*>(this)->At(x, y); }
};

inline uint8_t Luminance(uint8_t red, uint8_t green, uint8_t blue)
{
    return uint8_t((red * 77 + green * 150 + blue * 29) >> 8);
}

// The largest width and height that an image may have.
constexpr int largestImage = 4096;

// Decodes PNG or JPEG. Throws an Error for damaged or oversized data.
Pixels ReadImage(std::string_view file);
// Rasterises SVG at the given size. Throws an Error for invalid art. Any thread may call it.
Pixels DrawArt(std::string_view svg, int width, int height);

// Returns the part of an image inside the rectangle.
Pixels Crop(const Pixels& pixels, PixelRect part);
// Scales with nearest-neighbour sampling.
Pixels Scale(const Pixels& pixels, int width, int height);
void SavePng(const Pixels& pixels, const std::filesystem::path& file);

}
