#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine::text {

class Font;
using FontPointer = std::shared_ptr<const Font>;

// The coverage bitmap of one glyph, in real pixels, with rows from the top.
struct GlyphShape {
    int width = 0;
    int height = 0;
    int left = 0; // from the pen to the first column
    int top = 0;  // from the base line up to the first row
    std::vector<uint8_t> cover;
};

// Finds "Lato-Bold.ttf" in the given folder or among the system's fonts. For a missing font it throws an
// Error that says how to install it.
std::filesystem::path FindFontFile(const std::string& file, const std::filesystem::path& folder = {});

// A font file. All metrics are for size 1 and scale linearly, so that a text has the same layout in every
// window. Only Draw deals in pixels.
class Font {
public:
    // Bold letters come from `bold`, and letters that the file lacks from the fallback font. Both may be
    // null.
    explicit Font(const std::filesystem::path& file, FontPointer bold = nullptr,
                  FontPointer standIn = nullptr);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    // Returns this font, or else the fallback font or a font of the system that has the letter.
    const Font& For(char32_t letter) const;
    const Font& Bold() const { return m_bold ? *m_bold : *this; }

    float Ascent() const { return m_ascent; }
    float Descent() const { return m_descent; } // below the base line, positive
    float Advance(char32_t letter) const;
    float Kerning(char32_t first, char32_t second) const;

    // `outline` widens the glyph by that many pixels on all sides.
    GlyphShape Draw(char32_t letter, int pixelSize, int outline = 0) const;

private:
    void SetPixelSize(int size) const;
    bool Has(char32_t letter) const;
    GlyphShape DrawImage(char32_t letter, int pixelSize, int outline) const;

    FontPointer m_bold;
    FontPointer m_standIn;
    struct Face;
    std::unique_ptr<Face> m_face;
    int m_imageSize = 0; // of a font that has only images of its letters: their height in pixels, or else 0
    float m_ascent = 0;
    float m_descent = 0;
    mutable int m_pixelSize = 0;
    mutable std::unordered_map<char32_t, float> m_advances;
    mutable std::unordered_map<uint64_t, float> m_kerning;
};

}
