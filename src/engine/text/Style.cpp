#include "engine/text/Style.h"

#include <charconv>

namespace engine::text {

namespace {

char Lower(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
}

template <typename T>
const T* Find(const Style::Named<T>& things, std::string_view name)
{
    const auto found = things.find(name);
    return found == things.end() ? nullptr : &found->second;
}

// Red, green, blue and alpha, a byte each.
Colour FromNumber(uint32_t number)
{
    const auto part = [number](int shift) { return float(number >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

std::optional<Colour> ReadColour(std::string_view digits)
{
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    if (error != std::errc() || end != digits.data() + digits.size())
        return {};
    switch (digits.size()) {
    case 3: // each digit stands for two
        number = ((number & 0xF00) << 8 | (number & 0x0F0) << 4 | (number & 0x00F)) * 0x11;
        [[fallthrough]];
    case 6:
        return FromNumber(number << 8 | 0xFF);
    case 8:
        return FromNumber(number);
    default:
        return {};
    }
}

}

bool Style::IgnoreCase::operator()(std::string_view first, std::string_view second) const
{
    return std::lexicographical_compare(first.begin(), first.end(), second.begin(), second.end(),
                                        [](char p, char q) { return Lower(p) < Lower(q); });
}

FontPointer Style::FindFont(std::string_view name) const
{
    const FontPointer* font = Find(fonts, name);
    return font ? *font : nullptr;
}

const Material* Style::FindMaterial(std::string_view name) const
{
    return Find(materials, name);
}
const SpriteSheet* Style::FindSheet(std::string_view name) const
{
    return Find(sheets, name);
}
const TextStyle* Style::FindText(std::string_view name) const
{
    return Find(texts, name);
}

std::optional<Colour> Style::FindColour(std::string_view name) const
{
    if (name.starts_with('#'))
        return ReadColour(name.substr(1));
    if (const Colour* colour = Find(colours, name))
        return *colour;
    // Texts from servers use these, whatever the style calls its colours.
    static const Named<uint32_t> common{{"black", 0x000000FF},  {"white", 0xFFFFFFFF}, {"red", 0xFF0000FF},
                                        {"green", 0x00FF00FF},  {"blue", 0x0000FFFF},  {"yellow", 0xFFEB04FF},
                                        {"orange", 0xFF8000FF}, {"purple", 0xA020F0FF}};
    const uint32_t* colour = Find(common, name);
    return colour ? std::optional(FromNumber(*colour)) : std::nullopt;
}

}
