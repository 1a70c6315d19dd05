/*
 * Fills the panels view from the stored list when the popup is shown, and skips that if the list
 * is null.
 */
#include "dormant/cardGames/marketing/offers/IMSUtils_FakeGoodsPopup.h"

#include "common/goods/GoodsListPanelsView.h"

namespace cardGames {

REGISTER_COMPONENT(IMSUtils_FakeGoodsPopup, m_goodsListPanelsView, BUTTON_Close)

void IMSUtils_FakeGoodsPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (m_goodsList)
        m_goodsListPanelsView->SetData(m_goodsList, true, false, true);
}

}
