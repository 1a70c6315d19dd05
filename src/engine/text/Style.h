#pragma once

#include "engine/core/Geometry.h"
#include "engine/text/Font.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::render {
class Sprite;
class SpriteStore;
}

namespace engine::text {

// What is done to letters beyond their colour. Lengths are canvas units. The gradient is multiplied
// by the colour of the text; outline, glow and shadow keep their own.
struct Material {
    struct Stop {
        float at = 0; // 0 at the top of a capital letter, 1 at the base line
        Colour colour;
    };

    std::vector<Stop> gradient;
    float outline = 0;
    Colour outlineColour;
    float glow = 0;
    Colour glowColour;
    Vector2 shadow; // y is up
    float shadowBlur = 0;
    Colour shadowColour{0, 0, 0, 0};

    bool HasBacking() const { return outline > 0 || glow > 0 || shadowColour.a > 0; }
};

// Small pictures that stand in texts, by number.
using SpriteSheet = std::vector<std::shared_ptr<render::Sprite>>;

// How a label looks before any tag. What it points at lives in the Style.
struct TextStyle {
    FontPointer font;
    float size = 30;
    Colour colour;
    const Material* material = nullptr;
    const SpriteSheet* sheet = nullptr;
    float spacing = 0;       // between letters, in parts of the size
    float lineHeight = 1.2F; // in parts of the size
};

// The named fonts, colours, materials, sheets and text styles of the game. Names ignore case.
class Style {
public:
    // Reads what a style file says of texts. Fonts are looked for in the system's folders and in
    // "fonts" beside the file.
    static Style Read(const std::filesystem::path& file, render::SpriteStore& sprites);

    // Null for an unknown name.
    FontPointer FindFont(std::string_view name) const;
    const Colour* FindColour(std::string_view name) const;
    const Material* FindMaterial(std::string_view name) const;
    const SpriteSheet* FindSheet(std::string_view name) const;
    const TextStyle* FindText(std::string_view name) const;

    struct IgnoreCase {
        using is_transparent = void;
        bool operator()(std::string_view first, std::string_view second) const;
    };
    template <typename T>
    using Named = std::map<std::string, T, IgnoreCase>;

    Named<FontPointer> fonts;
    Named<Colour> colours;
    Named<Material> materials;
    Named<SpriteSheet> sheets;
    Named<TextStyle> texts;
};

// "#rgb", "#rrggbb", "#rrggbbaa"; false leaves the colour as it is.
bool ReadColour(std::string_view text, Colour& colour);

}
