/*
 * Draws the strip of tiers, the grand prize, the collection of a won prize and the countdown. Each
 * part subscribes to OnPlanChanged when it gets its model and draws itself at once, so it does not
 * depend on a first event. To tell a change from a repeated update, the tier view reads its
 * animator's state and the collection view reads whether its container is active. Collecting goes
 * back to the controller.
 */
#include "features/monopoly/views/MonopolyTierGroupView.h"

#include "foundation/DateUtils.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyTierView, m_anim, m_bossImage, m_goodsContainer)
REGISTER_COMPONENT(MonopolyTierGroupView, m_tiers, m_bossIcons)
REGISTER_COMPONENT(MonopolyPlanPrizeView, m_anim, m_pile, m_coins)
REGISTER_COMPONENT(MonopolyCollectionView, m_prize, m_container, m_goodsContainer, m_anim, OnCollect)
REGISTER_COMPONENT(MonopolyEndTimer, m_timerText)

// --- the tiers

void MonopolyTierView::Show(const SpritePointer& boss, State state)
{
    m_bossImage->SetSprite(boss);
    constexpr const char* states[] = {"completed", "current", "unreached"};
    const std::string before = m_anim->CurrentState();
    // A step forward from the neighbouring state gets a transition. Anything else jumps to its
    // state, but a transition that is running is left alone unless the tier is unreached again.
    if (state == State::Completed && before == "current")
        m_anim->Play("transitionCompleted");
    else if (state == State::Current && before == "unreached")
        m_anim->Play("transitionCurrent");
    else if (!before.starts_with("transition") || state == State::Unreached)
        m_anim->Play(states[int(state)]);
}

void MonopolyTierGroupView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyTierGroupView::UpdateView);
    UpdateView();
}

// The window of tiers moves so that one beaten boss stays in sight.
void MonopolyTierGroupView::UpdateView()
{
    const int shown = int(m_tiers.size());
    const int last = std::max(m_model->tiersAmount, m_model->currentTier); // Bosses may go on after the plan.
    // With 10 tiers and 4 views, tier 5 starts the window at 4, and tier 10 starts it at 7, so the
    // views stay filled at the end. With fewer tiers than views it starts at 1.
    const int first = std::clamp(m_model->currentTier - 1, 1, std::max(1, last - shown + 1));
    for (int i = 0; i < shown; ++i) {
        const auto& view = m_tiers[size_t(i)];
        const int tier = first + i;
        using State = MonopolyTierView::State;
        view->Object()->SetActive(tier <= last);
        const char* icon = tier == m_model->currentTier ? "bossIcon_{0}_on" : "bossIcon_{0}_off";
        // Tiers count from 1 and the icons repeat: with 4 icons, tier 5 takes the first again. The
        // list must hold at least one.
        const auto& shipped = m_bossIcons[size_t(tier - 1) % m_bossIcons.size()];
        view->Show(m_controller->GetSpriteByTier(icon, tier, shipped),
                   tier < m_model->currentTier    ? State::Completed
                   : tier == m_model->currentTier ? State::Current
                                                  : State::Unreached);
        if (tier == m_model->currentTier)
            PopulateGoods(view->Goods(), m_model->tierPrizes, GoodsPrize::Tier);
    }
}

// --- the grand prize

void MonopolyPlanPrizeView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyPlanPrizeView::UpdateView);
    UpdateView();
}

void MonopolyPlanPrizeView::UpdateView()
{
    // A prize without coins shows the gift instead of the pile.
    m_pile->SetSprite(GetGoodsCoinsValue(m_model->planPrizes) > 0 ? "goods/coins-6" : "thing/gift");
    PopulateGoods(m_coins, m_model->planPrizes, GoodsPrize::Plan);
    m_anim->Play(m_model->planState == MonopolyProgressModel::inProgress ? "active" : "inactive");
}

// --- the collection

void MonopolyCollectionView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyCollectionView::UpdateView);
    m_controller->OnTurnEnd.Add(this, &MonopolyCollectionView::UpdateView);
    UpdateView();
}

void MonopolyCollectionView::UpdateView()
{
    const bool isTier = m_prize == CollectionType::Tier;
    const bool isWaiting = isTier ? m_model->IsTierCompleted() : m_model->IsPlanCompleted();
    // Read before SetActive changes it. Both events can come while the same prize waits, and the
    // animation and sound must not start again.
    const bool wasWaiting = m_container->IsActive();
    m_container->SetActive(isWaiting);
    if (!isWaiting || wasWaiting)
        return;
    PopulateGoods(m_goodsContainer, isTier ? m_model->tierPrizes : m_model->planPrizes,
                  isTier ? GoodsPrize::TierCollection : GoodsPrize::PlanCollection);
    m_anim->Play("open", 0);
    PlaySound(isTier ? "monopoly_tier_confetti" : "monopoly_plan_confetti");
}

void MonopolyCollectionView::OnCollect()
{
    PlaySound("monopoly_button_collect");
    m_controller->CollectPrize(m_prize, m_goodsContainer);
}

// --- the countdown

void MonopolyEndTimer::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyEndTimer::RefreshView);
    RefreshView();
}

void MonopolyEndTimer::RefreshView()
{
    if (!m_model || !m_model->activePlan)
        return;
    // Both values are in seconds, so their difference is the time left.
    const auto left = double(m_model->activePlan->dates.endDate - DateUtils::UnixTimestamp());
    m_countdown = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(left), m_timerText, "Ends in ");
}

}
