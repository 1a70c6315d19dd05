#pragma once

#include "engine/render/Painter.h"
#include "engine/text/TextLayout.h"

#include <memory>
#include <vector>

namespace engine::text {

// Triangles of one texture, in the label's own units with y up.
struct TextMesh {
    render::TexturePointer texture;
    render::Mesh mesh;
};

// A cache of glyph images, which are rasterised on first use and shared by all labels.
class GlyphAtlas {
public:
    explicit GlyphAtlas(render::Painter& painter);
    ~GlyphAtlas();

    // Returns the meshes of a text in drawing order, with outlines and shadows below all letters. `scale` is
    // the real pixels per unit on the screen; the meshes are valid until Outgrown is true. Inline sprites are
    // not included. With `flat`, letters use the colour instead of their material's gradient.
    std::vector<TextMesh> Draw(const TextLayout& layout, const Colour& colour, float scale,
                               bool flat = false);
    // Drops all glyph images. Existing meshes keep their textures alive.
    void Clear();
    // Clears the atlas if it has grown large. A small one is kept, because the next screen has the same
    // letters.
    void Trim();
    // Creates the next texture ahead, unless it is ready.
    void Reserve();

private:
    struct Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

// Returns whether glyphs that were rasterised at one scale are too coarse or too fine at another.
inline bool Outgrown(float made, float shown)
{
    return shown > made * 1.25F || shown < made * 0.8F;
}

}
