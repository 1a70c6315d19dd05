/*
 * Holds the text and style settings that labels share and turns them into a layout on demand.
 * Setters go through Changed, which only marks the layout as outdated; the next call that measures
 * or draws rebuilds it in TextLayout. There the virtual Read turns the string into styled text,
 * using the style that Style() puts together.
 */
#include "engine/ui/LabelBase.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sketch.h"

namespace engine::ui {

REGISTER_COMPONENT(LabelBase, m_text, m_pattern, m_style, m_fontSize, m_font, m_material, m_sheet, m_align,
                   m_valign, m_overflow, m_wrap, m_rightToLeft)

void LabelBase::OnFieldsSet()
{
    // Keeps the text the label began with; SetText does not touch it.
    if (!m_pattern)
        m_pattern = m_text;
    if (!m_style)
        m_style = Theme::Texts().FindText("body");
}

void LabelBase::SetText(std::string text)
{
    // Saves a new layout where a caller sets the same text repeatedly, as an input field does
    // whenever its caret moves.
    if (m_text == text)
        return;
    m_text = std::move(text);
    Changed();
}

void LabelBase::SetStyle(const text::TextStyle* style)
{
    if (m_style == style)
        return;
    m_style = style;
    Changed();
}

float LabelBase::FontSize() const
{
    return Style().size;
}

void LabelBase::SetFontSize(float size)
{
    if (m_fontSize == size)
        return;
    m_fontSize = size;
    Changed();
}

void LabelBase::SetMaterial(std::string_view name)
{
    m_material = name;
    Changed();
}

void LabelBase::SetAlignment(text::Horizontal horizontal, text::Vertical vertical)
{
    m_align = horizontal;
    m_valign = vertical;
    Changed();
}

void LabelBase::SetRightToLeft(bool rightToLeft)
{
    m_rightToLeft = rightToLeft;
    Changed();
}

void LabelBase::Changed()
{
    // Cleared before the others are told, so that a size they ask for is already that of the new
    // state.
    m_layoutKnown = false;
    Redraw();
    Layout::PreferredSizeChanged(*Object());
}

text::TextStyle LabelBase::Style() const
{
    if (!m_style)
        throw Error("there is no text style \"body\"");
    const text::Style& names = Theme::Texts();
    // A copy, because the named style is shared and the overrides belong to this label alone.
    text::TextStyle result = *m_style;
    if (m_fontSize)
        result.size = *m_fontSize;
    // An unknown font name leaves the style's own font in place.
    if (m_font)
        if (auto font = names.FindFont(*m_font))
            result.font = std::move(font);
    if (m_material)
        result.material = names.FindMaterial(*m_material);
    if (m_sheet)
        result.sheet = names.FindSheet(*m_sheet);
    return result;
}

Colour LabelBase::DefaultColour() const
{
    return m_style ? m_style->colour : Colour();
}

const text::TextLayout& LabelBase::TextLayout() const
{
    const Rect area = Object()->Rectangle();
    // The area is compared too, since the object can be resized without a call to Changed.
    if (!m_layoutKnown || m_layoutArea != area) {
        text::TextBox box;
        box.rect = area;
        box.horizontal = m_align;
        box.vertical = m_valign;
        box.overflow = m_overflow;
        box.wrap = m_wrap;
        box.rightToLeft = m_rightToLeft;
        m_layout = text::TextLayout(Read(m_text, Style()), box);
        m_layoutArea = area;
        m_layoutKnown = true;
    }
    return m_layout;
}

float LabelBase::PreferredWidth() const
{
    return TextLayout().PreferredWidth();
}

float LabelBase::PreferredHeight() const
{
    return TextLayout().PreferredHeight();
}

Rect LabelBase::Extent() const
{
    // Glyphs, outlines and glows extend beyond their lines, by less than the font size.
    Rect extent = Object()->Rectangle();
    for (const text::TextLine& line : TextLayout().Lines()) {
        // The line's height serves as the margin. A line from x 10 to 110 that is 20 high reaches
        // from -10 to 130; in an area from 0 to 100 the extent becomes 140 wide.
        const float slack = line.rect.height;
        const float left = std::min(extent.x, line.rect.x - slack);
        const float bottom = std::min(extent.y, line.rect.y - slack);
        extent = {left, bottom, std::max(extent.Right(), line.rect.Right() + slack) - left,
                  std::max(extent.Top(), line.rect.Top() + slack) - bottom};
    }
    return extent;
}

void LabelBase::Draw(Sketch& sketch) const
{
    sketch.AddText(TextLayout(), GetColour());
}

}
