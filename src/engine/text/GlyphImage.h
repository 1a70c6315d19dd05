#pragma once

#include "engine/render/Pixels.h"
#include "engine/text/Font.h"
#include "engine/text/Style.h"

namespace engine::text {

// The image of a glyph for the atlas, with a transparent border that keeps its edges smooth.
struct GlyphImage {
    render::Pixels pixels;
    int left = 0; // from the pen to the first column
    int top = 0;  // from the base line up to the first row
};

// Draws the glyph itself: in white, to be tinted later, or with the gradient.
GlyphImage DrawFace(const Font& font, char32_t letter, int pixelSize, const Gradient& gradient);
// Draws the material's effects behind the glyph. The scale is in pixels per unit.
GlyphImage DrawBacking(const Font& font, char32_t letter, int pixelSize, const Material& material,
                       float scale);

}
