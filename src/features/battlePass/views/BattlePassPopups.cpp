/*
 * Fills two popups from the season's controller once their lounge has loaded. The offer shows the
 * price and, where its template has the parts, what the steps reached so far would bring. The end
 * popup shows leftover goods and coins, and its clicks lead through the chest's animation to the
 * collection. Both take their data from m_controller and fill rows through its feature.
 */
#include "features/battlePass/views/BattlePassPopups.h"

#include "foundation/Wording.h"

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassOfferPopup, m_buttonText, m_stepCountText, m_freeRewardContainer,
                   m_passRewardsContainer, m_lockedHolder, OnClose, OnBuy)
REGISTER_COMPONENT(PassEndedPopup, m_animator, m_logoImage, m_passRewardsContainer, m_chest, m_coinsText,
                   m_chestDrop, m_chestOpen, OnClick)

// --- the offers

void BattlePassOfferPopup::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    const auto model = m_controller->Model();
    const auto showPrice = [this] { m_buttonText->SetText(m_controller->PassPrice()); };
    showPrice();
    // The price is written at once and again after each plan change, so the button doesn't keep an
    // old one.
    m_controller->OnPlanChanged.Add(this, showPrice);
    // The stage may lie beyond the last paid step: at stage 32 of 30 steps this gives 30, which
    // keeps the loop below inside the row.
    const int reached = std::min(model->currentStage, int(model->StepsOf(Tier::Premium1).size()));
    if (m_stepCountText)
        m_stepCountText->SetText(wording::Count(reached, "step"));
    if (m_freeRewardContainer)
        m_controller->BaseFeature()->FillRow(m_freeRewardContainer, m_controller->CollectedPrize());
    // Steps without a prize make no holder.
    for (int i = 0; i < reached && m_passRewardsContainer; ++i)
        if (const auto& prize = model->StepsOf(Tier::Premium1)[size_t(i)].prize; !prize.IsEmpty())
            m_controller->BaseFeature()->FillRow(m_lockedHolder->Make(m_passRewardsContainer)->Need("Goods"),
                                                 prize);
}

// --- the season's end

void PassEndedPopup::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    const BattlePassLeftovers& left = m_controller->Leftovers();
    m_controller->BaseFeature()->FillRow(m_passRewardsContainer, left.oldGoods);
    m_coinsText->Object()->SetActive(left.awardedVault > 0);
    m_coinsText->SetText(wording::ShortCoins(left.awardedVault));
    m_controller->BaseFeature()->Host().sounds->PlayAudioClip(m_chestDrop, false);
}

void PassEndedPopup::ShowLogo(const SpritePointer& logo)
{
    m_logoImage->SetSprite(logo);
    m_logoImage->Object()->SetActive(true);
}

void PassEndedPopup::OnClick()
{
    // The animator's state decides what a click means. In any state but these two it does nothing,
    // so an early click can't skip the chest.
    if (m_animator->CurrentState() == "Chest Entrance") {
        m_controller->BaseFeature()->Host().sounds->PlayAudioClip(m_chestOpen, false);
        m_animator->SetTrigger("Next");
    } else if (m_animator->CurrentState() == "ChestFadeOut") {
        m_controller->CollectLeftovers(m_chest);
    }
}

}
