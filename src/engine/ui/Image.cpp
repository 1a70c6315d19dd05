/*
 * Turns a sprite, an optional cover and the image's settings into triangles. The setters store a
 * value and request a redraw; Draw then adds the own sprite and the cover through AddSprite, which
 * picks the area, looks up the texture, mirrors and cuts to the fill. Extent starts from the same
 * area as the drawing and widens it by the sprites' margins, so that culling keeps what sticks out
 * of the rectangle.
 */
#include "engine/ui/Image.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Effects.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sketch.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

REGISTER_COMPONENT(Image, m_sprite, m_fill, m_fillKind, m_fillReversed, m_keepAspect, m_covers, m_mirrorX,
                   m_mirrorY)

// An image has its sprite's size on each axis for which no size is given.
static const NodeKind image("image", "Image", [](NodeDraft& node) {
    const std::string* sprite = node.Find("sprite");
    if (const auto known = sprite ? Theme::Sprites().Find(*sprite) : nullptr)
        SetDefaultSize(node, known->Size());
});

void Image::SetSprite(render::SpritePointer sprite)
{
    if (m_sprite == sprite)
        return;
    m_sprite = std::move(sprite);
    Redraw();
    Layout::PreferredSizeChanged(*Object());
}

void Image::SetNativeSize()
{
    if (m_sprite)
        Object()->SetSize(m_sprite->Size());
}

void Image::SetFill(float fill)
{
    if (m_fill == fill)
        return;
    m_fill = fill;
    Redraw();
}

void Image::SetKeepsAspect(bool keepsAspect)
{
    m_keepAspect = keepsAspect;
    Redraw();
}

void Image::SetCovers(bool covers)
{
    m_covers = covers;
    Redraw();
}

void Image::SetMirrored(bool horizontally, bool vertically)
{
    m_mirrorX = horizontally;
    m_mirrorY = vertically;
    Redraw();
}

Vector2 Image::PreferredSize() const
{
    if (!m_sprite)
        return {};
    // A bordered sprite can stretch between its borders, so it asks just for their sum: borders of
    // 12 on each side give 24 by 24.
    return m_sprite->HasBorder() ? m_sprite->Frame().border.Sum() : m_sprite->Size();
}

void Image::Cover(render::SpritePointer sprite, float part, Colour tint)
{
    if (m_cover == sprite && m_coverPart == part && m_coverTint == tint)
        return;
    m_cover = std::move(sprite);
    m_coverPart = part;
    m_coverTint = tint;
    Redraw();
}

Rect Image::Extent() const
{
    const Rect own = m_sprite ? ExtentOf(*m_sprite) : Object()->Rectangle();
    if (!m_cover)
        return own;
    // The cover may have other proportions or margins than the sprite, so the bounds enclose both.
    const Rect other = ExtentOf(*m_cover);
    const float left = std::min(own.x, other.x);
    const float bottom = std::min(own.y, other.y);
    return {left, bottom, std::max(own.Right(), other.Right()) - left,
            std::max(own.Top(), other.Top()) - bottom};
}

Rect Image::AreaOf(const render::Sprite& sprite) const
{
    const Rect area = Object()->Rectangle();
    return m_keepAspect || m_covers ? render::KeepAspect(area, sprite.Size(), m_covers) : area;
}

Rect Image::ExtentOf(const render::Sprite& sprite) const
{
    // A stretched sprite stretches its margin as well.
    const Rect area = AreaOf(sprite);
    const render::Sides margin = sprite.Frame().margin;
    // A left margin of 4 moves the edge by 8 if the sprite is enlarged twofold. A sprite with
    // borders keeps its margin as it is, and for a shrunk one the factor stays at 1.
    const float factor = sprite.HasBorder() ? 1 : std::max(1.F, sprite.Enlargement(area.Size()));
    return {area.x - margin.left * factor, area.y - margin.bottom * factor,
            area.width + margin.Sum().x * factor, area.height + margin.Sum().y * factor};
}

void Image::Draw(Sketch& sketch) const
{
    const auto greyed = Get<Greyed>();
    const auto effect =
        greyed && greyed->IsEnabled() ? render::SpriteEffect::Grey : render::SpriteEffect::Plain;
    // The tint applies to the own sprite and the cover alike. The image's alpha is left out, since
    // it is applied later. The cover's alpha is its part: at 0.3 it lies faintly over an opaque
    // sprite, and at 1 the own sprite is skipped.
    Colour colour = GetColour() * m_coverTint;
    colour.a = 1;
    if (!m_cover || m_coverPart < 1)
        AddSprite(sketch, m_sprite, effect, colour);
    colour.a = m_coverPart;
    if (m_cover && m_coverPart > 0)
        AddSprite(sketch, m_cover, effect, colour);
}

render::Mesh* Image::DrawAs(Sketch& sketch, render::SpriteEffect effect, Colour colour) const
{
    return AddSprite(sketch, m_sprite, effect, {colour.r, colour.g, colour.b, 1});
}

render::Mesh* Image::AddSprite(Sketch& sketch, const render::SpritePointer& sprite,
                               render::SpriteEffect effect, Colour colour) const
{
    Rect area = Object()->Rectangle();
    const render::Tint tint = render::ToTint(colour);
    render::Mesh* mesh = nullptr;
    if (sprite) {
        // Mirroring and filling below must work on the area that the sprite covers, which may
        // differ from the object's rectangle.
        area = AreaOf(*sprite);
        const render::TextureRegion* region = sketch.Find(sprite, area.Size(), effect);
        if (!region)
            return nullptr;
        mesh = &sketch.AddMesh(region->texture);
        render::AddSprite(*mesh, *sprite, *region, area, tint);
    } else {
        const render::TextureRegion plain = sketch.Plain();
        mesh = &sketch.AddMesh(plain.texture);
        render::AddPlain(*mesh, plain, area, tint);
    }
    // Mirroring precedes the cut, so the fill grows from the same side in a mirrored image.
    if (m_mirrorX || m_mirrorY)
        render::Mirror(*mesh, area, m_mirrorX, m_mirrorY);
    if (m_fill != 1)
        render::KeepPart(*mesh, area, m_fillKind, m_fill, m_fillReversed);
    return mesh;
}

}
