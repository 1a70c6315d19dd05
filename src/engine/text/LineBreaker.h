#pragma once

#include "engine/text/Markup.h"

#include <vector>

namespace engine::text {

// It is appended to a truncated line.
constexpr char32_t ellipsis = U'…';

// Measures a text at full size and breaks it into lines.
class LineBreaker {
public:
    struct Letter {
        const Span* span = nullptr;
        const Font* font = nullptr; // the font that has the letter
        float width = 0;            // up to the next letter
    };

    struct Line {
        size_t begin = 0;
        size_t end = 0;
        float width = 0; // without trailing spaces
        float ascent = 0;
        float descent = 0;
        float gap = 0; // to the line above
        bool isCut = false;

        float Height() const { return ascent + descent; }
    };

    // The text must outlive the breaker.
    explicit LineBreaker(const StyledText& text);

    // Without a limit, only explicit line breaks count. Returns false if a word had to be split.
    bool Break(float limit = 0);
    // Breaks the text at the largest fraction of its full size at which it fits, and returns that fraction.
    // No letter shrinks below the smallest font size; what does not fit then is cut.
    float Shrink(Vector2 size, bool wrap);
    // Truncates the text to fit.
    void Cut(Vector2 size);

    const std::vector<Letter>& Letters() const { return m_letters; }
    const std::vector<Line>& Lines() const { return m_lines; }
    float Width() const;
    float Height() const;

    static bool IsBlank(char32_t letter) { return letter == U' ' || letter == U'\n'; }
    // An inline sprite is as high as the text.
    static Vector2 SpriteSize(const Span& span);
    // The ellipsis has the style of the letter before it.
    static float EllipsisWidth(const Letter& before);

private:
    float SmallestScale() const;
    void Close(Line& line, size_t end);
    void Cut(Line& line, float limit);

    const StyledText& m_text;
    std::vector<Letter> m_letters;
    std::vector<Line> m_lines;
};

}
