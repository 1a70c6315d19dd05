/*
 * Shows the goods won so far in a row and keeps the claim button in step with them. A claim only
 * raises the model's prompt event, and MiniGameMessage then puts the question.
 */
#include "features/miniGame/views/MiniGameGoodsInventory.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameGoodsInventory, m_goodsContainer, m_claimButton, m_clipGoodsUpdated, OnClaim)

void MiniGameGoodsInventory::OnModelSet()
{
    // The clip belongs to a change of the goods. A model refresh and the first fill stay silent.
    const auto updateGoods = [this] {
        UpdateGoods();
        PlayAudioClip(m_clipGoodsUpdated);
    };
    m_model->OnTierGoodsChanged.Add(this, updateGoods);
    m_model->OnRefreshModel.Add(this, &MiniGameGoodsInventory::UpdateGoods);
    m_model->OnStateChanged.Add(this, &MiniGameGoodsInventory::UpdateButton);
    UpdateGoods();
}

void MiniGameGoodsInventory::UpdateGoods()
{
    FillRow(m_goodsContainer, m_model->tierGoods);
    UpdateButton();
}

void MiniGameGoodsInventory::UpdateButton()
{
    m_claimButton->SetInteractable(m_model->IsIn(MiniGameModel::minigameStateInProgress) &&
                                   !m_model->tierGoods.IsEmpty());
}

void MiniGameGoodsInventory::OnClaim()
{
    m_model->OnMessagePromptOpen.Raise(true);
}

}
