#pragma once

#include "engine/core/Geometry.h"
#include "engine/text/Font.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::data {
struct XmlNode;
}
namespace engine::render {
class Sprite;
}

namespace engine::text {

struct GradientStop {
    float at = 0; // 0 at the top, 1 at the bottom
    Colour colour;
};
using Gradient = std::vector<GradientStop>;

// What goes round and into letters, drawn in this order. Lengths are canvas units.
struct Material {
    float glow = 0;
    Colour glowColour;
    float shadow = 0; // the letters again, so far below
    Colour shadowColour;
    float outline = 0;
    Colour outlineColour;
    Gradient gradient; // from the top of the capitals to the base line, in place of the text's colour

    bool HasBacking() const { return glow > 0 || shadow != 0 || outline > 0; }
};

// Small pictures that stand in texts, by number; there may be gaps.
using SpriteSheet = std::vector<std::shared_ptr<render::Sprite>>;

// How a label looks before any tag. What it points at lives in the Style.
struct TextStyle {
    FontPointer font;
    float size = 30;
    float lineHeight = 1.2F; // from base line to base line, in parts of the size
    Colour colour;
    const Material* material = nullptr;
    const SpriteSheet* sheet = nullptr;
};

// The named fonts, colours, materials, sheets and text styles of the game. Names ignore case.
class Style {
public:
    using SpriteFinder = std::function<std::shared_ptr<render::Sprite>(std::string_view name)>;

    Style() = default;
    // Reads what a style file says of texts; a name in it that leads nowhere is an Error. Fonts are
    // looked for in the given folder and among the system's.
    Style(const data::XmlNode& file, const std::filesystem::path& fontFolder, const SpriteFinder& findSprite);
    Style(Style&&) = default; // never copied: text styles point into it

    // Null for an unknown name.
    FontPointer FindFont(std::string_view name) const;
    const Material* FindMaterial(std::string_view name) const;
    const SpriteSheet* FindSheet(std::string_view name) const;
    const TextStyle* FindText(std::string_view name) const;
    // A name, "#rgb", "#rrggbb" or "#rrggbbaa".
    std::optional<Colour> FindColour(std::string_view name) const;

    struct IgnoreCase {
        using is_transparent = void;
        bool operator()(std::string_view first, std::string_view second) const;
    };
    template <typename T>
    using Named = std::map<std::string, T, IgnoreCase>;

    Named<FontPointer> fonts;
    Named<Colour> colours;
    Named<float> lengths;
    Named<Gradient> gradients;
    Named<Material> materials;
    Named<SpriteSheet> sheets;
    Named<TextStyle> texts;
};

}
