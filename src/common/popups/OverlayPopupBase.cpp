#include "common/popups/OverlayPopupBase.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(OverlayPopupBase, clickToClose, ButtonClicked)

void OverlayPopupBase::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (OnShow)
        OnShow();
}

void OverlayPopupBase::PlayOpenAnimation()
{
    UpdatePopupAlpha(1);
}

void OverlayPopupBase::OnPointerClick(const ui::PointerEventPointer&)
{
    if (clickToClose)
        ButtonClicked();
}

void OverlayPopupBase::ButtonClicked()
{
    HideThis();
}

}
