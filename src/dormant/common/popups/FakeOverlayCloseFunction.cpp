/*
 * Turns a click on its object into the closing of a popup. A linked popup gets the click through
 * its OnClose; without a link, PopupManager is told to hide a popup, after a warning in the log.
 */
#include "dormant/common/popups/FakeOverlayCloseFunction.h"

#include "common/base/Log.h"
#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(FakeOverlayCloseFunction, m_useUnsafe, m_popupBase)

void FakeOverlayCloseFunction::Setup(const Ref<PopupBase>& realPopup)
{
    if (!realPopup)
        LogError("There is no popup to close");
    m_popupBase = realPopup;
    // After Setup the flag is false only if a popup was linked. OnPointerClick relies on that when
    // it uses m_popupBase without a check.
    m_useUnsafe = !realPopup;
}

void FakeOverlayCloseFunction::OnPointerClick(const ui::PointerEventPointer&)
{
    if (!m_useUnsafe)
        return m_popupBase->OnClose();
    const auto parent = Object()->Parent();
    LogWarning("popup manager attempts to close UNSAFELY the popup " + (parent ? parent->Name() : "") +
               "or some parent of it");
    if (const auto manager = PopupManager::Instance())
        manager->HidePopup();
}

}
