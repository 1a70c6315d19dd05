#include "dormant/cardGames/social/FacebookShareView.h"

#include "cardGames/services/CardGamesStateController.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/ui/Toggle.h"

namespace cardGames {

REGISTER_COMPONENT(FacebookShareView, m_checkSign, m_toggleCheckIcon, BT_FB_Share)

void FacebookShareView::InitFBShare(const std::string& share_id)
{
    m_shareId = share_id;
    const bool canShare = FacebookController::Instance()->IsLoggedIn();
    const bool isOn = canShare && CardGamesStateController::Instance()->IsFBShare(share_id);
    Object()->SetActive(canShare);
    m_checkSign->SetSilently(isOn);
    BT_FB_Share(isOn);
}

void FacebookShareView::BT_FB_Share(bool selected)
{
    m_toggleCheckIcon->SetActive(selected);
    CardGamesStateController::Instance()->SetFBShare(m_shareId, selected);
}

void FacebookShareView::Show()
{
    if (FacebookController::Instance()->IsLoggedIn())
        Object()->SetActive(true);
}

}
