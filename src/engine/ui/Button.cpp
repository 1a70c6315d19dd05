#include "engine/ui/Button.h"

#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Image.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

REGISTER_COMPONENT(Button, OnClick, Click)

namespace {

constexpr Vector2 usualSize{240, 76};
constexpr Vector2 touch{72, 72};

const std::string& Given(const data::XmlNode& kind, std::string_view attribute)
{
    if (const std::string* value = kind.Find(attribute))
        return *value;
    const std::string* name = kind.Find("name");
    throw Error("style.xml: the button style \"" + (name ? *name : "") + "\" has no \"" +
                std::string(attribute) + "\"");
}

// Returns the element of style.xml that describes a button style.
const data::XmlNode& FindKind(std::string_view name)
{
    static const data::XmlNode style =
        data::ParseXml(content::ReadAsset("style.xml").value_or(""), "style.xml");
    for (const auto& section : style.children)
        if (section.name == "buttons")
            for (const auto& kind : section.children)
                if (Given(kind, "name") == name)
                    return kind;
    throw Error("no button style \"" + std::string(name) + "\"");
}

Vector2 SizeOf(const std::string& sprite)
{
    return FieldKind<render::SpritePointer>::Read({sprite})->Size();
}

std::string ToText(Vector2 size)
{
    return std::to_string(size.x) + ' ' + std::to_string(size.y);
}

// Applies the node's button style from style.xml, and returns the name of its text style.
std::string TakeStyle(NodeDraft& node)
{
    const std::string name = node.Take("style");
    const data::XmlNode& kind = FindKind(name.empty() ? "secondary" : name);
    const auto given = [&](std::string_view attribute) { return Given(kind, attribute); };
    AddComponent(node, "Image", {{"sprite", given("normal")}});
    SetDefault(node, "look", "Sprites");
    for (const auto* state : {"highlighted", "pressed", "disabled", "drop"})
        SetDefault(node, state, given(state));
    SetDefault(node, "textStyle", given("text"));
    SetDefault(node, "disabledTextStyle", given("disabledText"));

    // Nine-slice buttons stretch. Round ones have their sprite's size, and small ones need a larger touch
    // area.
    if (FieldKind<render::SpritePointer>::Read({given("normal")})->HasBorder()) {
        SetDefaultSize(node, usualSize);
    } else {
        const Vector2 size = SizeOf(given("normal"));
        SetDefaultSize(node, size);
        if (size.x < touch.x)
            AddChild(node, "image", {{"name", "Touch"}, {"colour", "#00000000"}, {"size", ToText(touch)}});
    }
    return given("text");
}

// The icons in sign/ are cream, so they are tinted with ink on a light button.
const char* IconColour(std::string_view icon, std::string_view textStyle)
{
    return textStyle.ends_with("-paper") && icon.starts_with("sign/") ? "ink" : "#FFFFFF";
}

// <button style="primary" text="Play" icon="sign/gift" click="..."/> has a caption, an icon, or both. With a
// sprite instead of a style, the button is that image, tinted while it is pressed.
void ExpandButton(NodeDraft& node)
{
    const std::string text = node.Take("text");
    const std::string icon = node.Take("icon");
    const std::string sprite = node.Take("sprite");
    std::string textStyle = "button";
    if (sprite.empty()) {
        textStyle = TakeStyle(node);
    } else {
        AddComponent(node, "Image", {{"sprite", sprite}});
        SetDefaultSize(node, SizeOf(sprite));
    }
    if (!icon.empty()) {
        // The icon scales with the button. It is centred, or left of the caption if there is one.
        AddChild(node, "image",
                 {{"name", "Icon"},
                  {"sprite", icon},
                  {"colour", IconColour(icon, textStyle)},
                  {"keepAspect", "true"},
                  {"anchor", text.empty() ? "0.21 0.21 0.79 0.79" : "0 0.18 0 0.82"},
                  {"size", text.empty() ? "0 0" : "48 0"},
                  {"at", text.empty() ? "0 0" : "20 0"}});
    }
    if (!text.empty()) {
        // The margins grow with the button, so that a long caption shrinks before it reaches the rim.
        // It stays on one line, because two would fill the height.
        SetDefault(node, "caption", "Caption");
        AddChild(node, "label",
                 {{"name", "Caption"},
                  {"text", text},
                  {"style", textStyle},
                  {"wrap", "false"},
                  {"anchor", icon.empty() ? "0.08 0 0.92 1" : "fill"},
                  {"inset", icon.empty() ? "0 4 0 4" : "72 4 20 4"}});
    }
}

const NodeKind button("button", "Button", ExpandButton);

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

void Button::SetStyle(std::string_view name)
{
    const data::XmlNode& kind = FindKind(name);
    const auto given = [&](std::string_view attribute) { return Given(kind, attribute); };
    const auto sprite = [&](std::string_view state) { return Theme::GetSprite(given(state)); };
    TargetImage()->SetSprite(sprite("normal"));
    SetLook(StateLook::Sprites);
    SetDrop(FieldKind<float>::Read({given("drop")}));
    SetTextStyles(Theme::GetTextStyle(given("text")), Theme::GetTextStyle(given("disabledText")));
    SetSprites({sprite("highlighted"), sprite("pressed"), nullptr, sprite("disabled")});
    if (const auto icon = Object()->Find<Image>("Icon"); icon && icon->Sprite())
        icon->SetColour(Theme::GetColour(IconColour(icon->Sprite()->Name(), given("text"))));
}

void Button::OnPointerClick(const PointerEventPointer&)
{
    Click();
}

}
