/*
 * Holds the goods between Init and Show, so Init has to be called first. BUTTON_Close and the
 * overridden CloseButtonClicked take the same way out, through HideThis.
 */
#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows any list of goods, for those who lay out offers.
class IMSUtils_FakeGoodsPopup final : public PopupBase {
    COMPONENT(IMSUtils_FakeGoodsPopup)

public:
    void Init(GoodsPointer goodsList) { m_goodsList = std::move(goodsList); }
    void Show(PopupManager* manager) override;
    void BUTTON_Close() { HideThis(); }
    void CloseButtonClicked() override { BUTTON_Close(); }

private:
    GoodsPointer m_goodsList;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
};

}
