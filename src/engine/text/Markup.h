#pragma once

#include "engine/text/Style.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::text {

// The placeholder character of an inline sprite.
constexpr char32_t spriteLetter = 0xFFFC;

// A run of letters in one style, or a single sprite.
struct Span {
    size_t end = 0; // one past its last letter
    const Font* font = nullptr;
    const Material* material = nullptr;
    float size = 0;
    float lineHeight = 0; // in units, like the letter spacing
    float spacing = 0;
    std::optional<Colour> colour; // nullopt: the label's colour
    bool isStruck = false;        // a line runs through its letters
    std::optional<Colour> strikeColour;
    std::shared_ptr<render::Sprite> sprite;
};

// A parsed text: the visible letters and their styles. It points into the Style.
struct StyledText {
    std::u32string letters;
    std::vector<Span> spans;
};

// Escapes a text so that no tag in it is obeyed, for joining with markup: "<b>" + Literal(name) +
// "</b> wins". Pass everything that players typed (names, chat) through this.
std::string Literal(std::string_view text);

// Tags: <b>, <size=N>, <size=N%>, <color=name or #hex>, <font="F" material="M">, <material=M>, <cspace=Nem>,
// <s>, <s color=name or #hex>, <sprite=NAME>, <sprite=N>, <sprite index=N>. "</x>" closes the last "<x>", and
// an unclosed tag applies to the rest of the text. Anything else is drawn as written.
StyledText ReadMarkup(std::string_view text, const TextStyle& base, const Style& style);

// The same for plain labels, which treat tags as text.
StyledText ReadPlain(std::string_view text, const TextStyle& base);

}
