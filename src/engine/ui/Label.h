#pragma once

#include "engine/ui/LabelBase.h"

namespace engine::ui {

// Shows a text as it is: no tag is obeyed.
class Label final : public LabelBase {
    COMPONENT(Label)

private:
    text::StyledText Read(const std::string& text, const text::TextStyle& style) const override;
};

// Shows a text with tags for size, colour, font and sprites.
class RichLabel final : public LabelBase {
    COMPONENT(RichLabel)

private:
    text::StyledText Read(const std::string& text, const text::TextStyle& style) const override;
};

}
