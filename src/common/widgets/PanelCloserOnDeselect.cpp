/*
 * Selects the panel whenever it is enabled or the pointer crosses its border, so that a press
 * elsewhere takes the selection away and closes it.
 */
#include "common/widgets/PanelCloserOnDeselect.h"

#include "engine/scene/Members.h"
#include "engine/ui/Selection.h"

namespace common {

REGISTER_COMPONENT(PanelCloserOnDeselect, CloseAction)

void PanelCloserOnDeselect::OnEnabled()
{
    m_mouseIsOver = false; // a panel that is hidden under the pointer gets no exit event
    ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnPointerEnter(const ui::PointerEventPointer&)
{
    m_mouseIsOver = true;
    ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnPointerExit(const ui::PointerEventPointer&)
{
    m_mouseIsOver = false;
    ui::Selection::Select(Object());
}

void PanelCloserOnDeselect::OnDeselected()
{
    // Something inside the panel may have taken the selection, which must not close it.
    if (m_mouseIsOver)
        return;
    if (CloseAction.IsEmpty())
        Object()->SetActive(false);
    else
        CloseAction.Raise();
}

}
