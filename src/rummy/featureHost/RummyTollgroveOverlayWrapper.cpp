/*
 * Hosts a feature's content as a popup and reports the back button and its own end through events.
 * A close that comes while the popup is closing or behind another one is remembered, and the next
 * Show then hides it at once.
 */
#include "rummy/featureHost/RummyTollgroveOverlayWrapper.h"

#include "common/popups/PopupManager.h"

namespace rummy {

REGISTER_COMPONENT(RummyTollgroveOverlayWrapper, OnBack)

void RummyTollgroveOverlayWrapper::AddContent(const TemplatePointer& content)
{
    m_content = content->Make(Object());
}

void RummyTollgroveOverlayWrapper::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (m_hasLeft)
        HideThis();
}

void RummyTollgroveOverlayWrapper::Close()
{
    m_hasLeft = IsClosing() || !IsInFront();
    PopupBase::Close();
}

void RummyTollgroveOverlayWrapper::OnBack()
{
    // Without a listener, the button closes the popup itself.
    if (BackClicked.IsEmpty())
        HideThis();
    else
        BackClicked.Raise();
}

// A feature has nothing left to do when the game itself ends.
void RummyTollgroveOverlayWrapper::OnDestroyed()
{
    if (PopupManager::Instance())
        Closed.Raise();
}

}
