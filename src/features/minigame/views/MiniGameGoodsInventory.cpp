/*
 * Shows the goods won so far and offers to claim them. The button works only during a climb in
 * progress with something won, and a click merely raises onMessagePromptOpen on the model.
 */
#include "features/minigame/views/MiniGameGoodsInventory.h"

namespace features::minigame {

REGISTER_COMPONENT(MiniGameGoodsInventory, m_goodsContainer, m_claimButton, m_clipGoodsUpdated, OnClaimClick)

void MiniGameGoodsInventory::OnModelSet()
{
    const auto updateGoods = [this] {
        UpdateGoods();
        // The sound belongs to onTierGoodsChanged alone; the first display and a full refresh stay
        // silent.
        PlayAudioClip(m_clipGoodsUpdated);
    };
    m_model->onTierGoodsChanged.Add(this, updateGoods);
    m_model->onRefreshModel.Add(this, &MiniGameGoodsInventory::UpdateGoods);
    m_model->onStateChanged.Add(this, &MiniGameGoodsInventory::UpdateButton);
    UpdateGoods();
}

void MiniGameGoodsInventory::UpdateGoods()
{
    FillRow(m_goodsContainer, m_model->TierGoods);
    // Needed here because the button also depends on whether TierGoods is empty.
    UpdateButton();
}

void MiniGameGoodsInventory::UpdateButton()
{
    m_claimButton->SetInteractable(m_model->IsIn(MiniGameModel::MINIGAME_STATE_IN_PROGRESS) &&
                                   !m_model->TierGoods.IsEmpty());
}

void MiniGameGoodsInventory::OnClaimClick()
{
    m_model->onMessagePromptOpen.Raise();
}

}
