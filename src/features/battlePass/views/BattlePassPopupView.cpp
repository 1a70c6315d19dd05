/*
 * Connects the season's screen, its vault, the guide for the first prize and the celebration of a
 * bought pass to the model and the controller. The screen and the vault refresh on the model's
 * events. The vault first shows the coins that the player has already seen, and UpdateVault counts
 * up to the present amount. The guide holds the ladder at its first step until a prize is
 * collected, an error arrives or the player leaves, and then lets the drover walk.
 */
#include "features/battlePass/views/BattlePassPopupView.h"

#include "foundation/Wording.h"

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassPopupView, m_backgroundImage, m_logoImage, m_activateButton, m_paidLockAnimator,
                   OnClose, OnActivate)
REGISTER_COMPONENT(BattlePassFinalStageContainer, m_vault, m_passChestTrail, m_clipVaultTrail,
                   m_inProgressContainer, m_inProgressLockedText, m_openingText, m_vaultViewContainer, m_fill,
                   m_collectedText, m_collectToEarnText, m_fillingLockedText, m_lock, UpdateVault, OnActivate)
REGISTER_COMPONENT(BattlePassFTUE, m_animator, m_bubble, m_ladder, Leave, TurnFtueOff)
REGISTER_COMPONENT(PassUnlockedPopup, m_clipPurchase1, PlayUnlockSound, OnAnimationEnded)

// --- the screen

void BattlePassPopupView::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    const auto model = m_controller->Model();
    // Without a picture from the model, the image keeps the one it has.
    if (model->popupBackground)
        m_backgroundImage->SetSprite(model->popupBackground);
    if (model->popupLogo)
        m_logoImage->SetSprite(model->popupLogo);
    model->OnRefreshModel.Add(this, &BattlePassPopupView::RefreshView);
    model->OnUnlockedAnimationDone.Add(this, [this] { m_paidLockAnimator->Play("unlock", 0); });
    RefreshView();
}

void BattlePassPopupView::RefreshView()
{
    m_paidLockAnimator->Object()->SetActive(m_controller->Model()->IsPassInReach());
    m_activateButton->SetActive(m_controller->IsPopupEligibleToOpen());
    m_paidLockAnimator->Play(m_controller->IsPassUnlocked() ? "open" : "locked");
}

// --- the vault

void BattlePassFinalStageContainer::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &BattlePassFinalStageContainer::RefreshView);
    m_model->OnUnlockedAnimationDone.Add(this, &BattlePassFinalStageContainer::RefreshView);
    RefreshView();
}

void BattlePassFinalStageContainer::RefreshView()
{
    // A vault without a filling threshold, or with a pass out of reach, is hidden in all its
    // parts.
    for (const auto& part : m_vault)
        part->SetActive(m_model->HasVault());
    // A server may lock it for those without the pass, and count what it holds all the same.
    const bool isOpen =
        m_model->FillsVault() || (m_model->HasVault() && m_model->currentStage >= m_model->StepCount());
    const bool isOwned = m_controller->IsPassUnlocked();
    m_inProgressContainer->SetActive(!isOpen);
    m_inProgressLockedText->SetActive(!isOwned);
    m_vaultViewContainer->SetActive(isOpen);
    m_lock->SetActive(!isOwned);
    TollgroveBaseFeature::LocaliseText(m_openingText, {std::to_string(m_model->StepCount())});
    if (!isOpen)
        return;

    TollgroveBaseFeature::LocaliseText(
        m_collectToEarnText,
        {std::to_string(m_model->vaultBulkThreshold), wording::ShortAmount(m_model->vaultBulkCoinsPrize)});
    // The invitation to collect more ends at the vault's limit, and those without the pass see the
    // locked text instead.
    m_collectToEarnText->Object()->SetActive(isOwned && !m_model->IsMaxReached());
    m_fillingLockedText->SetActive(!isOwned);
    // With 3 fillings seen, 5 completed and 1000 coins for each, this shows 3000, and UpdateVault
    // later counts from 3000 to 5000.
    const int64_t seen = m_model->oldVaultBulk * m_model->vaultBulkCoinsPrize;
    ShowCoins(seen, seen);
    // A refresh during the deposit must not start the trail and its sound again.
    if (m_model->vaultCompletedBulk > m_model->oldVaultBulk &&
        m_passChestTrail->CurrentState() != "deposit") {
        m_passChestTrail->Play("deposit", 0);
        PlayAudioClip(m_clipVaultTrail);
    }
}

void BattlePassFinalStageContainer::UpdateVault()
{
    // Read before StoreVault, so that the count starts at the old amount whatever that call
    // changes in the model.
    const int64_t seen = m_model->oldVaultBulk * m_model->vaultBulkCoinsPrize;
    m_controller->StoreVault();
    ShowCoins(seen, m_model->VaultCoins());
}

void BattlePassFinalStageContainer::ShowCoins(int64_t from, int64_t to)
{
    constexpr double fillSpeed = 0.8; // seconds
    // Without a limit this is 0, which hides the bar and avoids a division by zero. With a limit
    // of 20000, 5000 coins fill a quarter.
    const int64_t most = m_model->MaxCoins();
    m_fill->Object()->Parent()->SetActive(most > 0);
    if (most > 0)
        motion::Fill(m_fill->Object(), float(double(to) / double(most)), fillSpeed);
    TollgroveBaseFeature::CountNumbers(m_collectedText, from, to, fillSpeed, "<sprite=coin> ");
}

// --- the guide

void BattlePassFTUE::Show()
{
    // The guide appears only if the first free prize can be collected now; an empty ladder has no
    // reward to point at.
    const auto reward = m_ladder->FirstReward();
    if (!reward || !reward->IsCollectable())
        return;
    m_ladder->HoldAtFirstStep(true);
    Object()->SetActive(true);
    m_reward = FeatureUtils::PullUIForFtue(reward->Object());
    // A failed collection must end the guide too, or the ladder would stay held.
    m_controller->OnPrizesCollected.Add(this, &BattlePassFTUE::Leave);
    m_controller->OnErrorMessage.Add(this, [this](const auto&, const auto&) { Leave(); });
}

void BattlePassFTUE::OnFrame()
{
    // Follows the reward frame by frame, as its place can change while the guide is open.
    if (const auto reward = m_ladder->FirstReward())
        m_bubble->SetPosition(reward->Object()->Position());
}

void BattlePassFTUE::Leave()
{
    // Several events can lead here. The first call clears m_reward, and later ones return without
    // setting the trigger again.
    if (!std::exchange(m_reward, nullptr))
        return;
    m_animator->SetTrigger("Collected");
    // Letting go starts the arrival that was held back.
    m_ladder->HoldAtFirstStep(false);
}

// --- the celebration

void PassUnlockedPopup::OnAnimationEnded()
{
    // The popup is hidden before the controller ends the celebration, so it no longer covers what
    // follows.
    Object()->SetActive(false);
    m_controller->EndCelebration();
}

}
