/*
 * Loads the shipped sprites and the styles once, on the first request, and looks them up by name
 * for code and for template fields. All access goes through Get, except that ReleaseUnused leaves
 * an unloaded theme alone. Lengths and colours are also offered to the engine's own parsers
 * through lookups that are installed at start-up.
 */
#include "engine/ui/Theme.h"

#include "engine/content/Assets.h"
#include "engine/content/OpenBundle.h"
#include "engine/core/Error.h"
#include "engine/data/Xml.h"

namespace engine {

namespace ui {

namespace {

struct Loaded {
    // The style's sprite lookup captures this object, so it has to stay at one address; the
    // unique_ptr below sees to that.
    explicit Loaded(const std::filesystem::path& assets)
        : sprites(assets),
          texts(data::ParseXml(content::ReadAsset("style.xml").value_or(""), "style.xml"), assets / "fonts",
                [this](std::string_view name) { return sprites.Find(name); })
    {
    }

    // Must be declared before texts, whose constructor receives a lookup into it.
    render::SpriteStore sprites;
    text::Style texts;
};

std::unique_ptr<Loaded> loaded;

Loaded& Get()
{
    if (!loaded)
        loaded = std::make_unique<Loaded>(content::AssetsFolder());
    return *loaded;
}

std::optional<float> FindLength(std::string_view name)
{
    const auto& lengths = Theme::Texts().lengths;
    const auto found = lengths.find(name);
    return found == lengths.end() ? std::nullopt : std::optional(found->second);
}

// These initialisers run before main and only hand over the functions. The assets are not loaded
// until a name is looked up.
[[maybe_unused]] const bool lengthsHaveNames = (SetLengthNames(FindLength), true);
[[maybe_unused]] const bool coloursHaveNames =
    (SetColourNames([](std::string_view name) { return Theme::Texts().FindColour(name); }), true);

}

render::SpriteStore& Theme::Sprites()
{
    return Get().sprites;
}

void Theme::ReleaseUnused()
{
    if (loaded)
        loaded->sprites.ReleaseUnused();
}

const text::Style& Theme::Texts()
{
    return Get().texts;
}

render::SpritePointer Theme::GetSprite(std::string_view name)
{
    if (auto sprite = Sprites().Find(name))
        return sprite;
    throw Error("no sprite \"" + std::string(name) + "\"");
}

const text::TextStyle* Theme::GetTextStyle(std::string_view name)
{
    if (auto* style = Texts().FindText(name))
        return style;
    throw Error("no text style \"" + std::string(name) + "\"");
}

Colour Theme::GetColour(std::string_view name)
{
    // Goes through the field reader, so code can pass whatever a template may write for a colour.
    return FieldKind<Colour>::Read({std::string(name)});
}

float Theme::GetLength(std::string_view name)
{
    if (const auto length = FindLength(name))
        return *length;
    throw Error("no length \"" + std::string(name) + "\"");
}

}

render::SpritePointer FieldKind<render::SpritePointer>::Read(const FieldSource& source)
{
    // An empty field means no sprite and is no error, unlike an unknown name.
    if (source.text.empty())
        return nullptr;
    // A sprite of the bundle that is being read takes precedence over a shipped one with the same
    // name.
    if (const auto* bundle = content::OpenBundle::Current())
        if (auto own = bundle->Sprite(source.text))
            return own;
    return ui::Theme::GetSprite(source.text);
}

const text::TextStyle* FieldKind<const text::TextStyle*>::Read(const FieldSource& source)
{
    return ui::Theme::GetTextStyle(source.text);
}

}
