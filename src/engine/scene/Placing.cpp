// The geometry of scene objects: anchors, sizes and matrices.

#include "engine/scene/SceneObject.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"

namespace engine {

// A hidden object only loses its caches; the world is told about shown ones.
static void MarkPlaced(const SceneObject& object)
{
    if (object.IsShown())
        World::Current().MarkMoved();
}

// A known world matrix implies known ones in all ancestors, because WorldMatrix() asks the parent
// first. So an object without one has no descendants left to mark.
void SceneObject::MarkMoved() const
{
    if (!m_worldKnown)
        return;
    m_worldKnown = false;
    for (const auto& child : m_children)
        child->MarkMoved();
}

void SceneObject::MarkResized() const
{
    // A child's cache is valid only if its parent's is, so nothing below an invalid object needs marking.
    if (!m_sizeKnown && !m_worldKnown)
        return;
    // A child's size and reference point both depend on this size, so the matrices below go stale
    // along with the sizes.
    m_sizeKnown = m_worldKnown = false;
    for (const auto& child : m_children)
        child->MarkResized();
}

void SceneObject::SetAnchors(Vector2 minimum, Vector2 maximum)
{
    m_place.anchorMin = minimum;
    m_place.anchorMax = maximum;
    MarkResized();
    MarkPlaced(*this);
}

void SceneObject::SetPivot(Vector2 pivot)
{
    m_place.pivot = pivot;
    MarkResized();
    MarkPlaced(*this);
}

void SceneObject::SetAnchoredPosition(Vector2 position)
{
    if (m_place.anchored == position)
        return;
    m_place.anchored = position;
    MarkMoved();
    MarkPlaced(*this);
}

void SceneObject::SetSizeDelta(Vector2 size)
{
    if (m_place.size == size)
        return;
    m_place.size = size;
    MarkResized();
    if (m_parent)
        ++m_parent->m_childrenVersion;
    MarkPlaced(*this);
}

// Moves the lower corner and keeps the upper one, which is read before the size changes. The size
// must be set before the position, which uses it: with the maximum at 100, pivot 0.5 and offset
// 20, the size becomes 80 and the position 20 + 40 = 60.
void SceneObject::SetOffsetMin(Vector2 offset)
{
    const Vector2 maximum = OffsetMax();
    SetSizeDelta(maximum - offset);
    SetAnchoredPosition(offset + m_place.size * m_place.pivot);
}

void SceneObject::SetOffsetMax(Vector2 offset)
{
    const Vector2 minimum = OffsetMin();
    SetSizeDelta(offset - minimum);
    SetAnchoredPosition(minimum + m_place.size * m_place.pivot);
}

Vector2 SceneObject::Size() const
{
    if (!m_sizeKnown) {
        const Vector2 outer = m_parent ? m_parent->Size() : Screen::Size();
        // The anchors give a share of the outer size, to which m_place.size is added: anchors 0
        // and 1 in a width of 800 with -20 give 780.
        m_size = (m_place.anchorMax - m_place.anchorMin) * outer + m_place.size;
        m_sizeKnown = true;
    }
    return m_size;
}

Rect SceneObject::Rectangle() const
{
    const Vector2 size = Size();
    return {-m_place.pivot.x * size.x, -m_place.pivot.y * size.y, size.x, size.y};
}

void SceneObject::SetWidth(float width)
{
    SetSize({width, Size().y});
}
void SceneObject::SetHeight(float height)
{
    SetSize({Size().x, height});
}
void SceneObject::SetSize(Vector2 size)
{
    // The anchors' share stays the same, so the whole difference goes into the delta: -20 + 700 -
    // 780 = -100 turns a width of 780 into 700.
    SetSizeDelta(m_place.size + size - Size());
}

void SceneObject::SetInset(Edge edge, float inset, float size)
{
    const bool alongX = edge == Edge::Left || edge == Edge::Right;
    const bool far = edge == Edge::Right || edge == Edge::Top;
    const auto set = [&](Vector2 vector, float value) {
        (alongX ? vector.x : vector.y) = value;
        return vector;
    };
    const float anchor = far ? 1.f : 0.f;
    const float pivot = alongX ? m_place.pivot.x : m_place.pivot.y;
    // With both anchors on one edge their share is zero, so the size set next is the full size
    // along this axis.
    SetAnchors(set(m_place.anchorMin, anchor), set(m_place.anchorMax, anchor));
    SetSizeDelta(set(m_place.size, size));
    // For the right edge with inset 10, size 100 and pivot 0.25 the position is -10 - 75 = -85,
    // which puts the object's right side at -10.
    SetAnchoredPosition(set(m_place.anchored, far ? -inset - size * (1 - pivot) : inset + size * pivot));
}

// Returns the position of the anchors' reference point, relative to the parent's pivot.
static Vector2 Reference(const SceneObject& object, const SceneObject* parent)
{
    const Vector2 outer = parent ? parent->Size() : Screen::Size();
    const Vector2 outerPivot = parent ? parent->Pivot() : Vector2{0.5f, 0.5f};
    // Anchors 0 and 1 with pivot 0, in a parent 800 wide with pivot 0.5, give (0 - 0.5) * 800 =
    // -400, the parent's left side.
    return (object.AnchorMin() + (object.AnchorMax() - object.AnchorMin()) * object.Pivot() - outerPivot) *
           outer;
}

Vector3 SceneObject::LocalPosition() const
{
    return Vector3(Reference(*this, m_parent) + m_place.anchored, m_place.z);
}

void SceneObject::SetLocalPosition(Vector3 position)
{
    // SetAnchoredPosition() compares only x and y, so a change of depth has to mark the caches
    // itself.
    if (m_place.z != position.z) {
        m_place.z = position.z;
        MarkMoved();
        MarkPlaced(*this);
    }
    SetAnchoredPosition(position.Flat() - Reference(*this, m_parent));
}

void SceneObject::SetLocalRotation(Vector3 degrees)
{
    if (m_place.rotation == degrees)
        return;
    m_place.rotation = degrees;
    MarkMoved();
    MarkPlaced(*this);
}

void SceneObject::SetLocalScale(Vector3 scale)
{
    if (m_place.scale == scale)
        return;
    m_place.scale = scale;
    MarkMoved();
    MarkPlaced(*this);
}

const Matrix& SceneObject::WorldMatrix() const
{
    if (!m_worldKnown) {
        const Matrix local = Matrix::Make(LocalPosition(), m_place.rotation, m_place.scale);
        m_world = m_parent ? m_parent->WorldMatrix() * local : local;
        m_worldKnown = true;
    }
    return m_world;
}

void SceneObject::SetWorldMatrix(const Matrix& world)
{
    // Only place, rotation and scale are stored from this matrix, so any shear in it is lost.
    const Matrix local = m_parent ? m_parent->WorldMatrix().Inverse() * world : world;
    SetLocalPosition(local.place);
    SetLocalRotation(local.Degrees());
    SetLocalScale(local.Scale());
}

void SceneObject::SetPosition(Vector3 position)
{
    SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(Vector3 degrees)
{
    if (!m_parent)
        return SetLocalRotation(degrees);
    // Both matrices are built with unit scale, so the parent's scale can't distort the angles.
    const Matrix outer = Matrix::Make({}, m_parent->Rotation(), {1, 1, 1});
    SetLocalRotation((outer.Inverse() * Matrix::Make({}, degrees, {1, 1, 1})).Degrees());
}

}
