/*
 * Fills the summary with the coins of the match and the side bet, then moves the coins once the
 * panel has faded in. Init must come first, because it sets m_won, m_coinsAmount and m_c4pAmount,
 * which OnFadedIn reads to choose between comets for a winner and a deduction for a loser. The
 * experience and the end of the phase are left to the base class.
 */
#include "cardGames/endGame/AwardingSummaryView.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/SummaryWidgets.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(AwardingSummaryView, m_alwaysShowGameSummary, m_matchPayout, m_c4pSubPanel, m_c4pOrigin,
                   m_c4pPayout, m_c4pTooltip, m_normalTooltipTexts, m_tooltipPointsGap, m_tooltipFactor,
                   m_tooltipTotal, m_maxReachedTooltipTexts, m_tooltipMaxTotal, m_genericTooltipButton,
                   m_genericTooltipText, m_variantsPanelsHolder, m_altTooltipHeight, m_initialLoseC4pDelay,
                   OpenC4pTooltip)

void AwardingSummaryView::Init(const EndGameAwards& awards, const std::string& tooltipText)
{
    AwardingSummaryBase::Init(awards);
    // IsWon leaves out a tie that goes to this player, so that case is added here.
    m_won = IsWon(awards.endAs) || awards.endAs == EndAs::TieWin;
    m_coinsAmount = awards.coinsPayout;
    m_gameSummaryTitle->Object()->SetActive(!m_won || m_alwaysShowGameSummary);
    m_matchPayout->Object()->SetActive(m_won);
    m_matchPayout->SetBalance(m_coinsAmount, false);

    const SideBetContainer& sideBet = awards.sideBet;
    m_c4pSubPanel->SetActive(sideBet.hasActiveSideBet);
    if (sideBet.hasActiveSideBet) {
        // The payout of the side bet has no sign, so it is put back here: 300 stays 300 for the
        // winner and becomes -300 for the loser, which TakeLostCoins can add as it is.
        m_c4pAmount = m_won ? sideBet.payout : -sideBet.payout;
        m_c4pPayout->SetText((m_won ? "<color=white>" : "") + wording::ShortAmount(*m_c4pAmount));
        InitC4pTooltip(sideBet, awards.endAs);
    }
    m_genericTooltipButton->SetActive(!tooltipText.empty());
    m_genericTooltipText->SetText(tooltipText);
    ShowVariantPanel(awards);
}

void AwardingSummaryView::ShowVariantPanel(const EndGameAwards& awards)
{
    const int variant = EndGameController::Instance()->GetGameVariant();
    // A negative variant means none, and one without a child in the holder shows no panel either.
    if (variant < 0 || !m_variantsPanelsHolder || variant >= m_variantsPanelsHolder->ChildCount())
        return;
    const auto panel = m_variantsPanelsHolder->Child(variant);
    panel->SetActive(true);
    panel->Get<PlayingVariantView>()->SetData(awards.sideBet, awards.endAs == EndAs::Quit,
                                              awards.endAs == EndAs::Win || awards.endAs == EndAs::TieWin);
}

void AwardingSummaryView::InitC4pTooltip(const SideBetContainer& sideBet, EndAs endedAs)
{
    const auto coins = [this](int64_t amount) {
        // A loser's zero gets no minus sign.
        return (m_won ? PrefixOfWinnings() : amount > 0 ? "−" : "") + wording::Coins(amount);
    };
    m_normalTooltipTexts->SetActive(!sideBet.maximumCoinsReached);
    m_maxReachedTooltipTexts->SetActive(sideBet.maximumCoinsReached);
    if (sideBet.maximumCoinsReached)
        m_c4pTooltip->SetHeight(m_altTooltipHeight);
    m_tooltipMaxTotal->SetText(coins(sideBet.payout));

    const bool wasPlayedOut = endedAs == EndAs::Win || endedAs == EndAs::Lose;
    // Points are worked back from the coins for matches that were not played out: 600 coins at 50
    // a point give 12 points. The test of the factor prevents a division by zero.
    const int64_t paidPoints = sideBet.factor > 0 ? sideBet.payout / sideBet.factor : 0;
    m_tooltipPointsGap->SetText((wasPlayedOut ? "Gap of " : "Left early: ") +
                                wording::Count(wasPlayedOut ? sideBet.pointsDiff : paidPoints, "point"));
    m_tooltipFactor->SetText(coins(sideBet.factor));
    m_tooltipTotal->SetText(coins(sideBet.payout));
}

void AwardingSummaryView::OpenC4pTooltip()
{
    m_c4pTooltip->Get<TooltipToggle>()->Toggle();
}

void AwardingSummaryView::OnFadedIn()
{
    HandleItemRewards();
    FlyXpComet();
    if (m_won) {
        // The first comet carries the whole sum, for example 700 for the match and 300 for the
        // side bet, so 1000. The second carries 0, so that the side bet is not counted twice.
        Overlay()->FlyCoinsComet(m_coinsAmount + m_c4pAmount.value_or(0), m_matchPayout->GetOrigin(), {},
                                 m_initialCometDelay);
        if (m_c4pAmount)
            Overlay()->FlyCoinsComet(0, m_c4pOrigin->Object(), {}, m_initialCometDelay);
    } else if (m_c4pAmount) {
        TakeLostCoins();
    }
}

Routine AwardingSummaryView::TakeLostCoins()
{
    // With the default delays this waits 0.65 seconds.
    co_await Seconds(m_initialLoseC4pDelay + m_initialCometDelay);
    Overlay()->AddAmountToCoinbox(*m_c4pAmount);
}

}
