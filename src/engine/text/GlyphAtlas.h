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

// Pictures of letters, drawn when first needed and shared by all labels.
class GlyphAtlas {
public:
    explicit GlyphAtlas(render::Painter& painter);
    ~GlyphAtlas();

    // The letters of a text, to be drawn in this order: outlines and shadows lie below all letters.
    // Scale is the real pixels of a unit as the text is shown; the meshes stay good until it has
    // Outgrown them. The text's sprites are not in them: they are pictures like any other.
    // With `flat`, letters take the colour in place of their material's gradient.
    std::vector<TextMesh> Draw(const TextLayout& layout, const Colour& colour, float scale,
                               bool flat = false);
    // Forgets all pictures. Meshes that are still shown keep theirs.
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

// Whether letters made at one scale are too coarse or too fine at another.
inline bool Outgrown(float made, float shown)
{
    return shown > made * 1.25F || shown < made * 0.8F;
}

}
