#include "engine/ui/LineGroup.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"

namespace engine::ui {

REGISTER_COMPONENT(LineGroup)
REGISTER_COMPONENT(HorizontalGroup)
REGISTER_COMPONENT(VerticalGroup)

static const NodeKind row("row", "HorizontalGroup");
static const NodeKind column("column", "VerticalGroup");

void LineGroup::Describe(Members<LineGroup>& members)
{
    members.Field("padding", &LineGroup::m_padding)
        .Field("spacing", &LineGroup::m_spacing)
        .Field("align", &LineGroup::m_align)
        .Field("valign", &LineGroup::m_valign)
        .Field("controlWidth", &LineGroup::m_controlWidth)
        .Field("controlHeight", &LineGroup::m_controlHeight)
        .Field("expandWidth", &LineGroup::m_expandWidth)
        .Field("expandHeight", &LineGroup::m_expandHeight);
}

void HorizontalGroup::Describe(Members<HorizontalGroup>&) {}
void VerticalGroup::Describe(Members<VerticalGroup>&) {}

void LineGroup::SetSpacing(float spacing)
{
    m_spacing = spacing;
    MarkChanged();
}

bool LineGroup::Heeds(const SceneObject& object) const
{
    return (m_controlWidth || m_controlHeight) && object.Parent() == Object();
}

Vector2 LineGroup::SizeOf(const SceneObject& child) const
{
    const Vector2 present = child.Size();
    if (!m_controlWidth && !m_controlHeight)
        return present;
    const Vector2 preferred = PreferredSizeOf(child);
    return {m_controlWidth ? preferred.x : present.x, m_controlHeight ? preferred.y : present.y};
}

Vector2 LineGroup::PreferredSize() const
{
    Vector2 size;
    const auto children = ShownChildren();
    for (const SceneObject* child : children) {
        const Vector2 own = SizeOf(*child);
        size = IsVertical() ? Vector2{std::max(size.x, own.x), size.y + own.y}
                            : Vector2{size.x + own.x, std::max(size.y, own.y)};
    }
    const float gaps = m_spacing * float(std::max<size_t>(children.size(), 1) - 1);
    return size + m_padding.Sum() + (IsVertical() ? Vector2{0, gaps} : Vector2{gaps, 0});
}

// Places each child in its slot along one axis. Slots lie side by side on the group's own axis, and
// all over the whole width on the other.
void LineGroup::ArrangeAlong(const Axis& axis, const std::vector<SceneObject*>& children)
{
    const Vector2 groupSize = Object()->Size();
    const Vector2 padding = m_padding.Sum();
    const float room = axis.vertical ? groupSize.y - padding.y : groupSize.x - padding.x;
    const bool inLine = axis.vertical == IsVertical();

    std::vector<float> sizes;
    float taken = inLine ? m_spacing * float(children.size() - 1) : 0;
    for (const SceneObject* child : children) {
        const Vector2 size = SizeOf(*child);
        sizes.push_back(axis.vertical ? size.y : size.x);
        taken += sizes.back();
    }
    const float free = room - taken;
    const float extra = axis.expand && free > 0 ? free / float(children.size()) : 0;
    float place = axis.begin + (inLine && extra == 0 ? free * axis.before : 0);

    for (size_t i = 0; i < children.size(); ++i) {
        float size = sizes[i];
        const float slot = inLine ? size + extra : room;
        if (axis.control && axis.expand)
            size = slot; // a longer text breaks
        const float inset = place + (slot - size) * axis.before;
        children[i]->SetInset(axis.vertical ? Edge::Top : Edge::Left, inset, size);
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
    PreferredSizeChanged(*Object());
}

}
