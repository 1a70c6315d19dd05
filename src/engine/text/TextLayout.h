#pragma once

#include "engine/text/Markup.h"

#include <vector>

namespace engine::text {

class LineBreaker;

enum class Horizontal { Left, Centre, Right };
enum class Vertical { Top, Middle, Bottom };
// What happens to a text that is larger than its box. A cut one ends in "…". One that shrinks is cut where it
// does not even fit at the smallest font size.
enum class Overflow { Show, Shrink, Cut };

// Smaller letters cannot be read on a small screen.
constexpr float smallestFontSize = 18;

struct TextBox {
    Rect rect; // in the label's own units, y up; without a width nothing wraps
    Horizontal horizontal = Horizontal::Left;
    Vertical vertical = Vertical::Top;
    Overflow overflow = Overflow::Show;
    bool wrap = true;
    bool rightToLeft = false; // lines start at the right, and each run is drawn in its own direction
};

struct PlacedLetter {
    char32_t letter = 0;
    const Font* font = nullptr; // the font that has the letter
    const Material* material = nullptr;
    std::optional<Colour> colour; // nullopt: the label's colour
    float size = 0;
    Vector2 pen; // where the letter begins, on the base line
};

struct PlacedSprite {
    std::shared_ptr<render::Sprite> sprite;
    Rect rect;
};

// The line through struck letters.
struct PlacedStrike {
    Rect rect;
    std::optional<Colour> colour; // nullopt: the label's colour
};

struct TextLine {
    size_t begin = 0; // letters, in the order of the text
    size_t end = 0;
    Rect rect;
};

// Breaks a text into lines and positions every letter. The constructor does all the work, so the sizes are
// valid at once.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(const StyledText& text, const TextBox& box);

    // The preferred size at the full font size: the width without wrapping, and the height when wrapped to
    // the box.
    float PreferredWidth() const { return m_preferredWidth; }
    float PreferredHeight() const { return m_preferredHeight; }

    const std::vector<PlacedLetter>& Letters() const { return m_letters; } // without spaces
    const std::vector<PlacedSprite>& Sprites() const { return m_sprites; }
    const std::vector<PlacedStrike>& Strikes() const { return m_strikes; }
    const std::vector<TextLine>& Lines() const { return m_lines; }
    bool IsCut() const { return m_isCut; }

    // For input fields. Caret returns the zero-width box in front of a letter, and LetterAt returns the
    // index at which a click puts the caret.
    Rect Caret(size_t index) const;
    size_t LetterAt(Vector2 point) const;

private:
    void Place(std::u32string letters, const LineBreaker& breaker, const TextBox& box, float scale);

    std::vector<PlacedLetter> m_letters;
    std::vector<PlacedSprite> m_sprites;
    std::vector<PlacedStrike> m_strikes;
    std::vector<TextLine> m_lines;
    std::vector<float> m_carets; // one per letter, and one after the last
    float m_preferredWidth = 0;
    float m_preferredHeight = 0;
    bool m_isCut = false;
};

}
