/*
 * Turns a styled text and a box into positioned letters, sprites, strikes and lines. The
 * constructor lets a LineBreaker measure and break the text, shrinks or cuts the result if the box
 * asks for it, and hands it to Place, which walks the lines downwards with y pointing up. Caret
 * and LetterAt then work only from the lines and caret positions that Place stored.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/Bidi.h"
#include "engine/text/LineBreaker.h"

#include <numeric>

namespace engine::text {

namespace {

// Returns the start of an item of this `length`, aligned in the space that starts at `begin`.
float Align(float begin, float room, float length, int alignment)
{
    // The alignment is 0, 1 or 2. With a room of 100 and a length of 40 the item starts at 0, 30
    // or 60. A length of 140 gives 0, -20 or -40, so it sticks out.
    return begin + (room - length) * float(alignment) / 2;
}

Rect StrikeFrom(Vector2 pen, float fontSize)
{
    constexpr float height = 0.31F; // above the base line, in parts of the font size
    constexpr float thickness = 0.08F;
    return {pen.x, pen.y + height * fontSize, 0, thickness * fontSize};
}

}

TextLayout::TextLayout(const StyledText& original, const TextBox& box)
{
    StyledText joined;
    const bool joinsLetters = HasLeftwardLetters(original.letters);
    if (joinsLetters) {
        joined = original;
        // The spans keep their end indexes, so this must not change the number of letters.
        JoinLetters(joined.letters);
    }
    const StyledText& text = joinsLetters ? joined : original;
    LineBreaker breaker(text);
    const Vector2 size = box.rect.Size();
    const bool wrap = box.wrap && size.x > 0;
    // The first call has no width limit and gives the preferred width. Both preferred sizes are
    // taken before Shrink or Cut runs, so they describe the whole text at full size.
    breaker.Break();
    m_preferredWidth = breaker.Width();
    if (wrap && m_preferredWidth > size.x)
        breaker.Break(size.x);
    m_preferredHeight = text.letters.empty() ? 0 : breaker.Height();

    float scale = 1;
    if (box.overflow == Overflow::Shrink)
        scale = breaker.Shrink(size, wrap);
    else if (box.overflow == Overflow::Cut)
        breaker.Cut(size);
    Place(text.letters, breaker, box, scale);
}

void TextLayout::Place(std::u32string letters, const LineBreaker& breaker, const TextBox& box, float scale)
{
    // Players' names and messages can hold letters that run to the left in any label.
    std::optional<Bidi> bidi;
    if (box.rightToLeft || HasLeftwardLetters(letters))
        bidi.emplace(letters, box.rightToLeft);
    m_letters.reserve(letters.size());
    m_carets.resize(letters.size() + 1);

    const float height = breaker.Height() * scale;
    // Top is 0 in the enum but the far end in y, hence the flip. In a box from 0 to 100, a text 40
    // high gets its upper edge at 100 for Top and at 40 for Bottom.
    float top = Align(box.rect.y, box.rect.height, height, 2 - int(box.vertical)) + height;
    std::vector<size_t> order; // from left to right
    for (const LineBreaker::Line& line : breaker.Lines()) {
        m_isCut = m_isCut || line.isCut;
        const float width = line.width * scale;
        float x = Align(box.rect.x, box.rect.width, width, int(box.horizontal));
        if (!m_lines.empty())
            top -= line.gap * scale;
        const float baseLine = top - line.ascent * scale;
        top -= line.Height() * scale;
        m_lines.push_back({line.begin, line.end, {x, top, width, line.Height() * scale}});

        const auto place = [&](char32_t letter, const Span& span, const Font& font) {
            m_letters.push_back(
                {letter, &font, span.material, span.colour, span.size * scale, {x, baseLine}});
        };
        const auto placeEllipsis = [&] {
            // Takes the style of the last letter kept, so a cut line must hold at least one
            // letter.
            const LineBreaker::Letter& last = breaker.Letters()[line.end - 1];
            place(ellipsis, *last.span, last.span->font->For(ellipsis));
            x += LineBreaker::EllipsisWidth(last) * scale;
        };

        if (bidi) {
            order = bidi->Order(line.begin, line.end);
        } else {
            order.resize(line.end - line.begin);
            std::iota(order.begin(), order.end(), line.begin);
        }
        if (box.rightToLeft) {
            // Trailing spaces hang over the line's left edge.
            for (size_t i = line.end; i > line.begin && LineBreaker::IsBlank(letters[i - 1]); --i)
                x -= breaker.Letters()[i - 1].width * scale;
            // Such a line ends at its left side, so the ellipsis goes first and moves the letters
            // to the right.
            if (line.isCut)
                placeEllipsis();
        }
        // The caret position after the line's last letter in text order, which need not be the
        // rightmost one.
        float behind = x;
        const Span* struck = nullptr;
        for (const size_t i : order) {
            const auto& [span, font, letterWidth] = breaker.Letters()[i];
            const float next = x + letterWidth * scale;
            const bool runsLeft = bidi && bidi->RunsLeft(i);
            // The caret stands where reading enters the letter: for one that spans 10 to 18, at
            // 10, or at 18 if it runs to the left.
            m_carets[i] = runsLeft ? next : x;
            if (i + 1 == line.end)
                behind = runsLeft ? x : next;
            if (span->sprite) {
                const Vector2 area = LineBreaker::SpriteSize(*span) * scale;
                // Half-way between ascent and descent: 0.9 and 0.3 at size 20 give 6 above the
                // base line.
                const float middle = baseLine + (font->Ascent() - font->Descent()) / 2 * span->size * scale;
                m_sprites.push_back(
                    {span->sprite, {(x + next - area.x) / 2, middle - area.y / 2, area.x, area.y}});
            } else if (!LineBreaker::IsBlank(letters[i]) && span->size > 0) {
                place(letters[i], *span, *font);
            }
            if (span->isStruck && !LineBreaker::IsBlank(letters[i])) {
                // A change of span starts a new strike, and later letters of the span widen it. A
                // blank adds nothing itself but is covered once a letter follows it.
                if (std::exchange(struck, span) != span)
                    m_strikes.push_back({StrikeFrom({x, baseLine}, span->size * scale),
                                         span->strikeColour ? span->strikeColour : span->colour});
                m_strikes.back().rect.width = next - m_strikes.back().rect.x;
            }
            x = next;
        }
        if (line.isCut && !box.rightToLeft)
            placeEllipsis();
        // Gives this position to every later index too. The next lines overwrite their own, so it
        // remains for letters that were cut off and for the end of the text.
        std::fill(m_carets.begin() + ptrdiff_t(line.end), m_carets.end(), behind);
    }
}

Rect TextLayout::Caret(size_t index) const
{
    if (m_lines.empty())
        return {};
    index = std::min(index, m_carets.size() - 1);
    // Searching from the second line keeps std::prev valid. An index where one line ends and the
    // next begins belongs to the next.
    const auto next = std::find_if(m_lines.begin() + 1, m_lines.end(),
                                   [=](const TextLine& line) { return line.begin > index; });
    const Rect& line = std::prev(next)->rect;
    return {m_carets[index], line.y, 0, line.height};
}

size_t TextLayout::LetterAt(Vector2 point) const
{
    if (m_lines.empty())
        return 0;
    auto line = m_lines.begin();
    while (line + 1 != m_lines.end() && point.y < line->rect.y)
        ++line;
    // The position after a line's last letter belongs to the next line.
    const size_t end = line + 1 == m_lines.end() ? m_carets.size() : line->end;
    size_t best = line->begin;
    // On a tie the lowest index wins, so a click beyond a cut text does not land among its hidden
    // letters.
    for (size_t i = line->begin; i < end; ++i)
        if (std::abs(m_carets[i] - point.x) < std::abs(m_carets[best] - point.x))
            best = i;
    return best;
}

}
