#include "engine/ui/Sketch.h"

#include "engine/render/Shapes.h"
#include "engine/text/GlyphAtlas.h"

namespace engine::ui {

const render::Picture* Sketch::Find(const render::SpritePointer& sprite, Vector2 area, render::Look look)
{
    const auto* picture = m_pictures.Find(sprite, sprite->Enlargement(area) * m_scale, look);
    m_complete = m_complete && picture;
    return picture;
}

render::Mesh& Sketch::AddMesh(const render::TexturePointer& texture)
{
    return m_parts.emplace_back(Part{texture, {}}).mesh;
}

void Sketch::AddText(const text::TextLayout& layout, Colour colour)
{
    colour.a = 1;
    for (auto& letters : m_glyphs.Draw(layout, colour, m_scale * m_pixelsPerUnit))
        m_parts.push_back({std::move(letters.texture), std::move(letters.mesh)});
    for (const auto& placed : layout.Sprites())
        if (const auto* picture = Find(placed.sprite, placed.rect.Size()))
            render::AddSprite(AddMesh(picture->texture), *placed.sprite, *picture, placed.rect);
}

}
