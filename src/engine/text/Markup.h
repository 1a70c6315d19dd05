#pragma once

#include "engine/text/Style.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::text {

// Stands in the letters for a sprite.
constexpr char32_t SpriteLetter = 0xFFFC;

// A stretch of letters of one look, or a single sprite.
struct Span {
    size_t end = 0; // the first letter behind it
    const Font* font = nullptr;
    const Material* material = nullptr;
    float size = 0;
    float lineHeight = 0; // in units, as the spacing between letters
    float spacing = 0;
    std::optional<Colour> colour; // none: that of the label
    std::shared_ptr<render::Sprite> sprite;
};

// A text whose tags were read: the letters that are shown, and how. Points into the style.
struct StyledText {
    std::u32string letters;
    std::vector<Span> spans;
};

// A text of which no tag is obeyed, to be joined with others: "<b>" + Literal(name) + "</b> wins".
// All that players wrote (names, chat) is shown through this.
std::string Literal(std::string_view text);

// Tags: <b>, <size=N>, <size=N%>, <color=name or #hex>, <font="F" material="M">, <material=M>,
// <cspace=Nem>, <sprite=N>, <sprite index=N>. "</x>" ends the last "<x>"; a tag that is not ended
// holds to the end; anything else is drawn as written.
StyledText ReadMarkup(std::string_view text, const TextStyle& base, const Style& style);

// The same without tags: for labels that are told to obey none.
StyledText ReadPlain(std::string_view text, const TextStyle& base);

}
