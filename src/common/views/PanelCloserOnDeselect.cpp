/*
 * Keeps its panel selected while it is in use and closes it when the selection is lost with the
 * pointer outside. The pointer calls maintain the flag that OnDeselected reads.
 */
#include "common/views/PanelCloserOnDeselect.h"

#include "engine/scene/Members.h"
#include "engine/ui/Selection.h"

namespace common::views {

REGISTER_COMPONENT(PanelCloserOnDeselect)

void PanelCloserOnDeselect::Describe(engine::Members<PanelCloserOnDeselect>& members)
{
    members.Event("close", &PanelCloserOnDeselect::CloseAction);
}

void PanelCloserOnDeselect::OnEnabled()
{
    mouseIsOver = false; // nobody tells a panel that is hidden under the pointer
    engine::ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnPointerEnter(const engine::ui::PointerEventPointer&)
{
    mouseIsOver = true;
    engine::ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnPointerExit(const engine::ui::PointerEventPointer&)
{
    mouseIsOver = false;
    // Selected again on leaving, so that a later press elsewhere still deselects the panel.
    engine::ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnDeselected()
{
    // A press on something inside the panel can take the selection too, and must not close it.
    if (mouseIsOver)
        return;
    if (CloseAction.IsEmpty())
        Object()->SetActive(false);
    else
        CloseAction.Raise();
}

}
