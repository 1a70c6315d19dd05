/*
 * Runs the layouts that are due and works out preferred sizes for them. Enabled layouts register
 * in one list, which a system of the current world runs in its layout phase; Update runs those
 * below one object at once. A layout becomes due when it is marked, when its children change or
 * when its size does, and each pass arranges the due ones from the deepest up.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/Members.h"
#include "engine/scene/World.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

REGISTER_COMPONENT(Layout)

namespace {

// The layouts of the current world that are shown and enabled. They run once per frame, before drawing.
struct EnabledLayouts {
    ~EnabledLayouts();
    std::vector<Layout*> list;
};
EnabledLayouts* enabled = nullptr;

// The system's function owns the list. When it is released, the pointer is cleared, so that the
// next layout to be enabled registers a new system.
EnabledLayouts::~EnabledLayouts()
{
    enabled = nullptr;
}

int DepthOf(const SceneObject& object)
{
    const auto parent = object.Parent();
    return parent ? DepthOf(*parent) + 1 : 0;
}

}

Vector2 PreferredSizeOf(const SceneObject& object)
{
    // Each axis takes the largest wish of the enabled parts and falls back to the present size if
    // there is none: wishes of 80 x 0 and 50 x 0 on an object 10 x 30 give 80 x 30.
    Vector2 largest;
    for (const auto& component : object.ComponentList()) {
        const auto* part = dynamic_cast<Preferred*>(component.get());
        const Vector2 size = part && component->IsEnabled() ? part->PreferredSize() : Vector2();
        largest = {std::max(largest.x, size.x), std::max(largest.y, size.y)};
    }
    const Vector2 present = object.Size();
    return {largest.x > 0 ? largest.x : present.x, largest.y > 0 ? largest.y : present.y};
}

void Layout::OnEnabled()
{
    if (!enabled) {
        const auto layouts = std::make_shared<EnabledLayouts>();
        enabled = layouts.get();
        World::Current().AddSystem(Phase::Layout, [layouts] { Run(layouts->list); });
    }
    enabled->list.push_back(this);
}

void Layout::OnDisabled()
{
    std::erase(enabled->list, this);
}

void Layout::Update(SceneObject& object)
{
    std::vector<Layout*> layouts;
    for (const auto& layout : object.GetAllBelow<Layout>(true))
        if (layout->IsEnabled())
            layouts.push_back(layout.Get());
    Run(layouts);
}

void Layout::PreferredSizeChanged(SceneObject& object)
{
    // Only layouts on the object and its parent are told. Changes travel further up when those
    // layouts call this in turn, as LineGroup does after arranging.
    const auto tell = [&](const SceneObject& other) {
        for (const auto& layout : other.GetAll<Layout>())
            if (layout->Heeds(object))
                layout->MarkChanged();
    };
    tell(object);
    if (const auto parent = object.Parent())
        tell(*parent);
}

std::vector<SceneObject*> Layout::ShownChildren() const
{
    std::vector<SceneObject*> shown;
    for (const auto& child : Object()->ChildList())
        if (child->IsActive())
            shown.push_back(child.get());
    return shown;
}

bool Layout::IsDue() const
{
    return m_changed || m_childrenVersion != Object()->ChildrenVersion() || m_size != Object()->Size();
}

void Layout::Run(const std::vector<Layout*>& layouts)
{
    // One layout may change the input of another, so they run repeatedly, contents before containers, until
    // nothing changes. Layouts that never settle are left as they are.
    constexpr int mostPasses = 8;
    std::vector<std::pair<int, Layout*>> due;
    for (int pass = 0; pass < mostPasses; ++pass) {
        due.clear();
        for (Layout* layout : layouts)
            if (layout->IsDue())
                due.emplace_back(-DepthOf(*layout->Object()), layout);
        if (due.empty())
            return;
        std::ranges::stable_sort(due, {}, &std::pair<int, Layout*>::first);
        for (auto [depth, layout] : due) {
            // The mark is cleared before arranging, so that one set meanwhile brings another pass.
            // Version and size are stored afterwards, so that the layout's own changes do not make
            // it due again.
            layout->m_changed = false;
            layout->Arrange();
            layout->m_childrenVersion = layout->Object()->ChildrenVersion();
            layout->m_size = layout->Object()->Size();
        }
    }
}

}
