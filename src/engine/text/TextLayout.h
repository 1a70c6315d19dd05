#pragma once

#include "engine/text/Markup.h"

#include <vector>

namespace engine::text {

enum class Horizontal { Left, Centre, Right };
enum class Vertical { Top, Middle, Bottom };
// What happens to a text that is larger than its box.
enum class Overflow { Show, Shrink, Cut };

// Where a text goes. Without a width there is no wrapping.
struct TextBox {
    Rect rect; // in the label's own units, y up
    Horizontal horizontal = Horizontal::Left;
    Vertical vertical = Vertical::Top;
    Overflow overflow = Overflow::Show;
    bool wrap = true;
    bool rightToLeft = false;
    float smallest = 0.5F; // how far Shrink may go, in parts of the size
};

struct PlacedLetter {
    char32_t letter = 0;
    const Font* font = nullptr; // the one that has the letter
    const Span* span = nullptr;
    float size = 0;
    Vector2 pen; // on the base line, at the left
};

struct PlacedSprite {
    const Span* span = nullptr;
    Rect rect;
};

struct Line {
    size_t begin = 0;
    size_t end = 0; // the first letter of the next line
    Rect rect;
    float baseLine = 0;
};

// Breaks a text into lines and gives every letter its place, all inside the constructor: sizes are
// valid at once, before any frame.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(StyledText text, const TextBox& box);

    // The widest line as the text stands, with no other breaks than its own.
    float PreferredWidth() const { return m_preferred.x; }
    // All lines at the width of the box and full size.
    float PreferredHeight() const { return m_preferred.y; }

    const std::vector<PlacedLetter>& Letters() const { return m_placed; }
    const std::vector<PlacedSprite>& Sprites() const { return m_sprites; }
    const std::vector<Line>& Lines() const { return m_lines; }
    // 1 unless the text had to shrink.
    float Scale() const { return m_scale; }

    // For carets. Letters count in the order of the text; behind the last one stands an empty box.
    Rect LetterBox(size_t index) const;
    // The letter before which a click at this point puts the caret.
    size_t LetterAt(Vector2 point) const;

private:
    std::shared_ptr<const StyledText> m_text; // placed letters point into it
    std::vector<PlacedLetter> m_placed;
    std::vector<PlacedSprite> m_sprites;
    std::vector<Line> m_lines;
    std::vector<Rect> m_boxes;
    Vector2 m_preferred;
    float m_scale = 1;
};

}
