#include "rummy/topicals/TopicalRewardOverlay.h"

#include "cardGames/rewards/CoinFlight.h"
#include "common/goods/GoodsListPanelsView.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalRewardOverlay, m_goodsListPanelsView, CollectButton)

void TopicalRewardOverlay::Init(const std::shared_ptr<const IMSGoodsList>& goods, BalanceHold won)
{
    m_goodsList = goods;
    m_won = std::move(won);
}

void TopicalRewardOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    m_goodsListPanelsView->SetData(m_goodsList);
}

void TopicalRewardOverlay::CollectButton()
{
    if (std::exchange(m_wasCollected, true))
        return;
    if (const auto topicals = NewTopicalsController::Instance())
        topicals->isCurrentlyCollecting = false;
    CoinFlight::Standard.Fly(m_goodsListPanelsView->Object(), m_won, {this, &TopicalRewardOverlay::HideThis});
}

}
