/*
 * Remembers the place and the open popup at construction and compares them with the present ones
 * when an answer arrives, to run it at once or hand it to the manager as Prize news.
 */
#include "common/popups/PlaceOfClick.h"

#include "common/popups/PopupManager.h"

namespace common {

PlaceOfClick::PlaceOfClick()
    : m_place(PopupManager::Instance()->PlaceOfPlayer()), m_popup(PopupManager::Instance()->GetOpenPopup())
{
}

bool PlaceOfClick::IsLeft() const
{
    const auto popups = PopupManager::Instance();
    if (m_place.empty() || popups->PlaceOfPlayer() != m_place || popups->IsSessionLost())
        return true;
    if (!m_popup)
        return false;
    const auto open = popups->GetOpenPopup();
    if (open && open == *m_popup) // also while it closes, which may have been the click
        return false;
    // A count above 1 means that a request already waits to come next.
    if (!open || open->IsClosing())
        return popups->ActivePopupCount() > 1;
    return !*m_popup || popups->GetBasePopup() != *m_popup;
}

void PlaceOfClick::Answer(const Callback<>& show, BalanceHold credited) const
{
    if (!IsLeft())
        return show();
    credited.Release();
    PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, show);
}

}
