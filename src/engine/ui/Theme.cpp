#include "engine/ui/Theme.h"

#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/core/Error.h"
#include "engine/data/Xml.h"

namespace engine {

namespace ui {

namespace {

struct Loaded {
    explicit Loaded(const std::filesystem::path& assets)
        : sprites(assets),
          texts(data::ParseXml(content::ReadAsset("style.xml").value_or(""), "style.xml"), assets / "fonts",
                [this](std::string_view name) { return sprites.Find(name); })
    {
    }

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

}

render::SpritePointer FieldKind<render::SpritePointer>::Read(const FieldSource& source)
{
    if (source.text.empty())
        return nullptr;
    if (const auto* bundle = content::Bundle::Reading())
        if (auto own = bundle->Picture(source.text))
            return own;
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
