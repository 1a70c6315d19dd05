/*
 * Fills in the draw buttons, the ball and gem balances, the lock and the season timer of the bingo
 * screen from the progress that the controller holds. SetModel subscribes OnPlanChanged and then
 * calls OnSetModel; the views that override OnSetModel replace the base version, so they have to
 * draw the first state themselves after adding their own events. A press goes to the controller's
 * DrawBalls, and changed counts come back through its events.
 */
#include "features/bingo/views/BingoDrawViews.h"

#include "features/bingo/views/BingoGuides.h"
#include "features/framework/views/GemCounter.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoDrawBallButtonView, m_drawsMany, m_ballsAmountText, m_itemCostText, m_buyIcon,
                   OnClick)
REGISTER_COMPONENT(BingoLock)
REGISTER_COMPONENT(BingoItemsAmountIndicatorView, m_amountText, m_diffText, m_diffAnimator, m_awardedAnim,
                   m_ftueAwardedAmount)
REGISTER_COMPONENT(BingoGemBalanceView)
REGISTER_COMPONENT(BingoEndTimer, m_timerText)

// --- the draw buttons

void BingoDrawBallButtonView::OnSetModel()
{
    // The count of balls has its own event, so the icon follows it without waiting for a new plan.
    m_bingo->OnBingoItemCountChanged.Add(this, &BingoDrawBallButtonView::HandleBuyIcon);
    OnPlanChanged();
}

int BingoDrawBallButtonView::ItemCost() const
{
    const BingoProgressModel& progress = m_bingo->Progress();
    return m_drawsMany ? progress.multipleBallsDrawCost : progress.singleBallDrawCost;
}

void BingoDrawBallButtonView::OnPlanChanged()
{
    // This label may be missing, the cost label may not. The text depends on the amount and not on
    // m_drawsMany, so a plan with a multiBallAmount of 1 makes both buttons read the same.
    if (m_ballsAmountText)
        m_ballsAmountText->SetText(BallsAmount() == 1 ? "Draw"
                                                      : Format(m_ballsAmountText->Pattern(), BallsAmount()));
    m_itemCostText->SetText(std::to_string(ItemCost()));
    HandleBuyIcon();
}

void BingoDrawBallButtonView::HandleBuyIcon()
{
    // Exactly enough balls hide the icon: at a cost of 5, it shows with 4 and not with 5.
    m_buyIcon->SetActive(m_bingo->BingoItemsCount() < ItemCost());
}

void BingoDrawBallButtonView::OnClick()
{
    if (!m_bingo->IsOpen()) // The screen is fading out.
        return;
    // Comes before the CanPlay check, so the hand goes away even when the press draws nothing.
    if (const auto hand = m_bingo->GetSubView<BingoFtueHand>(true))
        hand->Disable();
    if (!m_bingo->CanPlay())
        return;
    m_bingo->BaseFeature()->PlaySound("bingo_button_press");
    m_bingo->DrawBalls(BallsAmount(), ItemCost());
}

void BingoLock::OnSetModel()
{
    const auto update = [this] { Get<ui::CanvasGroup>()->SetInteractable(m_bingo->IsInteractable()); };
    m_bingo->OnInteractableChanged.Add(this, update);
    update();
}

// --- the balances

void BingoItemsAmountIndicatorView::OnSetModel()
{
    m_bingo->OnBingoItemCountChanged.Add(this, &BingoItemsAmountIndicatorView::AnimateText);
    m_bingo->OnMainFtueClose.Add(this, &BingoItemsAmountIndicatorView::AwardBingoItems);
    OnPlanChanged();
}

// The balls of the guide are the player's already, but arrive when the guide ends.
int BingoItemsAmountIndicatorView::ShownAmount() const
{
    // A player with 30 balls, 10 of them from the guide, sees 20 until the guide is over. With
    // fewer balls than the gift, the display stays at 0.
    const int hidden = m_bingo->HasNewPlanFtue() ? m_bingo->Progress().ftueAwardedBingoItems : 0;
    return std::max(0, m_bingo->BingoItemsCount() - hidden);
}

void BingoItemsAmountIndicatorView::OnPlanChanged()
{
    // Also moves the base of the next difference, so AnimateText doesn't count again what a new
    // plan has already shown.
    m_lastBalance = ShownAmount();
    m_amountText->SetText(wording::ShortAmount(m_lastBalance));
}

void BingoItemsAmountIndicatorView::AnimateText()
{
    const int amount = ShownAmount();
    // Stores the new amount and yields the old one. From 20 to 15 the change is -5, and the count
    // below starts again at 15 + 5 = 20.
    const int change = amount - std::exchange(m_lastBalance, amount);
    if (change == 0)
        return;
    m_diffText->SetText((change > 0 ? "+" : "") + wording::Amount(change));
    m_diffAnimator->Play(change > 0 ? "added" : "reduced", 0);
    TollgroveBaseFeature::CountNumbers(m_amountText, amount - change, amount, 1);
}

Task<> BingoItemsAmountIndicatorView::AwardBingoItems()
{
    if (m_bingo->Progress().ftueAwardedBingoItems == 0)
        co_return;
    m_ftueAwardedAmount->SetText(Format("+{0}", m_bingo->Progress().ftueAwardedBingoItems));
    co_await PlayState(m_awardedAnim, "award");
    // The gift appears as a difference only once HasNewPlanFtue is false, because ShownAmount
    // subtracts it until then.
    AnimateText();
}

void BingoGemBalanceView::OnSetModel()
{
    m_bingo->OnGemBalanceChange.Add(this, &BingoGemBalanceView::OnPlanChanged);
    OnPlanChanged();
}

void BingoGemBalanceView::OnPlanChanged()
{
    Get<framework::GemCounter>()->SetBalance(m_bingo->Progress().gemsBalance);
}

void BingoEndTimer::OnPlanChanged()
{
    m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(m_bingo->RemainingSeconds())),
                                         m_timerText, "Ends in ");
}

}
