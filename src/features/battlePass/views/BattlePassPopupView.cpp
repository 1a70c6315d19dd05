#include "features/battlePass/views/BattlePassPopupView.h"

#include "engine/scene/Screen.h"
#include "features/framework/goods/GoodKinds.h"
#include "foundation/Wording.h"

#include <ranges>

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassCollectedView, m_coins, m_rows, OnContinue)
REGISTER_COMPONENT(BattlePassPopupView, m_occasion, m_collected, m_backgroundImage, m_logoImage,
                   m_activateButton, m_paidLockAnimator, m_collectAll, m_explanation, m_explanationText,
                   m_crowns, m_textOfCrowns, m_notForSale, m_textWithoutSale, OnClose, OnActivate,
                   OnCollectAll, ExplainCrowns)
REGISTER_COMPONENT(BattlePassFinalStageContainer, m_vault, m_passChestTrail, m_clipVaultTrail,
                   m_inProgressContainer, m_inProgressLockedText, m_openingText, m_vaultViewContainer, m_fill,
                   m_collectedText, m_collectToEarnText, m_fillingLockedText, m_lock, UpdateVault, OnActivate)
REGISTER_COMPONENT(BattlePassFTUE, m_animator, m_bubble, m_ladder, Leave, TurnFtueOff)
REGISTER_COMPONENT(PassUnlockedPopup, m_clipPurchase1, PlayUnlockSound, OnAnimationEnded)

// --- several prizes

namespace {

constexpr float heightWithTray = 620; // of the panel
constexpr float heightWithCoins = 330;

}

Task<> BattlePassCollectedView::Show(TollgroveGoodsList prizes, foundation::BalanceHold credited)
{
    m_coins->SetText(wording::Coins(GetGoodsCoinsValue(prizes)));
    m_coins->Object()->SetActive(GetGoodsCoinsValue(prizes) > 0);
    prizes.ClearGoodsOfType(GoodCoins::goodsCode);
    const bool hasGoods = !prizes.IsEmpty();
    Need("Panel/Tray")->SetActive(hasGoods);
    Need("Panel")->SetHeight(hasGoods ? heightWithTray : heightWithCoins);
    const size_t perRow = (prizes.goods.size() + m_rows.size() - 1) / m_rows.size();
    for (size_t i = 0; i < m_rows.size(); ++i) {
        const auto row = prizes.goods | std::views::drop(i * perRow) | std::views::take(perRow);
        m_rows[i]->SetActive(!row.empty());
        FillRow(m_rows[i], {.goods = {row.begin(), row.end()}});
    }
    Object()->SetActive(true);
    // What else has been won is in the list, and need not fly to the lobby behind the screen.
    const auto flight = m_controller->BaseFeature()->Host().goods->FlyGoods(
        credited.Split(credited.Coins(), credited.Gems()), m_coins->Object());
    const auto hasGoneOn = [this] { return !Object()->IsActive(); };
    co_await engine::Until(hasGoneOn);
}

Task<> BattlePassPopupView::ShowCollected(TollgroveGoodsList prizes, foundation::BalanceHold credited)
{
    return m_collected->Show(std::move(prizes), std::move(credited));
}

// --- the screen

void BattlePassPopupView::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    const auto model = m_controller->Model();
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
    const bool isForSale = m_controller->IsPopupEligibleToOpen();
    m_activateButton->SetActive(isForSale);
    m_notForSale->SetActive(!isForSale && !m_controller->Model()->HasEligiblePaidPlan());
    m_paidLockAnimator->Play(m_controller->IsPassUnlocked() ? "open" : "locked");
    // Even a single prize may be out of sight.
    m_collectAll->SetActive(m_controller->Model()->UncollectedSteps() > 0);
}

void BattlePassPopupView::OfferPass(const Ref<SceneObject>& touched)
{
    if (m_controller->IsPopupEligibleToOpen())
        m_controller->Activate();
    else if (!m_controller->Model()->HasEligiblePaidPlan())
        Explain(touched, m_textWithoutSale);
}

// --- the explanations

void BattlePassPopupView::Explain(const Ref<SceneObject>& what, const std::string& text)
{
    m_explanationText->SetText(text);
    m_explanation->SetActive(true);
    constexpr float margin = 20;
    const float heightBelow = 1.5F * m_explanation->Height() + margin;
    const bool fitsBelow = engine::Screen::BoundsOf(*what).Centre().y > heightBelow;
    m_explanation->SetPivot({0.5F, fitsBelow ? 1.5F : -0.5F});
    m_explanation->SetPosition(what->Position());
    // It stays on the screen beside the first and the last steps.
    const Rect bounds = engine::Screen::BoundsOf(*m_explanation);
    const float width = engine::Screen::Size().x;
    const float excess = std::max(0.F, bounds.Right() + margin - width) - std::max(0.F, margin - bounds.x);
    m_explanation->SetAnchoredPosition(m_explanation->AnchoredPosition() - Vector2{excess, 0});
    m_explaining.Stop();
    m_explaining = ShowExplanation();
}

Routine BattlePassPopupView::ShowExplanation()
{
    constexpr double readingTime = 4;
    co_await motion::Fade(m_explanation, 1, 0.15).From(0);
    co_await engine::RealSeconds(readingTime);
    co_await motion::Fade(m_explanation, 0, 0.25);
    m_explanation->SetActive(false);
}

void BattlePassPopupView::ExplainCrowns()
{
    Explain(m_crowns, m_textOfCrowns);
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
    for (const auto& part : m_vault)
        part->SetActive(m_model->HasVault());
    const bool isOpen = m_model->FillsVault();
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
    m_collectToEarnText->Object()->SetActive(isOwned && !m_model->IsMaxReached());
    m_fillingLockedText->SetActive(!isOwned);
    const int64_t seen = m_model->oldVaultBulk * m_model->vaultBulkCoinsPrize;
    ShowCoins(seen, seen);
    if (m_model->vaultCompletedBulk > m_model->oldVaultBulk &&
        m_passChestTrail->CurrentState() != "deposit") {
        m_passChestTrail->Play("deposit", 0);
        PlayAudioClip(m_clipVaultTrail);
    }
}

void BattlePassFinalStageContainer::UpdateVault()
{
    const int64_t seen = m_model->oldVaultBulk * m_model->vaultBulkCoinsPrize;
    m_controller->StoreVault();
    ShowCoins(seen, m_model->VaultCoins());
}

void BattlePassFinalStageContainer::ShowCoins(int64_t from, int64_t to)
{
    constexpr double fillSpeed = 0.8; // seconds
    const int64_t most = m_model->MaxCoins();
    m_fill->Object()->Parent()->SetActive(most > 0);
    if (most > 0)
        motion::Fill(m_fill->Object(), float(double(to) / double(most)), fillSpeed);
    TollgroveBaseFeature::CountNumbers(m_collectedText, from, to, fillSpeed, "<sprite=coin> ");
}

// --- the guide

void BattlePassFTUE::Show()
{
    const auto reward = m_ladder->FirstReward();
    if (!reward || !reward->IsCollectable())
        return;
    m_ladder->HoldAtFirstStep(true);
    Object()->SetActive(true);
    m_reward = FeatureUtils::PullUIForFtue(reward->Object());
    m_controller->OnPrizesCollected.Add(this, &BattlePassFTUE::Leave);
    m_controller->OnErrorMessage.Add(this, [this](const auto&, const auto&) { Leave(); });
}

void BattlePassFTUE::OnFrame()
{
    if (const auto reward = m_ladder->FirstReward())
        m_bubble->SetPosition(reward->Object()->Position());
}

void BattlePassFTUE::Leave()
{
    if (!std::exchange(m_reward, nullptr))
        return;
    m_animator->SetTrigger("Collected");
    m_ladder->HoldAtFirstStep(false);
}

// --- the celebration

void PassUnlockedPopup::OnAnimationEnded()
{
    Object()->SetActive(false);
    m_controller->EndCelebration();
}

}
