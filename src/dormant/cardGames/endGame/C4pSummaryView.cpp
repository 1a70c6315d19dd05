/*
 * Presents the result of a side bet as a timed sequence. Init must come first, as it stores the
 * outcome, the payout and the closing callback that the sequence uses. FadeInEquation then starts
 * Run, which fades the view in, rolls up the total for a winner, waits and fades out. Skip cuts
 * this short and leads to the same ending, where the callback runs after the fade.
 */
#include "dormant/cardGames/endGame/C4pSummaryView.h"

#include "common/base/FormatUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(C4pSummaryView, m_c4pIcon, m_pointsAmountText, m_pointsGapText, m_coinsPerPointText,
                   m_maximumReachedText, m_resultsPanelCG, m_totalCoinsText)

namespace {

constexpr double fadeTime = 0.2;
constexpr int rollSteps = 20;
constexpr double rollStepTime = 0.1;
constexpr double pulseTime = 0.35;
constexpr double delayBeforeNextPhase = 1.2;

std::string Coins(int64_t amount, bool won)
{
    // The minus sign needs an amount above zero, so a lost bet of nothing does not read as -0.
    const char* prefix = won ? "<material=Fira_Bold_Gold> <color=white>" : amount > 0 ? "-" : "";
    return prefix + wording::Coins(amount);
}

}

void C4pSummaryView::Init(const SideBetContainer& sideBet, EndAs endAs, Callback<> endFadeAction)
{
    if (!sideBet.hasActiveSideBet)
        throw Error("c4p summary tried to put values with empty data");
    m_endFadeAction = std::move(endFadeAction);
    m_won = IsWon(endAs);
    m_totalPayout = sideBet.payout;
    m_pointsAmountText->SetText(Format("{0} pt", sideBet.pointsDiff));
    m_pointsGapText->SetText(IsQuit(endAs) ? "penalty points" : "point gap");
    m_coinsPerPointText->SetText(Coins(sideBet.factor, m_won));
    m_maximumReachedText->SetActive(sideBet.maximumCoinsReached);
    // A winner starts at zero, because Run counts up. A loser sees the full amount from the start.
    ShowTotal(m_won ? 0 : m_totalPayout);
}

void C4pSummaryView::ShowTotal(int64_t coins)
{
    m_totalCoinsText->SetText(Coins(coins, m_won));
}

void C4pSummaryView::FadeInEquation()
{
    Object()->SetActive(true);
    m_run = Run();
}

Routine C4pSummaryView::Run()
{
    co_await motion::Fade(Object(), 1, fadeTime);
    co_await motion::Fade(m_resultsPanelCG, 1, fadeTime);
    if (m_won) {
        for (int step = 1; step <= rollSteps; ++step) {
            // The division drops the remainder: a payout of 1050 gives steps of 52 and reaches
            // 1040. The call after the loop then shows the exact 1050.
            ShowTotal(m_totalPayout / rollSteps * step);
            co_await Seconds(rollStepTime);
        }
        ShowTotal(m_totalPayout);
        // The beats go to 1.1, 1, 1.1 and 1, so an even count is needed to end at normal size.
        for (int beat = 0; beat < 4; ++beat)
            co_await motion::Scale(m_totalCoinsText->Object(), beat % 2 == 0 ? 1.1F : 1.F, pulseTime);
    }
    co_await Seconds(m_won ? delayBeforeNextPhase : delayBeforeNextPhase * 1.4);
    OnC4PSummaryComplete();
}

void C4pSummaryView::Skip()
{
    // Stopping the routine first keeps it from reaching the ending a second time by itself.
    m_run.Stop();
    OnC4PSummaryComplete();
}

void C4pSummaryView::OnC4PSummaryComplete()
{
    // The member is emptied before the callback runs, so a callback that calls Init again does not
    // lose the new one.
    motion::Fade(Object(), 0, fadeTime).Then(this, [this] { std::exchange(m_endFadeAction, {})(); });
}

}
