/*
 * Combines the effects of nested groups in two ways. For drawing and input, Surround folds each
 * group's values into those inherited from above. For questions about a single object, AllAbove
 * walks up through its ancestors' groups.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/scene/Members.h"
#include "engine/ui/Control.h"

namespace engine::ui {

REGISTER_COMPONENT(CanvasGroup, m_alpha, m_tint, m_grey, m_interactable, m_input, m_ignoreParents)

void CanvasGroup::SetAlpha(float alpha)
{
    if (m_alpha == alpha)
        return;
    m_alpha = alpha;
    Object()->MarkChanged();
}

void CanvasGroup::SetTint(Colour tint)
{
    if (std::exchange(m_tint, tint) != tint)
        Object()->MarkChanged();
}

void CanvasGroup::SetGrey(bool grey)
{
    if (std::exchange(m_grey, grey) != grey)
        Object()->MarkChanged();
}

void CanvasGroup::SetInteractable(bool interactable)
{
    if (m_interactable == interactable)
        return;
    m_interactable = interactable;
    // Interactability changes how controls look, not the values that Surround passes on, so the
    // controls are told directly.
    UpdateControls();
}

void CanvasGroup::SetIgnoresParents(bool ignores)
{
    if (m_ignoreParents == ignores)
        return;
    m_ignoreParents = ignores;
    UpdateControls();
    Object()->MarkChanged();
}

void CanvasGroup::UpdateControls()
{
    for (const auto& control : Object()->GetAllBelow<Control>())
        control->UpdateLook();
}

void CanvasGroup::Surround(Surroundings& around) const
{
    // Discards what the ancestors contributed before this group's own values are applied, so the
    // group itself still counts.
    if (m_ignoreParents) {
        around.alpha = 1;
        around.tint = {};
        around.grey = false;
        around.takesInput = true;
    }
    // Nested fades multiply: 0.5 inside 0.5 draws at 0.25.
    around.alpha *= m_alpha;
    around.tint = around.tint * m_tint;
    around.grey = around.grey || m_grey;
    around.takesInput = around.takesInput && m_input;
}

template <class Predicate>
bool CanvasGroup::AllAbove(const SceneObject& object, Predicate holds)
{
    for (auto group = object.GetAbove<CanvasGroup>(); group;) {
        // A disabled group is passed over entirely, so its setting to ignore parents does not end
        // the walk either.
        if (group->IsEnabled()) {
            if (!holds(*group))
                return false;
            if (group->m_ignoreParents)
                return true;
        }
        // Continues from the parent, so that the same group is not found again.
        const auto parent = group->Object()->Parent();
        group = parent ? parent->GetAbove<CanvasGroup>() : nullptr;
    }
    return true;
}

bool CanvasGroup::AllowUse(const SceneObject& object)
{
    return AllAbove(object, [](const CanvasGroup& group) { return group.m_interactable; });
}

bool CanvasGroup::Shows(const SceneObject& object)
{
    constexpr float hardlyVisible = 0.1F;
    // Each group is compared by its own alpha, not by the product of them all.
    return AllAbove(object, [](const CanvasGroup& group) { return group.m_alpha > hardlyVisible; });
}

}
