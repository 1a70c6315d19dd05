#pragma once

#include "engine/render/PictureStore.h"
#include "engine/ui/Graphic.h"

namespace engine::text {
class GlyphAtlas;
class TextLayout;
}

namespace engine::ui {

// What a graphic draws with: pictures, letters, and the triangles that it fills.
class Sketch {
public:
    // Scale is that of the object, without the screen's.
    Sketch(render::PictureStore& pictures, text::GlyphAtlas& glyphs, float scale, float pixelsPerUnit,
           bool grey)
        : m_pictures(pictures), m_glyphs(glyphs), m_scale(scale), m_pixelsPerUnit(pixelsPerUnit), m_grey(grey)
    {
    }

    // The picture of a sprite for an area of this size. Null as long as it is not made: the graphic is
    // asked again before the frame is shown.
    const render::Picture* Find(const render::SpritePointer& sprite, Vector2 area,
                                render::SpriteEffect effect = render::SpriteEffect::Plain);
    render::Picture Plain() { return m_pictures.Plain(); }

    // A new mesh above all others so far.
    render::Mesh& AddMesh(const render::TexturePointer& texture);
    // In the label's own units; the colour is for letters without one.
    void AddText(const text::TextLayout& layout, Colour colour);

    bool IsComplete() const { return m_complete; }
    std::vector<Part> TakeParts();

private:
    render::PictureStore& m_pictures;
    text::GlyphAtlas& m_glyphs;
    float m_scale;
    float m_pixelsPerUnit;
    bool m_grey; // takes the colour out of everything that is drawn
    std::vector<Part> m_parts;
    bool m_complete = true;
};

}
