/*
 * Ties an overlay's life to its manager: Show stores the manager and the callback, HideThis passes
 * the request to the manager, and the manager takes the overlay off its list and calls Close.
 */
#include "cardGames/popups/OverlayBase.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(OverlayBase, HideThis)

void OverlayBase::Show(OverlaysManager* manager, OverlayClosedDelegate closeDelegate)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->BackButtonClicked.Add(this, &OverlayBase::OnBack);
    m_manager = manager;
    m_closeDelegate = std::move(closeDelegate);
}

void OverlayBase::OnDisabled()
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->BackButtonClicked.Remove(this, &OverlayBase::OnBack);
}

void OverlayBase::OverrideCloseDelegate(OverlayClosedDelegate newCloseDelegate)
{
    m_closeDelegate = std::move(newCloseDelegate);
}

void OverlayBase::Close()
{
    // The delegate is moved out before it runs, so a Close from inside the callback finds it empty
    // and can't run it again.
    if (const auto closed = std::exchange(m_closeDelegate, {}))
        engine::Guarded(&typeid(*this), "close delegate", closed);
    Object()->Destroy();
}

void OverlayBase::HideThis()
{
    if (m_manager)
        m_manager->HideOverlay(this);
}

}
