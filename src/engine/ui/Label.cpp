/*
 * Supplies the one step in which the two kinds of label differ: how LabelBase's raw string becomes
 * styled text, either literally or with its tags read against the theme's text styles.
 */
#include "engine/ui/Label.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"

namespace engine::ui {

REGISTER_COMPONENT(Label)
REGISTER_COMPONENT(RichLabel)

static const NodeKind label("label", "Label");
static const NodeKind richLabel("rich-label", "RichLabel");

text::StyledText Label::Read(const std::string& text, const text::TextStyle& style) const
{
    return text::ReadPlain(text, style);
}

text::StyledText RichLabel::Read(const std::string& text, const text::TextStyle& style) const
{
    return text::ReadMarkup(text, style, Theme::Texts());
}

}
