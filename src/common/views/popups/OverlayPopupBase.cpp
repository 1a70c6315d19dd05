/*
 * Runs a popup that appears at once instead of fading in and can close on a click. The click and
 * the button share one way out, ButtonClicked.
 */
#include "common/views/popups/OverlayPopupBase.h"

#include "engine/scene/Members.h"

namespace common::views::popups {

REGISTER_COMPONENT(OverlayPopupBase)

void OverlayPopupBase::Describe(engine::Members<OverlayPopupBase>& members)
{
    members.Field("clickToClose", &OverlayPopupBase::clickToClose)
        .Operation("ButtonClicked", &OverlayPopupBase::ButtonClicked);
}

void OverlayPopupBase::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Called after the base has done its part of showing; the callback may be left empty.
    if (OnShow)
        OnShow();
}

void OverlayPopupBase::PlayOpenAnimation()
{
    UpdatePopupAlpha(1);
}

void OverlayPopupBase::OnPointerClick(const engine::ui::PointerEventPointer&)
{
    if (clickToClose)
        ButtonClicked();
}

void OverlayPopupBase::ButtonClicked()
{
    HideThis();
}

}
