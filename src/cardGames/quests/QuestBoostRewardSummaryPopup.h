#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Sums up the prizes that a completed boost quest still has to pay. The popup that follows pays them.
class QuestBoostRewardSummaryPopup final : public PopupBase {
    COMPONENT(QuestBoostRewardSummaryPopup)

public:
    void Init(GoodsPointer goodsList) { m_goodsList = std::move(goodsList); }
    void Show(PopupManager* manager) override;
    void OnContinue() { HideThis(); }

private:
    GoodsPointer m_goodsList;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
};

}
