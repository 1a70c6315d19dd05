/*
 * Measures each letter of a styled text once, at full size, and then divides the letters into
 * lines as often as needed. Break makes the lines, Close finishes each one with its heights, and
 * Shrink repeats Break with different limits until the text fits its box. Cut drops or shortens
 * lines that still do not fit. The lines are shared state that each Break replaces, so the sizes
 * always describe the latest one, and Break or Shrink must run before Height or Cut.
 */
#include "engine/text/LineBreaker.h"

#include "engine/render/Sprite.h"
#include "engine/text/TextLayout.h"

namespace engine::text {

namespace {

constexpr float rounding = 0.05F;
// A text shrinks in steps, so that a counting number can reuse its glyph images.
constexpr int shrinkSteps = 32;
// The gap between a sprite and its neighbours, as a fraction of the font size.
constexpr float spriteGap = 0.1F;

}

// Makes exactly one entry for each letter of the text, including line breaks and sprites, because
// the other methods use one index for both.
LineBreaker::LineBreaker(const StyledText& text) : m_text(text)
{
    m_letters.reserve(text.letters.size());
    for (const Span& span : text.spans) {
        while (m_letters.size() < span.end) {
            const size_t i = m_letters.size();
            const char32_t letter = text.letters[i];
            if (span.sprite) {
                m_letters.push_back({&span, span.font, SpriteSize(span).x + spriteGap * span.size});
            } else if (letter == U'\n') {
                m_letters.push_back({&span, span.font, 0});
            } else {
                const Font& font = span.font->For(letter);
                float width = font.Advance(letter);
                // Kerning applies only within a span, since the next span may have another font or
                // size.
                if (i + 1 < span.end)
                    width += font.Kerning(letter, text.letters[i + 1]);
                m_letters.push_back({&span, &font, width * span.size + span.spacing});
            }
        }
    }
}

bool LineBreaker::Break(float limit)
{
    m_lines.clear();
    bool isWhole = true;
    Line line;
    float blanks = 0;
    size_t word = 0; // the start of the current word
    float widthBefore = 0;
    for (size_t i = 0; i < m_letters.size(); ++i) {
        const float width = m_letters[i].width;
        if (m_text.letters[i] == U'\n') {
            Close(line, i + 1);
            word = i + 1;
            blanks = 0;
        } else if (m_text.letters[i] == U' ') {
            // Spaces are held back until a letter follows, so trailing ones neither widen a line
            // nor overflow it. The width so far is kept in case the coming word moves to the next
            // line.
            blanks += width;
            word = i + 1;
            widthBefore = line.width;
        } else if (limit > 0 && i > line.begin && line.width + blanks + width > limit + rounding) {
            if (word > line.begin) {
                line.width = widthBefore;
                i = word;
            } else {
                isWhole = false;
                word = i;
            }
            // Stepping back makes the loop's increment return to the letter at which the new line
            // begins.
            Close(line, i--);
            blanks = 0;
        } else {
            line.width += blanks + width;
            blanks = 0;
        }
    }
    // Closes the last line even if it is empty, so there is at least one line, also for an empty
    // text.
    Close(line, m_letters.size());
    return isWhole;
}

void LineBreaker::Close(Line& line, size_t end)
{
    line.end = end;
    const Span* last = nullptr;
    const auto measure = [&](const Span& span) {
        if (&span == last)
            return;
        last = &span;
        const float ascent = span.font->Ascent() * span.size;
        const float descent = span.font->Descent() * span.size;
        line.ascent = std::max(line.ascent, ascent);
        line.descent = std::max(line.descent, descent);
        // With line height 24, ascent 15 and descent 5 the gap is 4. It starts at 0, so it cannot
        // become negative.
        line.gap = std::max(line.gap, span.lineHeight - ascent - descent);
    };
    for (size_t i = line.begin; i < end; ++i)
        measure(*m_letters[i].span);
    // An empty line has no letters to measure and takes its height from the last span, so the text
    // needs at least one span.
    if (line.begin == end)
        measure(m_text.spans.back());
    m_lines.push_back(line);
    line = {};
    line.begin = end;
}

// The smallest span decides, as it reaches the limit first. Text that is already below it is not
// enlarged.
float LineBreaker::SmallestScale() const
{
    float scale = 0;
    for (const Span& span : m_text.spans)
        if (!span.sprite && span.size > 0)
            scale = std::max(scale, smallestFontSize / span.size);
    return std::min(scale, 1.F);
}

float LineBreaker::Shrink(Vector2 size, bool wrap)
{
    const auto fits = [&](int step) {
        const float scale = float(step) / shrinkSteps;
        // Widening the limit has the same effect as shrinking the letters: at scale 0.5, a box of
        // 100 holds 200 units at full size.
        const bool isWhole = Break(wrap ? size.x / scale : 0);
        // A single line may be taller than its box, because the excess is mostly blank.
        return isWhole && (size.x <= 0 || Width() * scale <= size.x + rounding) &&
               (size.y <= 0 || m_lines.size() == 1 || Height() * scale <= size.y + rounding);
    };
    if (fits(shrinkSteps))
        return 1;
    int low = std::clamp(int(std::ceil(SmallestScale() * shrinkSteps)), 1, shrinkSteps);
    int high = std::max(low, shrinkSteps - 1);
    while (low < high) {
        // Rounding up keeps the middle above low, so the range shrinks in both branches. From 16
        // and 31 the first try is 24.
        const int middle = (low + high + 1) / 2;
        if (fits(middle))
            low = middle;
        else
            high = middle - 1;
    }
    const float scale = float(low) / shrinkSteps;
    // The last step tried may have been a different one, so this call also restores the lines for
    // the chosen scale.
    if (!fits(low))
        Cut(size * (1 / scale));
    return scale;
}

void LineBreaker::Cut(Vector2 size)
{
    while (m_lines.size() > 1 && size.y > 0 && Height() > size.y + rounding)
        m_lines.pop_back();
    for (Line& line : m_lines) {
        const bool isLast = &line == &m_lines.back();
        if ((size.x > 0 && line.width > size.x + rounding) || (isLast && line.end < m_letters.size()))
            Cut(line, size.x);
    }
}

void LineBreaker::Cut(Line& line, float limit)
{
    // Blanks at the end were not counted in the width, so it stays the same here.
    while (line.end > line.begin && IsBlank(m_text.letters[line.end - 1]))
        --line.end;
    line.isCut = line.end > line.begin;
    if (!line.isCut)
        return;
    // Room for the ellipsis is reserved first, then letters are removed until the line fits. One
    // letter stays, however narrow the box is.
    line.width += EllipsisWidth(m_letters[line.end - 1]);
    while (line.end > line.begin + 1 &&
           ((limit > 0 && line.width > limit + rounding) || IsBlank(m_text.letters[line.end - 1])))
        line.width -= m_letters[--line.end].width;
}

Vector2 LineBreaker::SpriteSize(const Span& span)
{
    const Vector2 size = span.sprite->Size();
    const float height = span.size * (1 - spriteGap);
    // At size 20, a sprite of 64 x 32 becomes 36 x 18. A sprite without height gets no width,
    // which avoids dividing by zero.
    return {size.y > 0 ? height * size.x / size.y : 0, height};
}

float LineBreaker::EllipsisWidth(const Letter& before)
{
    return before.span->font->For(ellipsis).Advance(ellipsis) * before.span->size;
}

float LineBreaker::Width() const
{
    float width = 0;
    for (const Line& line : m_lines)
        width = std::max(width, line.width);
    return width;
}

float LineBreaker::Height() const
{
    // Cancels the first line's gap, which the loop adds although no line lies above it.
    float height = -m_lines.front().gap;
    for (const Line& line : m_lines)
        height += line.gap + line.Height();
    return height;
}

}
