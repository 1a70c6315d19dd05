#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "common/goods/IMSGoodsList.h"
#include "foundation/BalanceHold.h"

namespace common {
class GoodsListPanelsView;
}

namespace rummy {

// The prize of a chest, which the player owns already. The button lets its coins fly to the header.
class TopicalRewardOverlay final : public OverlayBase {
    COMPONENT(TopicalRewardOverlay)

public:
    void Init(const std::shared_ptr<const IMSGoodsList>& goods, BalanceHold won);
    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;
    // The picture of the open chest, and whether it was the event's last one.
    void ShowChest(SpritePointer chest, bool isLast);
    void CollectButton();

private:
    std::shared_ptr<const IMSGoodsList> m_goodsList;
    BalanceHold m_won;
    bool m_wasCollected = false;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
    Ref<ui::Image> m_chest;
    Ref<ui::LabelBase> m_title;
    std::string m_titleOfLast;
};

}
