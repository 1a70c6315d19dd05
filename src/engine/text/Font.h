#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct _TTF_Font;

namespace engine::text {

class Font;
using FontPointer = std::shared_ptr<const Font>;

// The shape of one letter in real pixels: how much of each pixel it covers, rows from the top.
struct GlyphShape {
    int width = 0;
    int height = 0;
    int left = 0; // from the pen to the first column
    int top = 0;  // from the base line up to the first row
    std::vector<uint8_t> cover;
};

// Finds "Lato-Bold.ttf" in the given folder or among the system's fonts. A missing font is an Error that
// says how to mend it.
std::filesystem::path FindFontFile(const std::string& file, const std::filesystem::path& folder = {});

// A font file. All measures are for size 1 and rise with the size, so that a text is laid out alike
// on every window; only Draw knows pixels.
class Font {
public:
    // Bold letters come from `bold`, and those that the file lacks from the stand-in; both may be null.
    explicit Font(const std::filesystem::path& file, FontPointer bold = nullptr,
                  FontPointer standIn = nullptr);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    // This font, or the one that has the letter in its place.
    const Font& For(char32_t letter) const;
    const Font& Bold() const { return m_bold ? *m_bold : *this; }

    float Ascent() const { return m_ascent; }
    float Descent() const { return m_descent; } // below the base line, positive
    float Advance(char32_t letter) const;
    float Kerning(char32_t first, char32_t second) const;

    // The outline is as many pixels wider on all sides.
    GlyphShape Draw(char32_t letter, int pixelSize, int outline = 0) const;

private:
    void SetPixelSize(int size) const;
    bool Has(char32_t letter) const;

    FontPointer m_bold;
    FontPointer m_standIn;
    _TTF_Font* m_font = nullptr;
    float m_ascent = 0;
    float m_descent = 0;
    mutable int m_pixelSize = 0;
    mutable std::unordered_map<char32_t, float> m_advances;
    mutable std::unordered_map<uint64_t, float> m_kerning;
};

}
