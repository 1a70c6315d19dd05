/*
 * Arranges children in a row or a column and reports the size that this takes. Arrange handles the
 * width and then the height through ArrangeAlong, which measures each child with SizeOf, shares
 * out the free space and sets the insets. HasGivenSize separates sizes set from outside from those
 * that a group assigned, which it may replace.
 */
#include "engine/ui/LineGroup.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"

namespace engine::ui {

REGISTER_COMPONENT(LineGroup, m_padding, m_spacing, m_align, m_valign, m_controlWidth, m_controlHeight,
                   m_expandWidth, m_expandHeight)
REGISTER_COMPONENT(HorizontalGroup)
REGISTER_COMPONENT(VerticalGroup)

static const NodeKind row("row", "HorizontalGroup");
static const NodeKind column("column", "VerticalGroup");

static float Along(Vector2 vector, bool vertical)
{
    return vertical ? vector.y : vector.x;
}

// Like the other setters, this only marks the group; the children move when the layouts next run.
void LineGroup::SetSpacing(float spacing)
{
    m_spacing = spacing;
    MarkChanged();
}

void LineGroup::SetPadding(render::Sides padding)
{
    m_padding = padding;
    MarkChanged();
}

void LineGroup::SetAlignment(text::Horizontal horizontal, text::Vertical vertical)
{
    m_align = horizontal;
    m_valign = vertical;
    MarkChanged();
}

void LineGroup::SetExpands(bool width, bool height)
{
    m_expandWidth = width;
    m_expandHeight = height;
    MarkChanged();
}

bool LineGroup::Heeds(const SceneObject& object) const
{
    // A child with a given size on both axes cannot affect the group by its preferred size.
    return object.Parent() == Object() && !(HasGivenSize(object, false) && HasGivenSize(object, true));
}

bool LineGroup::HasGivenSize(const SceneObject& child, bool vertical) const
{
    const bool stretches = Along(child.AnchorMin(), vertical) != Along(child.AnchorMax(), vertical);
    if (stretches && (vertical ? m_controlHeight : m_controlWidth))
        return false;
    // A size equal to the automatic one came from a group. If a group assigned 120 and code then
    // sets 200, the two differ and 200 counts as given.
    const float size = Along(child.Size(), vertical);
    return size > 0 && size != Along(child.AutomaticSize(), vertical);
}

float LineGroup::SizeOf(const SceneObject& child, bool vertical) const
{
    if (HasGivenSize(child, vertical))
        return Along(child.Size(), vertical);
    const float byDefault = Along(child.DefaultSize(), vertical);
    return byDefault > 0 ? byDefault : Along(PreferredSizeOf(child), vertical);
}

Vector2 LineGroup::PreferredSize() const
{
    Vector2 size;
    const auto children = ShownChildren();
    for (const SceneObject* child : children) {
        const Vector2 own{SizeOf(*child, false), SizeOf(*child, true)};
        size = IsVertical() ? Vector2{std::max(size.x, own.x), size.y + own.y}
                            : Vector2{size.x + own.x, std::max(size.y, own.y)};
    }
    // The maximum keeps the unsigned subtraction from wrapping without children. Three children
    // with a spacing of 10 have gaps of 20.
    const float gaps = m_spacing * float(std::max<size_t>(children.size(), 1) - 1);
    return size + m_padding.Sum() + (IsVertical() ? Vector2{0, gaps} : Vector2{gaps, 0});
}

// Positions each child in its slot along one axis. On the group's main axis the slots lie side by side; on
// the other axis each spans the whole group.
void LineGroup::ArrangeAlong(const Axis& axis, const std::vector<SceneObject*>& children)
{
    const Vector2 groupSize = Object()->Size();
    const Vector2 padding = m_padding.Sum();
    const float room = axis.vertical ? groupSize.y - padding.y : groupSize.x - padding.x;
    const bool inLine = axis.vertical == IsVertical();

    std::vector<float> sizes;
    // Arrange never passes an empty list, which this subtraction and the division below rely on.
    float taken = inLine ? m_spacing * float(children.size() - 1) : 0;
    for (const SceneObject* child : children) {
        sizes.push_back(SizeOf(*child, axis.vertical));
        taken += sizes.back();
    }
    // In a room of 300, three children of 80 without spacing leave 60. Expanding makes each slot
    // 100; otherwise a fraction of 0.5 starts the first child 30 further in. If the children need
    // too much, the free space is negative and they overflow by the same fraction. Across the main
    // axis neither value is used.
    const float free = room - taken;
    const float extra = axis.expand && free > 0 ? free / float(children.size()) : 0;
    float place = axis.begin + (inLine && extra == 0 ? free * axis.before : 0);

    for (size_t i = 0; i < children.size(); ++i) {
        float size = sizes[i];
        const float slot = inLine ? size + extra : room;
        SceneObject& child = *children[i];
        if (!HasGivenSize(child, axis.vertical)) {
            // A text that is wider than its column wraps.
            const bool isTooWide =
                IsVertical() && !axis.vertical && room > 0 && size > room && child.DefaultSize().x == 0;
            if ((axis.control && axis.expand) || isTooWide)
                size = slot;
            // Recording the size as automatic lets the next run measure the child afresh instead
            // of taking it as given. The other axis keeps its value.
            const Vector2 before = child.AutomaticSize();
            child.SetAutomaticSize(axis.vertical ? Vector2{before.x, size} : Vector2{size, before.y});
        }
        // A child of 80 in a slot of 100 with a fraction of 0.5 gets 10 on either side.
        const float inset = place + (slot - size) * axis.before;
        child.SetInset(axis.vertical ? Edge::Top : Edge::Left, inset, size);
        if (inLine)
            place += slot + m_spacing;
    }
}

void LineGroup::Arrange()
{
    const auto children = ShownChildren();
    if (!children.empty()) {
        // Widths first: the height of a text depends on its width.
        ArrangeAlong({false, m_padding.left, PartBefore(m_align), m_controlWidth, m_expandWidth}, children);
        ArrangeAlong({true, m_padding.top, PartBefore(m_valign), m_controlHeight, m_expandHeight}, children);
    }
    // This tells the parent's layout, and others on this object that heed it. The group itself
    // heeds only its children, so it does not mark itself again.
    PreferredSizeChanged(*Object());
}

}
