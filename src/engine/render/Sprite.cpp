#include "engine/render/Sprite.h"

#include "engine/core/Error.h"

#include <charconv>

namespace engine::render {

namespace {

// The numbers of an attribute in a tag; texts such as "220px" give 220.
std::vector<float> Numbers(std::string_view tag, std::string_view attribute)
{
    std::string opening = " " + std::string(attribute) + "=\"";
    size_t at = tag.find(opening);
    if (at == std::string_view::npos)
        return {};
    std::string_view text = tag.substr(at + opening.size());
    text = text.substr(0, text.find('"'));

    std::vector<float> numbers;
    while (!text.empty()) {
        float number = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc())
            numbers.push_back(number);
        text.remove_prefix(std::max<size_t>(1, size_t(end - text.data())));
    }
    return numbers;
}

// A stable 64-bit hash (FNV-1a): it names files that outlive the program.
uint64_t Hash(std::string_view text)
{
    uint64_t hash = 0xCBF29CE484222325;
    for (char letter : text)
        hash = (hash ^ uint8_t(letter)) * 0x100000001B3;
    return hash;
}

// Each pixel becomes the mean of four, weighted by alpha so that clear ones bring no colour.
Pixels Halve(const Pixels& pixels)
{
    Pixels result(std::max(1, pixels.width / 2), std::max(1, pixels.height / 2));
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            int right = std::min(x * 2 + 1, pixels.width - 1);
            int below = std::min(y * 2 + 1, pixels.height - 1);
            const uint8_t* corners[] = {pixels.At(x * 2, y * 2), pixels.At(right, y * 2),
                                        pixels.At(x * 2, below), pixels.At(right, below)};
            int alpha = 0;
            std::array<int, 3> colour{};
            for (const uint8_t* corner : corners) {
                alpha += corner[3];
                for (size_t part = 0; part < 3; ++part)
                    colour[part] += corner[part] * corner[3];
            }
            uint8_t* target = result.At(x, y);
            for (size_t part = 0; part < 3 && alpha > 0; ++part)
                target[part] = uint8_t(colour[part] / alpha);
            target[3] = uint8_t(alpha / 4);
        }
    }
    return result;
}

}

Sprite::Sprite(std::string name, std::string file) : m_name(std::move(name))
{
    size_t opening = file.find("<svg");
    if (opening == std::string::npos) {
        m_pixels = ReadPicture(file);
        m_size = {float(m_pixels.width), float(m_pixels.height)};
        return;
    }

    std::string_view tag = std::string_view(file).substr(opening, file.find('>', opening) - opening);
    auto width = Numbers(tag, "width");
    auto height = Numbers(tag, "height");
    auto view = Numbers(tag, "viewBox");
    if (!width.empty() && !height.empty())
        m_size = {width[0], height[0]};
    else if (view.size() == 4)
        m_size = {view[2], view[3]};
    if (!(m_size.x > 0 && m_size.y > 0 && m_size.x <= largestPicture && m_size.y <= largestPicture))
        throw Error("The art " + m_name + " has no usable size");

    if (auto borders = Numbers(tag, "data-borders"); borders.size() == 4)
        m_borders = {borders[0], borders[1], borders[2], borders[3]};
    else if (borders.size() == 1)
        m_borders = {borders[0], borders[0], borders[0], borders[0]};
    if (auto pivot = Numbers(tag, "data-pivot"); pivot.size() == 2)
        m_pivot = {pivot[0], pivot[1]};
    m_art = std::move(file);
    m_fingerprint = Hash(m_art);
}

Sprite::Sprite(std::string name, Pixels pixels)
    : m_name(std::move(name)),
      m_pixels(std::move(pixels)),
      m_size{float(m_pixels.width), float(m_pixels.height)}
{
}

Pixels Sprite::ReadPixels() const
{
    return Draw(1);
}

Pixels Sprite::Draw(float scale) const
{
    if (!m_art.empty())
        return DrawArt(m_art, int(std::ceil(m_size.x * scale)), int(std::ceil(m_size.y * scale)));
    Pixels pixels = m_pixels;
    for (; scale <= 0.5F && pixels.width > 1 && pixels.height > 1; scale *= 2)
        pixels = Halve(pixels);
    return pixels;
}

}
