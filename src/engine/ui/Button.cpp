#include "engine/ui/Button.h"

#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

REGISTER_COMPONENT(Button)

namespace {

constexpr Vector2 usualSize{240, 76};
constexpr float smallestTouch = 72;

// The element of style.xml that describes a kind of button.
const data::XmlNode& FindKind(std::string_view name)
{
    static const data::XmlNode style =
        data::ParseXml(content::ReadAsset("style.xml").value_or(""), "style.xml");
    for (const auto& section : style.children)
        if (section.name == "buttons")
            for (const auto& kind : section.children)
                if (*kind.Find("name") == name)
                    return kind;
    throw Error("no button style \"" + std::string(name) + "\"");
}

std::string ToText(Vector2 size)
{
    return std::to_string(size.x) + ' ' + std::to_string(size.y);
}

// <button style="primary" text="Play" icon="sign/gift" click="..."/>: a picture, a caption, or both. With a
// sprite of its own in place of a style it is tinted when it is used.
void Expand(NodeDraft& node)
{
    const std::string text = node.Take("text");
    const std::string icon = node.Take("icon");
    std::string textStyle = "button";
    if (const std::string own = node.Take("sprite"); !own.empty()) {
        AddComponent(node, "Image", {{"sprite", own}});
        SetDefaultSize(node, FieldKind<render::SpritePointer>::Read({own})->Size());
    } else {
        std::string style = node.Take("style");
        const data::XmlNode& kind = FindKind(style.empty() ? "secondary" : style);
        const std::string normal = *kind.Find("normal");
        AddComponent(node, "Image", {{"sprite", normal}});
        SetDefault(node, "look", "Sprites");
        for (const auto* state : {"highlighted", "pressed", "disabled", "drop"})
            SetDefault(node, state, *kind.Find(state));
        textStyle = *kind.Find("text");
        if (!text.empty()) {
            SetDefault(node, "caption", "Caption");
            SetDefault(node, "textStyle", textStyle);
            SetDefault(node, "disabledTextStyle", *kind.Find("disabledText"));
        }
        // Buttons with corners stretch, round ones have a size; fingers need more than the small ones.
        const auto sprite = FieldKind<render::SpritePointer>::Read({normal});
        SetDefaultSize(node, sprite->HasBorder() ? usualSize : sprite->Size());
        if (!sprite->HasBorder() && sprite->Size().x < smallestTouch)
            AddChild(node, "image",
                     {{"name", "Touch"},
                      {"colour", "#00000000"},
                      {"size", ToText({smallestTouch, smallestTouch})}});
    }
    if (!icon.empty()) {
        const Vector2 size = FieldKind<render::SpritePointer>::Read({icon})->Size();
        AddChild(node, "image",
                 {{"name", "Icon"},
                  {"sprite", icon},
                  {"colour", textStyle.ends_with("-paper") && icon.starts_with("sign/") ? "ink" : "#FFFFFF"},
                  {"size", ToText(size)},
                  {"hit", "false"},
                  {"anchor", text.empty() ? "middle" : "left"},
                  {"at", text.empty() ? "0 0" : "20 0"}});
    }
    if (!text.empty())
        AddChild(node, "label",
                 {{"name", "Caption"},
                  {"text", text},
                  {"style", textStyle},
                  {"anchor", "fill"},
                  {"inset", icon.empty() ? "16 4 16 4" : "72 4 20 4"},
                  {"overflow", "shrink"}});
}

const NodeKind button("button", "Button", Expand);

}

void Button::Describe(Members<Button>& members)
{
    members.Event("click", &Button::OnClick).Operation("Click", &Button::Click);
}

void Button::Click()
{
    if (!IsUsable())
        return;
    const Ref<Button> self = this;
    OnClick.Raise();
    if (self)
        OnClicked();
}

void Button::OnPointerClick(const PointerEventPointer& event)
{
    if (event->button == 0)
        Click();
}

}
