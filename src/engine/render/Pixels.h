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

// A picture in memory: four bytes a pixel in the order red, green, blue, alpha, rows from the top.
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

// The largest width and height that a picture may have.
constexpr int largestPicture = 4096;

// Reads PNG or JPEG. Damaged or oversized data is an Error.
Pixels ReadPicture(std::string_view file);
// Draws SVG art into the given size. Art that cannot be read is an Error. Any thread may call it.
Pixels DrawArt(std::string_view svg, int width, int height);

// The part of a picture that lies in the rectangle.
Pixels Crop(const Pixels& pixels, PixelRect part);
// Scaled by taking the nearest pixel.
Pixels Scale(const Pixels& pixels, int width, int height);
void SavePng(const Pixels& pixels, const std::filesystem::path& file);

}
