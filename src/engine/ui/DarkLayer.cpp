/*
 * Covers its rectangle with the layer's colour, leaving out the area around another object when
 * one is set. The hole is recomputed from that object's world corners on each late frame and
 * compared with the area stored by the last Draw, so the mesh is rebuilt only when the hole has
 * moved or changed size.
 */
#include "engine/ui/DarkLayer.h"

#include "engine/render/Shapes.h"
#include "engine/scene/Members.h"
#include "engine/ui/Sketch.h"

namespace engine::ui {

REGISTER_COMPONENT(DarkLayer, m_hole, m_padding, m_radius, m_softness)

void DarkLayer::SetHole(Ref<SceneObject> around)
{
    m_hole = std::move(around);
    Redraw();
}

void DarkLayer::SetPadding(float padding)
{
    m_padding = padding;
    Redraw();
}

// Returns the other object's rectangle in the layer's local units.
Rect DarkLayer::HoleArea() const
{
    if (!m_hole)
        return {};
    const Rect rect = m_hole->Rectangle();
    const Vector3 low = Object()->ToLocal(m_hole->ToWorld({rect.x, rect.y}));
    const Vector3 high = Object()->ToLocal(m_hole->ToWorld({rect.Right(), rect.Top()}));
    // The minimum and absolute value keep the size positive if the two corners arrive swapped, as
    // with a mirrored object. For x of 40 and 10 and a padding of 5, the hole starts at 5 and is
    // 40 wide.
    return {std::min(low.x, high.x) - m_padding, std::min(low.y, high.y) - m_padding,
            std::abs(high.x - low.x) + 2 * m_padding, std::abs(high.y - low.y) + 2 * m_padding};
}

void DarkLayer::OnLateFrame()
{
    // Without a hole both areas are empty, so a plain layer is not redrawn here.
    if (HoleArea() != m_drawnHole)
        Redraw();
}

void DarkLayer::Draw(Sketch& sketch) const
{
    m_drawnHole = HoleArea();
    const render::TextureRegion plain = sketch.Plain();
    render::Mesh& mesh = sketch.AddMesh(plain.texture);
    const Colour colour = GetColour();
    const render::Tint tint = render::ToTint({colour.r, colour.g, colour.b, 1});
    if (m_hole)
        render::AddLayerWithHole(mesh, plain, Object()->Rectangle(), m_drawnHole, m_radius, m_softness, tint);
    else
        render::AddPlain(mesh, plain, Object()->Rectangle(), tint);
}

}
