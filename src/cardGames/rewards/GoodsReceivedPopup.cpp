#include "cardGames/rewards/GoodsReceivedPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/store/PurchaseController.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

REGISTER_COMPONENT(GoodsReceivedPopup, m_goods, m_title, m_okButton, OnClick)

void GoodsReceivedPopup::Init(const BalanceHold& credited, const Goods& goods, bool isRecovery,
                              const Title& title)
{
    m_credited = credited;
    if (IsGameSceneActive())
        PopupManager::Instance()->RemovePopups<GoodsReceivedPopup>();
    if (const auto purchases = PurchaseController::Instance())
        purchases->lastGoodsList.clear();
    PlaySoundFor(*goods);
    m_goods->SetData(goods, true, true, false);
    if (isRecovery)
        m_title->SetText("Your purchase is here");
    else if (title)
        m_title->SetText(*title);
}

void GoodsReceivedPopup::OnEnterAnimDone()
{
    BonusPopup::OnEnterAnimDone();
    // Nothing is left to fly when the popup comes back from behind another.
    PrizeFlight::purchase.Fly(m_coinsEmitter, m_credited, {this, &GoodsReceivedPopup::ShowOkButton});
}

}
