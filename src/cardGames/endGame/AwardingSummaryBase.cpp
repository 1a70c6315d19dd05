/*
 * Runs the part of the summary phase that the tables share. The rows are filtered and built first;
 * Play then fades the panel in and hands over to the subclass through OnFadedIn, which leads to
 * FlyXpComet, XpDone and at last AdvanceStage. A skip before the start shows the end state and
 * takes a shorter way to the same AdvanceStage. The two flags m_hasStarted and m_stageAdvanced
 * keep these ways from starting or ending the phase twice.
 */
#include "cardGames/endGame/AwardingSummaryBase.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/SummaryWidgets.h"
#include "cardGames/lobby/IProgressView.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(AwardingSummaryBase, m_gameSummaryTitle, m_xpOrigin, m_xpPayout, m_rowHolder, m_simpleRow,
                   m_initialCometDelay, m_awardingSummaryFadeTime, AddRVPendulum)

namespace {
constexpr double levelBarDelay = 1.3;
constexpr double pauseBeforeNextPhase = 0.5;
}

Ref<ModularEndGameOverlay> AwardingSummaryBase::Overlay() const
{
    return Object()->GetAbove<ModularEndGameOverlay>();
}

void AwardingSummaryBase::Init(const EndGameAwards& awards)
{
    m_hasXp = awards.xpPayout > 0;
    m_xpPayout->SetText(wording::ShortAmount(awards.xpPayout));
    // For a win, a loss or an opponent who quit, the title keeps the text it already has.
    if (awards.endAs == EndAs::Quit)
        m_gameSummaryTitle->SetText("Match over");
    else if (IsTie(awards.endAs))
        m_gameSummaryTitle->SetText("A tie");
}

void AwardingSummaryBase::SetRows(std::vector<EndOfMatch::SummaryRow> rows)
{
    // A row without a count function stays, because there is nothing to compare with zero. The
    // stable sort below keeps rows of equal position in the order they were given.
    std::erase_if(rows, [](const auto& row) { return row.count && row.count() == 0; });
    std::ranges::stable_sort(rows, {}, &EndOfMatch::SummaryRow::position);
    m_rowHolder->SetActive(!rows.empty());
    for (const auto& row : rows)
        m_rows.emplace_back(row, (row.view ? row.view : m_simpleRow)->Make(m_rowHolder));
}

void AwardingSummaryBase::HandleItemRewards()
{
    // The list is emptied before the loop, so a second call counts nothing again.
    for (const auto& [row, view] : std::exchange(m_rows, {})) {
        if (const auto simple = view->Get<SimpleSummary>()) {
            simple->SetIcon(row.icon);
            simple->Show(row.count(), row.isAmount);
        }
        engine::Guarded(&typeid(*this), "a row of the summary", [&] { row.show(view); });
    }
}

void AwardingSummaryBase::Play()
{
    m_hasStarted = true;
    PhaseStarted.Raise();
    Object()->SetActive(true);
    Overlay()->FadeInHeader(true);
    Overlay()->ShowScore(m_awardingSummaryFadeTime);
    motion::Scale(Object(), 1, "popup-in").From(0.85F);
    motion::Fade(Object(), 1, m_awardingSummaryFadeTime)
        .From(0.F)
        .Then(this, &AwardingSummaryBase::OnFadedIn);
}

void AwardingSummaryBase::FlyXpComet()
{
    if (!m_hasXp) {
        PauseWithoutXp();
        return;
    }
    Overlay()->FlyXpComet(m_xpOrigin, {this, &AwardingSummaryBase::XpDone}, m_initialCometDelay);
    FillLevelBar();
}

Routine AwardingSummaryBase::FillLevelBar()
{
    co_await Seconds(levelBarDelay);
    if (!Overlay()->IsSkipping()) // after a skip the bar shows its end
        Overlay()->ProgressView()->StartProgressAnimation();
}

// The coins and the rows get the time that the experience would have taken.
Routine AwardingSummaryBase::PauseWithoutXp()
{
    co_await Seconds(m_initialCometDelay + levelBarDelay);
    XpDone();
}

Routine AwardingSummaryBase::XpDone()
{
    if (!Overlay()->IsSkipping())
        co_await RealSeconds(pauseBeforeNextPhase);
    if (!keepsHeader)
        Overlay()->FadeInHeader(false);
    AdvanceStage();
}

// Once the summary plays, it ends with the landing of its comets.
void AwardingSummaryBase::Skip()
{
    // Play sets this flag too, so a skip during play leaves here, and the running XpDone ends the
    // phase.
    if (std::exchange(m_hasStarted, true))
        return;
    PhaseStarted.Raise();
    Object()->SetActive(true);
    ShowAfterSkip();
}

Routine AwardingSummaryBase::ShowAfterSkip()
{
    ShowWithoutAnimation();
    HandleItemRewards();
    motion::Fade(Object(), 1, m_awardingSummaryFadeTime).From(0.F);
    co_await RealSeconds(pauseBeforeNextPhase);
    AdvanceStage();
}

void AwardingSummaryBase::AdvanceStage()
{
    // XpDone, ShowAfterSkip and AddRVPendulum can each get here for the same phase. Only the first
    // may advance the controller, since a second call would end the phase that follows.
    if (!std::exchange(m_stageAdvanced, true))
        EndGameController::Instance()->PlayNextPhase();
}

}
