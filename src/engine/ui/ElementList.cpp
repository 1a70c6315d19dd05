/*
 * Flattens the scene tree into groups of graphics in drawing order and answers which of them lie
 * under a screen point. Walk passes the surroundings down by value, so what an object changes
 * reaches its subtree but not its siblings. Elements refer to masks by index, and each mask to the
 * next one outside it. Current must be used to get the shared list, since it first collects again
 * or measures the masks anew.
 */
#include "engine/ui/ElementList.h"

#include "engine/scene/PerRun.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Mask.h"

#include <span>

namespace engine::ui {

bool MaskedArea::Contains(Vector2 point) const
{
    const Vector2 fromCentre = point - rect.Centre();
    // How far the point reaches into the square at a corner, or 0 beside the straight edges. In a
    // 100 by 60 area with radius 10, a point 48 right of and 28 above the centre gives (8, 8),
    // whose length of 11.3 puts it outside the rounding.
    const Vector2 intoCorner{std::max(std::abs(fromCentre.x) - rect.width / 2 + radius, 0.F),
                             std::max(std::abs(fromCentre.y) - rect.height / 2 + radius, 0.F)};
    return rect.Contains(point) && (radius == 0 || intoCorner.Length() <= radius);
}

const ElementList& ElementList::Current()
{
    static PerRun<std::shared_ptr<ElementList>> list;
    if (!*list)
        *list = std::make_shared<ElementList>();
    (*list)->Update();
    return **list;
}

void ElementList::Collect()
{
    m_groupCount = 0;
    m_masks.clear();
    for (const auto& root : AllRoots())
        Walk(*root, {});

    m_sorted.clear();
    for (size_t i = 0; i < m_groupCount; ++i)
        m_sorted.push_back(m_groups[i].get());
    // The stable sort keeps groups of equal order in tree order.
    std::ranges::stable_sort(m_sorted, {}, &Group::order);
}

void ElementList::Update()
{
    const uint64_t changes = World::Current().ListChanges();
    if (std::exchange(m_listChanges, changes) != changes)
        return Collect();
    // The elements still hold, but masks may have moved with their objects, so their areas are
    // measured in place and the indices stay valid.
    for (MaskedArea& area : m_masks)
        area = Measure(*area.mask, area.outer);
}

// A mask with any softness does not cut hits; only hard-edged ones do.
MaskedArea ElementList::Measure(const Mask& mask, int outer)
{
    const Vector2 softness = mask.Softness();
    const Rect bounds = Screen::BoundsOf(*mask.Object());
    return {bounds, softness, mask.RadiusIn(bounds), softness == Vector2(), outer, &mask};
}

int ElementList::AddGroup(GroupOrder order)
{
    // Only the first m_groupCount groups are in use. The rest wait with their memory for reuse,
    // which is why the elements are cleared here.
    if (m_groupCount == m_groups.size())
        m_groups.push_back(std::make_unique<Group>());
    m_groups[m_groupCount]->order = order;
    m_groups[m_groupCount]->elements.clear();
    return int(m_groupCount++);
}

void ElementList::Walk(const SceneObject& object, Surroundings around)
{
    if (!object.IsShown())
        return;
    for (const auto& component : object.ComponentList()) {
        Visual* visual = component->AsVisual();
        if (visual && visual->IsRunning())
            visual->Surround(around);
    }
    if (around.group < 0)
        around.group = AddGroup(around.order);
    // The flag is cleared before descending, or each child would inherit it and begin a sorting
    // group too.
    if (std::exchange(around.beginsSortingGroup, false))
        AddSortingGroup(object, around);
    else
        AddContents(object, around);
}

// Collects the subtree into groups of its own, and then empties them in order into the surrounding group.
void ElementList::AddSortingGroup(const SceneObject& object, Surroundings around)
{
    // This reference survives the growth of m_groups during the walk, because the vector holds
    // pointers and the groups themselves stay put.
    auto& outer = m_groups[size_t(around.group)]->elements;
    const size_t first = m_groupCount;
    around.inCanvas = true;
    around.order = {};
    around.group = AddGroup(around.order);
    AddContents(object, around);

    const auto inner = std::span(m_groups).subspan(first, m_groupCount - first);
    std::ranges::stable_sort(inner, {}, [](const auto& group) { return group->order; });
    for (const auto& group : inner)
        outer.insert(outer.end(), group->elements.begin(), group->elements.end());
    // Hands the inner groups back for reuse, now that their elements are copied. The orders inside
    // therefore have no effect outside.
    m_groupCount = first;
}

void ElementList::AddContents(const SceneObject& object, Surroundings around)
{
    for (const auto& component : object.ComponentList()) {
        Visual* visual = component->AsVisual();
        Graphic* graphic = visual && visual->IsRunning() ? visual->AsGraphic() : nullptr;
        if (!graphic)
            continue;
        const GroupOrder order = graphic->OwnOrder().value_or(around.order);
        // A differing order of its own puts just this graphic into another group; the children
        // stay with the surrounding one.
        const int group = order == around.order ? around.group : AddGroup(order);
        m_groups[size_t(group)]->elements.push_back(
            {graphic, around.alpha, around.mask, around.tint, around.grey});
    }
    // Taken after the object's own graphics were added, so a mask cuts the children but not the
    // object it sits on.
    if (const Mask* mask = std::exchange(around.ownMask, nullptr)) {
        m_masks.push_back(Measure(*mask, around.mask));
        around.mask = int(m_masks.size()) - 1;
    }
    for (const auto& child : object.ChildList())
        Walk(*child, around);
}

// Whether canvases and groups let the pointer through may change without a change of the list.
static void SurroundFromAbove(const SceneObject& object, Surroundings& around)
{
    // Parents come first, so that the nearer objects have the last word, as in Walk.
    if (const auto parent = object.Parent())
        SurroundFromAbove(*parent, around);
    for (const auto& component : object.ComponentList())
        if (const Visual* visual = component->AsVisual(); visual && visual->IsRunning())
            visual->Surround(around);
}

bool ElementList::IsHit(const Element& element, Vector2 screen) const
{
    if (!element.graphic->TakesHits())
        return false;
    // Follows the chain from the innermost mask outwards until -1; one hard-edged mask that misses
    // the point is enough to reject it.
    for (int mask = element.mask; mask >= 0; mask = m_masks[size_t(mask)].outer)
        if (const MaskedArea& area = m_masks[size_t(mask)]; area.cutsHits && !area.Contains(screen))
            return false;
    const SceneObject& object = *element.graphic->Object();
    const auto point = Screen::OntoPlane(object, screen);
    if (!point || !object.Rectangle().Contains(*point))
        return false;
    Surroundings around;
    SurroundFromAbove(object, around);
    return around.testsHits && around.takesInput;
}

std::vector<Ref<Graphic>> ElementsUnder(Vector2 screen)
{
    std::vector<Ref<Graphic>> found;
    ElementList::Current().ForEachUnder(screen, [&](const Element& element) {
        found.push_back(element.graphic);
        // False asks for the next graphic, so all of them are gathered.
        return false;
    });
    return found;
}

Ref<SceneObject> TopmostAt(Vector2 screen)
{
    Ref<SceneObject> topmost;
    ElementList::Current().ForEachUnder(screen, [&](const Element& element) {
        topmost = element.graphic->Object();
        return true;
    });
    return topmost;
}

}
