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
    Sketch(render::PictureStore& pictures, text::GlyphAtlas& glyphs, std::vector<Part>& parts, float scale);

    // The picture of a sprite for an area of this size. Null as long as it is not made: the graphic is
    // asked again before the frame is shown.
    const render::Picture* Find(const render::SpritePointer& sprite, Vector2 area,
                                render::Look look = render::Look::Plain);
    render::Picture Plain() { return m_pictures.Plain(); }
    // A mesh above all others so far.
    render::Mesh& MeshOf(const render::TexturePointer& texture);
    void AddText(const text::TextLayout& layout, Colour colour);

    bool IsComplete() const { return m_complete; }

private:
    render::PictureStore& m_pictures;
    text::GlyphAtlas& m_glyphs;
    std::vector<Part>& m_parts;
    float m_scale; // of the object, without that of the screen
    bool m_complete = true;
};

}
