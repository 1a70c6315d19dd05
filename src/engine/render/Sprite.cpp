/*
 * Holds art either as SVG text or as decoded pixels, and delivers it at a requested scale. The
 * constructor for files tells the two apart by the first bytes; afterwards an empty m_art means
 * pixels, and ReadPixels and Draw choose their path by that. SVG art is drawn anew at the wanted
 * size, while pixels are only halved towards it. The frame starts out with the size of the art,
 * and SetFrame keeps it above zero because Enlargement divides by it.
 */
#include "engine/render/Sprite.h"

#include "engine/core/Error.h"

#include <cctype>
#include <charconv>

namespace engine::render {

namespace {

// Returns the number at the start of an attribute's value; "220px" gives 220.
float Number(std::string_view tag, std::string_view attribute)
{
    // The tag starts with "<svg", so a match is never at position 0 and the letter before it
    // exists. A missing or unreadable number stays 0, which the constructor rejects.
    std::string opening = std::string(attribute) + "=\"";
    size_t at = tag.find(opening);
    while (at != std::string_view::npos && !std::isspace(uint8_t(tag[at - 1]))) // skips "stroke-width"
        at = tag.find(opening, at + 1);
    float number = 0;
    if (at != std::string_view::npos)
        std::from_chars(tag.data() + at + opening.size(), tag.data() + tag.size(), number);
    return number;
}

// A stable 64-bit hash (FNV-1a): it names files that outlive the program.
uint64_t Hash(std::string_view text)
{
    uint64_t hash = 0xCBF29CE484222325;
    // The cast gives the same hash whether char is signed or not.
    for (char letter : text)
        hash = (hash ^ uint8_t(letter)) * 0x100000001B3;
    return hash;
}

// Each pixel becomes the mean of four, weighted by alpha so that transparent ones add no colour.
Pixels Halve(const Pixels& pixels)
{
    // A width of 5 gives 2, and the last column is dropped. A width of 1 stays 1, and its only
    // column is read twice.
    Pixels result(std::max(1, pixels.width / 2), std::max(1, pixels.height / 2));
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            int right = std::min(x * 2 + 1, pixels.width - 1);
            int below = std::min(y * 2 + 1, pixels.height - 1);
            const uint8_t* corners[] = {pixels.At(x * 2, y * 2), pixels.At(right, y * 2),
                                        pixels.At(x * 2, below), pixels.At(right, below)};
            uint8_t* target = result.At(x, y);
            // Most pixels are opaque, and need no weights and no division.
            if ((corners[0][3] & corners[1][3] & corners[2][3] & corners[3][3]) == 255) {
                for (size_t part = 0; part < 4; ++part)
                    target[part] = uint8_t(
                        (corners[0][part] + corners[1][part] + corners[2][part] + corners[3][part]) / 4);
                continue;
            }
            // One opaque pixel with a red of 255 among three transparent ones keeps its red of 255
            // and gets an alpha of 63.
            int alpha = 0;
            std::array<int, 3> colour{};
            for (const uint8_t* corner : corners) {
                alpha += corner[3];
                for (size_t part = 0; part < 3; ++part)
                    colour[part] += corner[part] * corner[3];
            }
            for (size_t part = 0; part < 3 && alpha > 0; ++part)
                target[part] = uint8_t(colour[part] / alpha);
            target[3] = uint8_t(alpha / 4);
        }
    }
    return result;
}

}

Sprite::Sprite(std::string name, std::string_view file) : m_name(std::move(name))
{
    if (file.starts_with("\x89PNG") || file.starts_with("\xFF\xD8")) {
        m_pixels = ReadImage(file);
        m_frame.size = {float(m_pixels.width), float(m_pixels.height)};
        return;
    }
    // Without "<svg" the search for '>' starts at the end of the file and fails too, so one check
    // covers both cases.
    size_t opening = std::min(file.find("<svg"), file.size());
    size_t end = file.find('>', opening);
    if (end == std::string_view::npos)
        throw Error(m_name + " is neither SVG art nor a PNG or JPEG image");
    std::string_view tag = file.substr(opening, end - opening);
    m_frame.size = {Number(tag, "width"), Number(tag, "height")};
    if (!(m_frame.size.x > 0 && m_frame.size.y > 0 && m_frame.size.x <= largestImage &&
          m_frame.size.y <= largestImage))
        throw Error("The art " + m_name + " has no usable width and height");
    m_art = file;
    m_fingerprint = Hash(m_art);
}

Sprite::Sprite(std::string name, Pixels pixels) : m_name(std::move(name)), m_pixels(std::move(pixels))
{
    if (m_pixels.IsEmpty())
        throw ArgumentError("The sprite " + m_name + " has no pixels");
    m_frame.size = {float(m_pixels.width), float(m_pixels.height)};
}

void Sprite::SetFrame(const SpriteFrame& frame)
{
    if (!(frame.size.x > 0 && frame.size.y > 0))
        throw ArgumentError("The frame of " + m_name + " has no size");
    m_frame = frame;
}

float Sprite::Enlargement(Vector2 area) const
{
    // Corners keep their native size, so a border means 1. Otherwise the more stretched axis
    // decides: a size of 50 by 50 in an area of 100 by 200 gives 4.
    return HasBorder() ? 1 : std::max(area.x / m_frame.size.x, area.y / m_frame.size.y);
}

Pixels Sprite::ReadPixels() const
{
    return m_art.empty() ? m_pixels : Draw(1);
}

Pixels Sprite::Draw(float scale, int longestSide) const
{
    Vector2 size = FullSize() * scale;
    if (!m_art.empty())
        return DrawArt(m_art, int(std::ceil(size.x)), int(std::ceil(size.y)));
    const auto isTooLarge = [size, longestSide](const Pixels& pixels) {
        // A side of one pixel cannot shrink. Without this test, a tiny size would keep the loop
        // below running forever.
        const bool isTwiceAsLarge = float(pixels.width) >= 2 * size.x && float(pixels.height) >= 2 * size.y &&
                                    pixels.width > 1 && pixels.height > 1;
        return isTwiceAsLarge || std::max(pixels.width, pixels.height) > longestSide;
    };
    if (!isTooLarge(m_pixels))
        return m_pixels;
    // For a size of 200, 1000 pixels become 500 and then 250, which is less than twice the size.
    // `longestSide` has to be at least 1, since halving stops there.
    Pixels pixels = Halve(m_pixels);
    while (isTooLarge(pixels))
        pixels = Halve(pixels);
    return pixels;
}

}
