/*
 * Hands the stored goods to the panels view on Show; without a list the panels get no data.
 */
#include "dormant/cardGames/marketing/offers/IMSFakeGoodsPopup.h"

#include "common/goods/GoodsListPanelsView.h"

namespace cardGames {

REGISTER_COMPONENT(IMSFakeGoodsPopup, m_goodsListPanelsView, OnCloseButton)

void IMSFakeGoodsPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (m_goodsList)
        m_goodsListPanelsView->SetData(m_goodsList, true, false, true);
}

}
