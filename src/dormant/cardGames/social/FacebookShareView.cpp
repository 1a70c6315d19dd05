/*
 * Ties a check box to a stored choice for one kind of share. InitFBShare must come first, as it
 * sets the id under which OnFBShare stores each change.
 */
#include "dormant/cardGames/social/FacebookShareView.h"

#include "common/platform/signIn/FacebookController.h"
#include "dormant/cardGames/services/OtherStoredValues.h"
#include "engine/ui/Toggle.h"

namespace cardGames {

REGISTER_COMPONENT(FacebookShareView, m_checkSign, m_toggleCheckIcon, OnFBShare)

void FacebookShareView::InitFBShare(const std::string& shareId)
{
    m_shareId = shareId;
    const bool canShare = FacebookController::Instance()->IsLoggedIn();
    const bool isOn = canShare && OtherStoredValues::IsFBShare(shareId);
    Object()->SetActive(canShare);
    // Set silently, so that the handler runs just once, through the direct call below.
    m_checkSign->SetSilently(isOn);
    OnFBShare(isOn);
}

void FacebookShareView::OnFBShare(bool selected)
{
    m_toggleCheckIcon->SetActive(selected);
    OtherStoredValues::SetFBShare(m_shareId, selected);
}

void FacebookShareView::Show()
{
    // Leaves the view as it is for a player who is not signed in.
    if (FacebookController::Instance()->IsLoggedIn())
        Object()->SetActive(true);
}

}
