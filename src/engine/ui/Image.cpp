#include "engine/ui/Image.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"
#include "engine/ui/Effects.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sketch.h"

namespace engine::ui {

REGISTER_COMPONENT(Image)

static const NodeKind image("image", "Image");

void Image::Describe(Members<Image>& members)
{
    members.Field("sprite", &Image::m_sprite)
        .Field("fill", &Image::m_fill)
        .Field("fillKind", &Image::m_fillKind)
        .Field("fillReversed", &Image::m_fillReversed)
        .Field("keepAspect", &Image::m_keepAspect)
        .Field("mirrorX", &Image::m_mirrorX)
        .Field("mirrorY", &Image::m_mirrorY);
}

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

void Image::SetFillKind(render::Fill kind, bool reversed)
{
    m_fillKind = kind;
    m_fillReversed = reversed;
    Redraw();
}

void Image::SetKeepsAspect(bool keepsAspect)
{
    m_keepAspect = keepsAspect;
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
    return m_sprite->HasBorder() ? m_sprite->Frame().border.Sum() : m_sprite->Size();
}

Rect Image::Extent() const
{
    const Rect area = Object()->Rectangle();
    if (!m_sprite)
        return area;
    // A stretched sprite stretches its margin as well.
    const render::Sides margin = m_sprite->Frame().margin;
    const float factor = m_sprite->HasBorder() ? 1 : std::max(1.F, m_sprite->Enlargement(area.Size()));
    return {area.x - margin.left * factor, area.y - margin.bottom * factor,
            area.width + margin.Sum().x * factor, area.height + margin.Sum().y * factor};
}

void Image::Draw(Sketch& sketch) const
{
    const auto greyed = Get<Greyed>();
    DrawAs(sketch, greyed && greyed->IsEnabled() ? render::Look::Grey : render::Look::Plain, GetColour());
}

render::Mesh* Image::DrawAs(Sketch& sketch, render::Look look, Colour colour) const
{
    Rect area = Object()->Rectangle();
    const render::Tint tint = render::ToTint({colour.r, colour.g, colour.b, 1});
    render::Mesh* mesh = nullptr;
    if (m_sprite) {
        if (m_keepAspect)
            area = render::KeepAspect(area, m_sprite->Size());
        const render::Picture* picture = sketch.Find(m_sprite, area.Size(), look);
        if (!picture)
            return nullptr;
        mesh = &sketch.AddMesh(picture->texture);
        render::AddSprite(*mesh, *m_sprite, *picture, area, tint);
    } else {
        const render::Picture plain = sketch.Plain();
        mesh = &sketch.AddMesh(plain.texture);
        render::AddPlain(*mesh, plain, area, tint);
    }
    if (m_mirrorX || m_mirrorY)
        render::Mirror(*mesh, area, m_mirrorX, m_mirrorY);
    if (m_fill != 1)
        render::KeepPart(*mesh, area, m_fillKind, m_fill, m_fillReversed);
    return mesh;
}

}
