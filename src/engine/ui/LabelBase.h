#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Preferred.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

// The base of plain and rich labels: a text in the object's rectangle.
class LabelBase : public Graphic, public Preferred {
    COMPONENT(LabelBase)

public:
    const std::string& Text() const { return m_text; }
    void SetText(std::string text);
    // Returns the text from the template, so that a pattern such as "{0} coins" can be filled more than once.
    const std::string& Pattern() const { return m_pattern ? *m_pattern : m_text; }

    void SetStyle(const text::TextStyle* style);
    void SetStyle(std::string_view name) { SetStyle(Theme::GetTextStyle(name)); }
    // These override the style.
    float FontSize() const;
    void SetFontSize(float size);
    void SetMaterial(std::string_view name); // "" removes the style's material

    void SetAlignment(text::Horizontal horizontal, text::Vertical vertical);
    text::Overflow Overflow() const { return m_overflow; }
    bool IsRightToLeft() const { return m_rightToLeft; }
    void SetRightToLeft(bool rightToLeft);

    // The width of the longest line, and the height at the current width. Both are valid right after SetText.
    float PreferredWidth() const;
    float PreferredHeight() const;
    Vector2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }
    const text::TextLayout& TextLayout() const;

protected:
    LabelBase() : Graphic(false) {}

    virtual text::StyledText Read(const std::string& text, const text::TextStyle& style) const = 0;
    void OnFieldsSet() override;

private:
    void Draw(Sketch& sketch) const override;
    Rect Extent() const override;
    Colour DefaultColour() const override;
    text::TextStyle Style() const;
    void Changed();

    std::string m_text;
    std::optional<std::string> m_pattern;
    const text::TextStyle* m_style = nullptr;
    std::optional<float> m_fontSize;
    std::optional<std::string> m_font;
    std::optional<std::string> m_material;
    std::optional<std::string> m_sheet;
    text::Horizontal m_align = text::Horizontal::Centre;
    text::Vertical m_valign = text::Vertical::Middle;
    text::Overflow m_overflow = text::Overflow::Shrink;
    bool m_wrap = true;
    bool m_rightToLeft = false;

    mutable text::TextLayout m_layout;
    mutable Rect m_layoutArea;
    mutable bool m_layoutKnown = false;
};

}
