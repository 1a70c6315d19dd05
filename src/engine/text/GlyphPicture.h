#pragma once

#include "engine/render/Pixels.h"
#include "engine/text/Font.h"
#include "engine/text/Style.h"

namespace engine::text {

// A letter as it goes into a texture, with a clear ring that keeps its edges smooth.
struct GlyphPicture {
    render::Pixels pixels;
    int left = 0; // from the pen to the first column
    int top = 0;  // from the base line up to the first row
};

// The letter itself: white, to be tinted, or with the gradient.
GlyphPicture DrawFace(const Font& font, char32_t letter, int pixelSize, const Gradient& gradient);
// What the material puts behind it. Scale is pixels a unit.
GlyphPicture DrawBacking(const Font& font, char32_t letter, int pixelSize, const Material& material,
                         float scale);

}
