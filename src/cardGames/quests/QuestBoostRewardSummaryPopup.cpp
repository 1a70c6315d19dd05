/*
 * Fills the goods panels when the popup is shown, so Init has to supply the list before Show.
 */
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"

#include "common/goods/GoodsListPanelsView.h"

namespace cardGames {

REGISTER_COMPONENT(QuestBoostRewardSummaryPopup, m_goodsListPanelsView, OnContinue)

void QuestBoostRewardSummaryPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (m_goodsList)
        m_goodsListPanelsView->SetData(m_goodsList, true, true, true);
}

}
