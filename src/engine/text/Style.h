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

// The effects around and inside glyphs, drawn in this order. Lengths are canvas units.
struct Material {
    float glow = 0;
    Colour glowColour;
    float shadow = 0; // the downward offset of the drop shadow
    Colour shadowColour;
    float outline = 0;
    Colour outlineColour;
    Gradient gradient; // from the top of the capitals to the base line, in place of the text's colour

    bool HasBacking() const { return glow > 0 || shadow != 0 || outline > 0; }
};

// The inline sprites of rich texts. Our own texts name them, and those of the servers give the index.
struct SpriteSheet {
    std::vector<std::shared_ptr<render::Sprite>> sprites; // by index; there may be gaps
    std::map<std::string, size_t, std::less<>> names;
};

// The style of a label before any tag is applied. It points into the Style.
struct TextStyle {
    FontPointer font;
    float size = 30;
    float lineHeight = 1.2F; // between base lines, as a fraction of the size
    Colour colour;
    const Material* material = nullptr;
    const SpriteSheet* sheet = nullptr;
};

// The named fonts, colours, materials, sheets and text styles of the game. Names ignore case.
class Style {
public:
    using SpriteFinder = std::function<std::shared_ptr<render::Sprite>(std::string_view name)>;

    Style() = default;
    // Reads the text-related sections of a style file, and throws an Error for a reference to an unknown
    // name. Fonts are looked up in the given folder and among the system's.
    Style(const data::XmlNode& file, const std::filesystem::path& fontFolder, const SpriteFinder& findSprite);
    Style(Style&&) = default; // never copied: text styles point into it

    // These return null for an unknown name.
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
