#include "engine/ui/Theme.h"

#include "engine/core/Error.h"

namespace engine {

namespace ui {

namespace {

struct Loaded {
    explicit Loaded(const std::filesystem::path& assets)
        : sprites(assets),
          texts(assets / "style.xml", [this](std::string_view name) { return sprites.Find(name); })
    {
    }

    render::SpriteStore sprites;
    text::Style texts;
};

std::unique_ptr<Loaded> loaded;

Loaded& Get()
{
    if (!loaded)
        throw Error("the theme has not been loaded");
    return *loaded;
}

}

void Theme::Load(const std::filesystem::path& assets)
{
    loaded = std::make_unique<Loaded>(assets);
    SetColourNames([](std::string_view name) { return Texts().FindColour(name); });
}

render::SpriteStore& Theme::Sprites()
{
    return Get().sprites;
}

const text::Style& Theme::Texts()
{
    return Get().texts;
}

}

render::SpritePointer FieldKind<render::SpritePointer>::Read(const FieldSource& source)
{
    if (source.text.empty())
        return nullptr;
    if (auto sprite = ui::Theme::Sprites().Find(source.text))
        return sprite;
    throw Error("no sprite \"" + source.text + "\"");
}

const text::TextStyle* FieldKind<const text::TextStyle*>::Read(const FieldSource& source)
{
    if (auto* style = ui::Theme::Texts().FindText(source.text))
        return style;
    throw Error("no text style \"" + source.text + "\"");
}

}
