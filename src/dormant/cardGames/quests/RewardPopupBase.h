#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows both parts of a stage's prize as one list of goods, which have been credited already.
class RewardPopupBase final : public PopupBase {
    COMPONENT(RewardPopupBase)

public:
    void Init(GoodsPointer mainGoodsList, GoodsPointer secondaryGoodsList);
    void Show(PopupManager* manager) override;
    void OnContinue();
    void OnBack() override { OnContinue(); }

private:
    GoodsPointer m_combinedGoodsList;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
    Ref<ui::Button> m_claimButton;
};

}
