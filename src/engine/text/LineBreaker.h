#pragma once

#include "engine/text/Markup.h"

#include <vector>

namespace engine::text {

// Ends a line that was cut.
constexpr char32_t ellipsis = U'…';

// Measures a text at full size and breaks it into lines.
class LineBreaker {
public:
    struct Letter {
        const Span* span = nullptr;
        const Font* font = nullptr; // the one that has it
        float width = 0;            // up to the next letter
    };

    struct Line {
        size_t begin = 0;
        size_t end = 0;
        float width = 0; // without the blanks at its end
        float ascent = 0;
        float descent = 0;
        float gap = 0; // to the line above
        bool isCut = false;

        float Height() const { return ascent + descent; }
    };

    // The text must outlive the breaker.
    explicit LineBreaker(const StyledText& text);

    // Without a limit only the text's own line ends count. False if a word had to be split.
    bool Break(float limit = 0);
    // Breaks for the largest part of the full size at which everything fits, and gives that part.
    float Shrink(Vector2 size, bool wrap, float smallest);
    // Takes off what does not fit.
    void Cut(Vector2 size);

    const std::vector<Letter>& Letters() const { return m_letters; }
    const std::vector<Line>& Lines() const { return m_lines; }
    float Width() const;
    float Height() const;

    static bool IsBlank(char32_t letter) { return letter == U' ' || letter == U'\n'; }
    // The ellipsis looks like the letter before it.
    static float EllipsisWidth(const Letter& before);

private:
    void Close(Line& line, size_t end);
    void Cut(Line& line, float limit);

    const StyledText& m_text;
    std::vector<Letter> m_letters;
    std::vector<Line> m_lines;
};

}
