/*
 * Collects a graphic's triangles as a list of parts, one texture each, in drawing order. Sprites
 * come from the region store at the size they will have, and a missing one marks the whole sketch
 * as incomplete.
 */
#include "engine/ui/Sketch.h"

#include "engine/render/Shapes.h"
#include "engine/text/GlyphAtlas.h"

namespace engine::ui {

const render::TextureRegion* Sketch::Find(const render::SpritePointer& sprite, Vector2 area,
                                          render::SpriteEffect effect)
{
    if (m_grey && effect == render::SpriteEffect::Plain)
        effect = render::SpriteEffect::Grey;
    const auto* region = m_regions.Find(sprite, sprite->Enlargement(area) * m_scale, effect);
    // Once false this stays false, even if later lookups succeed.
    m_complete = m_complete && region;
    return region;
}

render::Mesh& Sketch::AddMesh(const render::TexturePointer& texture)
{
    // The reference points into m_parts, so finish with it before adding another part.
    return m_parts.emplace_back(Part{texture, {}}).mesh;
}

std::vector<Part> Sketch::TakeParts()
{
    if (m_grey) {
        for (Part& part : m_parts) {
            for (render::Vertex& vertex : part.mesh.vertices) {
                render::Tint& tint = vertex.tint;
                // Only vertex tints are converted here; Find has already chosen grey regions for
                // plain sprites.
                tint.r = tint.g = tint.b = render::Luminance(tint.r, tint.g, tint.b);
            }
        }
    }
    return std::move(m_parts);
}

void Sketch::AddText(const text::TextLayout& layout, Colour colour)
{
    colour.a = 1;
    for (auto& letters : m_glyphs.Draw(layout, colour, m_scale * m_pixelsPerUnit, m_grey))
        m_parts.push_back({std::move(letters.texture), std::move(letters.mesh)});
    // A sprite without a region yet is skipped, and Find has noted that.
    for (const auto& placed : layout.Sprites())
        if (const auto* region = Find(placed.sprite, placed.rect.Size()))
            render::AddSprite(AddMesh(region->texture), *placed.sprite, *region, placed.rect);
    for (const text::PlacedStrike& strike : layout.Strikes())
        render::AddPlain(AddMesh(Plain().texture), Plain(), strike.rect,
                         render::ToTint(strike.colour.value_or(colour)));
}

}
