/*
 * Keeps a goods list until the popup is shown. Init must come before Show, which reads the list
 * once; OnClose and the button's handler both end in HideThis.
 */
#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows any list of goods, for those who lay out offers.
class IMSFakeGoodsPopup final : public PopupBase {
    COMPONENT(IMSFakeGoodsPopup)

public:
    void Init(GoodsPointer goodsList) { m_goodsList = std::move(goodsList); }
    void Show(PopupManager* manager) override;
    void OnCloseButton() { HideThis(); }
    void OnClose() override { OnCloseButton(); }

private:
    GoodsPointer m_goodsList;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
};

}
