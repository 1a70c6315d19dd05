#pragma once

#include "engine/render/RegionStore.h"
#include "engine/ui/Graphic.h"

namespace engine::text {
class GlyphAtlas;
class TextLayout;
}

namespace engine::ui {

// The drawing context of a graphic. It provides texture regions and glyphs, and collects the triangles.
class Sketch {
public:
    // `scale` is the object's own, without that of the screen.
    Sketch(render::RegionStore& regions, text::GlyphAtlas& glyphs, float scale, float pixelsPerUnit,
           bool grey)
        : m_regions(regions), m_glyphs(glyphs), m_scale(scale), m_pixelsPerUnit(pixelsPerUnit), m_grey(grey)
    {
    }

    // Returns the texture region of a sprite for an area of this size. It is null until the sprite is
    // rasterised; the graphic is then drawn again before the frame is shown.
    const render::TextureRegion* Find(const render::SpritePointer& sprite, Vector2 area,
                                      render::SpriteEffect effect = render::SpriteEffect::Plain);
    render::TextureRegion Plain() { return m_regions.Plain(); }

    // Adds a mesh above all earlier ones.
    render::Mesh& AddMesh(const render::TexturePointer& texture);
    // Adds a text in the label's local units. The colour applies to letters that have none.
    void AddText(const text::TextLayout& layout, Colour colour);

    bool IsComplete() const { return m_complete; }
    std::vector<Part> TakeParts();

private:
    render::RegionStore& m_regions;
    text::GlyphAtlas& m_glyphs;
    float m_scale;
    float m_pixelsPerUnit;
    bool m_grey; // everything is drawn in greyscale
    std::vector<Part> m_parts;
    bool m_complete = true;
};

}
