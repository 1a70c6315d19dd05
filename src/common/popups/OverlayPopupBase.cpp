/*
 * Shows a popup at full opacity at once, calls onShow after the base class has shown it, and hides
 * it on a click.
 */
#include "common/popups/OverlayPopupBase.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(OverlayPopupBase, clickToClose, OnClick)

void OverlayPopupBase::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (onShow)
        onShow();
}

void OverlayPopupBase::PlayOpenAnimation()
{
    UpdatePopupAlpha(1);
}

void OverlayPopupBase::OnPointerClick(const ui::PointerEventPointer&)
{
    if (clickToClose)
        OnClick();
}

// Pointer clicks end here too, so an override changes both ways in. clickToClose holds back only
// the pointer clicks, not a direct call.
void OverlayPopupBase::OnClick()
{
    HideThis();
}

}
