#include "engine/text/TextLayout.h"

#include "engine/render/Sprite.h"
#include "engine/text/Bidi.h"

#include <numeric>

namespace engine::text {

namespace {

constexpr float rounding = 0.05F;
// A text that shrinks does so in steps, so that a running number keeps its letters' pictures.
constexpr int shrinkSteps = 32;
constexpr char32_t ellipsis = U'…';

// A letter at full size.
struct Cell {
    const Span* span;
    const Font* font;
    float width; // up to the next letter
};

struct Row {
    size_t begin = 0;
    size_t end = 0;
    float width = 0; // without the blanks at its end
    float ascent = 0;
    float descent = 0;
    float gap = 0; // to the row above
    bool isCut = false;

    float Height() const { return ascent + descent; }
};

bool IsBlank(char32_t letter)
{
    return letter == U' ' || letter == U'\n';
}

float SpriteWidth(const Span& span)
{
    const Vector2 size = span.sprite->Size();
    return size.y > 0 ? span.size * size.x / size.y : 0;
}

float EllipsisWidth(const Cell& after)
{
    return after.span->font->For(ellipsis).Advance(ellipsis) * after.span->size;
}

std::vector<Cell> Measure(const StyledText& text)
{
    std::vector<Cell> cells;
    cells.reserve(text.letters.size());
    for (const Span& span : text.spans) {
        while (cells.size() < span.end) {
            const size_t i = cells.size();
            const char32_t letter = text.letters[i];
            if (span.sprite) {
                cells.push_back({&span, span.font, SpriteWidth(span)});
            } else if (letter == U'\n') {
                cells.push_back({&span, span.font, 0});
            } else {
                const Font& font = span.font->For(letter);
                float width = font.Advance(letter);
                if (i + 1 < span.end)
                    width += font.Kerning(letter, text.letters[i + 1]);
                cells.push_back({&span, &font, width * span.size + span.spacing});
            }
        }
    }
    return cells;
}

class Breaker {
public:
    Breaker(const StyledText& text, const std::vector<Cell>& cells) : m_text(text), m_cells(cells) {}

    // Without a limit only the text's own line ends count. False if a word had to be split.
    bool Break(float limit)
    {
        m_rows.clear();
        bool isWhole = true;
        Row row;
        float blanks = 0;
        size_t word = 0; // where the present one begins
        float widthBefore = 0;
        for (size_t i = 0; i < m_cells.size(); ++i) {
            const float width = m_cells[i].width;
            if (m_text.letters[i] == U'\n') {
                Close(row, i + 1);
                word = i + 1;
                blanks = 0;
            } else if (m_text.letters[i] == U' ') {
                blanks += width;
                word = i + 1;
                widthBefore = row.width;
            } else if (limit > 0 && i > row.begin && row.width + blanks + width > limit + rounding) {
                if (word > row.begin) {
                    row.width = widthBefore;
                    i = word;
                } else {
                    isWhole = false;
                    word = i;
                }
                Close(row, i--);
                blanks = 0;
            } else {
                row.width += blanks + width;
                blanks = 0;
            }
        }
        Close(row, m_cells.size());
        return isWhole;
    }

    float Width() const
    {
        float width = 0;
        for (const Row& row : m_rows)
            width = std::max(width, row.width);
        return width;
    }

    float Height() const
    {
        float height = -m_rows.front().gap;
        for (const Row& row : m_rows)
            height += row.gap + row.Height();
        return height;
    }

    // The largest part of the full size at which everything fits.
    float Shrink(Vector2 size, bool wrap, float smallest)
    {
        const auto fits = [&](int step) {
            const float scale = float(step) / shrinkSteps;
            const bool isWhole = Break(wrap ? size.x / scale : 0);
            // A single row may reach over the edges of its box: only its blank parts do.
            return isWhole && (size.x <= 0 || Width() * scale <= size.x + rounding) &&
                   (size.y <= 0 || m_rows.size() == 1 || Height() * scale <= size.y + rounding);
        };
        int low = std::clamp(int(std::ceil(smallest * shrinkSteps)), 1, shrinkSteps);
        int high = shrinkSteps;
        while (low < high) {
            const int middle = (low + high + 1) / 2;
            if (fits(middle))
                low = middle;
            else
                high = middle - 1;
        }
        fits(low);
        return float(low) / shrinkSteps;
    }

    void Cut(Vector2 size)
    {
        size_t count = m_rows.size();
        while (count > 1 && size.y > 0 && Height() > size.y + rounding) {
            m_rows.pop_back();
            --count;
        }
        const bool isShort = m_rows.back().end < m_cells.size();
        for (Row& row : m_rows)
            if ((size.x > 0 && row.width > size.x + rounding) || (isShort && &row == &m_rows.back()))
                Cut(row, size.x);
    }

    const std::vector<Row>& Rows() const { return m_rows; }

private:
    void Close(Row& row, size_t end)
    {
        row.end = end;
        const Span* last = nullptr;
        const auto measure = [&](const Span& span) {
            if (&span == last)
                return;
            last = &span;
            const float ascent = span.font->Ascent() * span.size;
            const float descent = span.font->Descent() * span.size;
            row.ascent = std::max(row.ascent, ascent);
            row.descent = std::max(row.descent, descent);
            row.gap = std::max(row.gap, span.lineHeight - ascent - descent);
        };
        for (size_t i = row.begin; i < end; ++i)
            measure(*m_cells[i].span);
        if (row.begin == end)
            measure(m_text.spans.back());
        m_rows.push_back(row);
        row = {};
        row.begin = end;
    }

    void Cut(Row& row, float limit)
    {
        while (row.end > row.begin && IsBlank(m_text.letters[row.end - 1]))
            --row.end;
        row.isCut = row.end > row.begin;
        if (!row.isCut)
            return;
        row.width += EllipsisWidth(m_cells[row.end - 1]);
        while (row.end > row.begin + 1 &&
               ((limit > 0 && row.width > limit + rounding) || IsBlank(m_text.letters[row.end - 1])))
            row.width -= m_cells[--row.end].width;
    }

    const StyledText& m_text;
    const std::vector<Cell>& m_cells;
    std::vector<Row> m_rows;
};

}

TextLayout::TextLayout(const StyledText& text, const TextBox& box)
{
    const std::vector<Cell> cells = Measure(text);
    const Vector2 size = box.rect.Size();
    const bool wrap = box.wrap && size.x > 0;
    Breaker breaker(text, cells);
    breaker.Break(0);
    m_preferredWidth = breaker.Width();
    if (wrap && m_preferredWidth > size.x)
        breaker.Break(size.x);
    m_preferredHeight = text.letters.empty() ? 0 : breaker.Height();

    float scale = 1;
    if (box.overflow == Overflow::Shrink)
        scale = breaker.Shrink(size, wrap, box.smallest);
    else if (box.overflow == Overflow::Cut)
        breaker.Cut(size);

    std::u32string letters = text.letters;
    std::optional<Bidi> bidi;
    if (box.rightToLeft)
        bidi.emplace(letters);

    const float height = breaker.Height() * scale;
    float top = box.rect.Top();
    if (box.vertical != Vertical::Top)
        top = box.vertical == Vertical::Bottom ? box.rect.y + height : box.rect.Centre().y + height / 2;

    m_letters.reserve(cells.size());
    m_carets.resize(cells.size() + 1);
    std::vector<size_t> order;
    for (const Row& row : breaker.Rows()) {
        const float width = row.width * scale;
        float x = box.rect.x;
        if (box.horizontal != Horizontal::Left)
            x = box.horizontal == Horizontal::Right ? box.rect.Right() - width
                                                    : box.rect.Centre().x - width / 2;
        if (!m_lines.empty())
            top -= row.gap * scale;
        const float baseLine = top - row.ascent * scale;
        top -= row.Height() * scale;
        m_lines.push_back({row.begin, row.end, {x, top, width, row.Height() * scale}});

        const auto place = [&](char32_t letter, const Cell& cell, const Font& font) {
            const Span& span = *cell.span;
            m_letters.push_back(
                {letter, &font, span.material, span.colour, span.size * scale, {x, baseLine}});
        };
        const auto placeEllipsis = [&] {
            const Cell& last = cells[row.end - 1];
            place(ellipsis, last, last.span->font->For(ellipsis));
            x += EllipsisWidth(last) * scale;
        };

        if (bidi) {
            order = bidi->Order(row.begin, row.end);
            // The blanks at the end of the line hang over its left edge.
            for (size_t i = row.end; i > row.begin && IsBlank(letters[i - 1]); --i)
                x -= cells[i - 1].width * scale;
            if (row.isCut)
                placeEllipsis();
        } else {
            order.resize(row.end - row.begin);
            std::iota(order.begin(), order.end(), row.begin);
        }
        float behind = x;
        for (const size_t i : order) {
            const Cell& cell = cells[i];
            const float next = x + cell.width * scale;
            const bool runsLeft = bidi && bidi->RunsLeft(i);
            m_carets[i] = runsLeft ? next : x;
            if (i + 1 == row.end)
                behind = runsLeft ? x : next;
            const float size = cell.span->size * scale;
            if (cell.span->sprite) {
                const float middle = (cell.font->Ascent() - cell.font->Descent()) / 2 * size;
                m_sprites.push_back({cell.span->sprite, {x, baseLine + middle - size / 2, next - x, size}});
            } else if (!IsBlank(letters[i]) && size > 0) {
                place(letters[i], cell, *cell.font);
            }
            x = next;
        }
        if (row.isCut && !bidi)
            placeEllipsis();
        std::fill(m_carets.begin() + ptrdiff_t(row.end), m_carets.end(), behind);
    }
}

Rect TextLayout::Caret(size_t index) const
{
    if (m_lines.empty())
        return {};
    index = std::min(index, m_carets.size() - 1);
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
    // Behind the last letter of a line the caret would stand in the next one.
    const size_t end = line + 1 == m_lines.end() ? m_carets.size() : line->end;
    size_t best = line->begin;
    for (size_t i = line->begin; i < end; ++i)
        if (std::abs(m_carets[i] - point.x) < std::abs(m_carets[best] - point.x))
            best = i;
    return best;
}

}
