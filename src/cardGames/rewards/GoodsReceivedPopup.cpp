#include "cardGames/rewards/GoodsReceivedPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/rewards/PurchaseWatch.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "engine/core/Jobs.h"

namespace cardGames {

REGISTER_COMPONENT(GoodsReceivedPopup, m_goods, m_title, m_okButton, OnClick)

void GoodsReceivedPopup::Open(std::optional<PopupManager::AddMode> mode, const BalanceHold& credited,
                              const Goods& goods, bool isRecovery, const PopupClosedDelegate& closed,
                              const Title& title)
{
    if (IsShownByMiniGame(*goods))
        return;
    if (goods->mgap && !isRecovery)
        LogError("MGAP purchase found but no IMS MGAP popup exists!");
    if (PurchaseWatch::IsOn() && !isRecovery)
        return engine::Post(closed);
    const auto popups = PopupManager::Instance();
    if (popups->IsSessionLost()) { // The new login cancels all but the news.
        mode = PopupManager::AddMode::Prize;
        BalanceHold(credited).Release();
    }
    popups->Show<GoodsReceivedPopup>(mode, closed, credited, goods, isRecovery, title);
}

void GoodsReceivedPopup::Tell(BalanceHold credited)
{
    const auto popups = PopupManager::Instance();
    const std::any held = credited.TakeAll().OtherGoods(); // The header doesn't wait for the news.
    const auto* goods = std::any_cast<GoodsPointer>(&held);
    if (goods && !(*goods)->IsEmpty())
        popups->Show<GoodsReceivedPopup>(PopupManager::AddMode::Prize, {}, BalanceHold(), Goods(*goods),
                                         false, Title("This has arrived"));
}

// Only a purchase of coins raises the marketing event that opens the offer, and each event does so once.
bool GoodsReceivedPopup::IsShownByMiniGame(const IMSGoodsList& goods)
{
    const auto marketing = IMSController::Instance();
    return goods.mgap && goods.CoinsValue() > 0 && marketing &&
           marketing->DoesEventHaveTemplateID(IMSController::SuccessDeposit, IMSController::imsMgapTemplate);
}

void GoodsReceivedPopup::Init(const BalanceHold& credited, const Goods& goods, bool isRecovery,
                              const Title& title)
{
    mustBeRead = true;
    m_credited = credited;
    // The results go on when the popups that they have queued are closed.
    if (IsGameSceneActive() && !OverlaysManager::Instance()->IsOverlayShown())
        PopupManager::Instance()->RemovePopups<GoodsReceivedPopup>();
    Shown.Raise();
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

// It may come back much later, as news. The header doesn't wait for that.
void GoodsReceivedPopup::Close()
{
    m_credited.Release();
    BonusPopup::Close();
}

}
