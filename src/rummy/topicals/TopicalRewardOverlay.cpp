/*
 * Presents the prize of a claimed chest and starts its flight when the player collects it. Init
 * has to come before Show, which passes the goods on to the panels. The button and Android's back
 * key both lead to CollectButton, which leaves the hiding to the flight's callback.
 */
#include "rummy/topicals/TopicalRewardOverlay.h"

#include "cardGames/rewards/PrizeFlight.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/services/AndroidBackButtonListener.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalRewardOverlay, m_goodsListPanelsView, m_chest, m_title, m_titleOfLast,
                   CollectButton)

void TopicalRewardOverlay::Init(const std::shared_ptr<const IMSGoodsList>& goods, BalanceHold won)
{
    m_goodsList = goods;
    m_won = std::move(won);
}

void TopicalRewardOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    m_goodsListPanelsView->SetData(m_goodsList);
    // The popup behind it stays open, because more chests may wait there.
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->Capture(this, [this] { CollectButton(); });
}

void TopicalRewardOverlay::ShowChest(SpritePointer chest, bool isLast)
{
    // Any chest but the last leaves the title as it is.
    m_chest->SetSprite(std::move(chest));
    if (isLast)
        m_title->SetText(m_titleOfLast);
}

void TopicalRewardOverlay::CollectButton()
{
    // The overlay is still there during the flight, so a second press must not start another.
    if (std::exchange(m_wasCollected, true))
        return;
    // The prize counts as taken from the press on, not from the end of the flight.
    if (const auto topicals = NewTopicalsController::Instance())
        topicals->isCurrentlyCollecting = false;
    // Other chests wait behind it.
    PrizeFlight::bonus.Fly(m_goodsListPanelsView->Object(), m_won, {this, &TopicalRewardOverlay::HideThis});
}

}
