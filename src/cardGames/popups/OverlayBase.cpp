#include "cardGames/popups/OverlayBase.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(OverlayBase, HideThis)

void OverlayBase::Show(OverlaysManager* manager, OverlayClosedDelegate close_delegate)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Add(this, &OverlayBase::OnBackButtonClicked);
    m_manager = manager;
    m_close_delegate = std::move(close_delegate);
}

void OverlayBase::OnDisabled()
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Remove(this, &OverlayBase::OnBackButtonClicked);
}

void OverlayBase::OverrideCloseDelegate(OverlayClosedDelegate new_close_delegate)
{
    m_close_delegate = std::move(new_close_delegate);
}

void OverlayBase::Close()
{
    if (const auto closed = std::exchange(m_close_delegate, {}))
        engine::Guarded(&typeid(*this), "close delegate", closed);
    Object()->Destroy();
}

void OverlayBase::HideThis()
{
    if (m_manager)
        m_manager->HideOverlay(this);
}

}
