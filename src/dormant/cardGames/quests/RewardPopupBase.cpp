/*
 * Joins two lists of goods and shows them in one panel, then leads back to the quest popup. Init
 * comes before Show, which otherwise leaves the panel without data.
 */
#include "dormant/cardGames/quests/RewardPopupBase.h"

#include "cardGames/quests/QuestsController.h"
#include "common/goods/GoodsListPanelsView.h"
#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(RewardPopupBase, m_goodsListPanelsView, m_claimButton, OnContinue)

void RewardPopupBase::Init(GoodsPointer mainGoodsList, GoodsPointer secondaryGoodsList)
{
    // Both pointers are dereferenced, so neither may be null.
    m_combinedGoodsList = std::make_shared<IMSGoodsList>(*mainGoodsList + *secondaryGoodsList);
}

void RewardPopupBase::Show(PopupManager* manager)
{
    // Set before the base class shows the popup, since this class plays its own entrance below.
    playIntroAnim = false;
    PopupBase::Show(manager);
    if (m_combinedGoodsList)
        m_goodsListPanelsView->SetData(m_combinedGoodsList, true, false, true);
    Get<motion::Animator>()->Play("Entrance 3");
}

void RewardPopupBase::OnContinue()
{
    // Blocks a second press while the popup closes.
    m_claimButton->SetInteractable(false);
    HideThis();
    QuestsController::Instance()->OpenQuestPopup();
}

}
