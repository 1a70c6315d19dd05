/*
 * Shows the quest's progress during a match by adding the match's awards to the points it began
 * with. InitPanel sets that base, awards lead to MoveTo, and PlaceOf turns points into a stage and
 * a share of it, which Animate plays or shows at once. EndGameDataArrived replaces the panel's own
 * count with the server's and sets m_endGame; from then on the counter of unclaimed prizes follows
 * new quest data, and a click opens the quest popup instead of the tooltip.
 */
#include "cardGames/quests/GameQuestBoostPanelView.h"

#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestBoostTooltipsView.h"
#include "cardGames/quests/QuestsController.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(GameQuestBoostPanelView, m_stageProgressView, m_stageNumber, m_stagePercent,
                   m_momentumMiniIndication, m_momentumMiniFactor, m_questIcon, m_unclaimedCounter,
                   m_unclaimedCounterText, m_tooltipView, OnPanelClick)

namespace {

constexpr double flipTime = 0.2;
constexpr double readingTime = 2;
constexpr double fillTime = 0.4;

}

void GameQuestBoostPanelView::OnCreated()
{
    HideUnclaimedNotification();
    if (const auto quests = QuestsController::Instance())
        quests->OnQuestsDataReceived.Add(this, &GameQuestBoostPanelView::OnQuestsChanged);
}

// Prizes may be collected while the results are shown.
void GameQuestBoostPanelView::OnQuestsChanged()
{
    if (!m_endGame || !m_questData)
        return;
    // If the quest is no longer found, the panel goes on with the data it has.
    if (const auto quest = QuestsController::Instance()->FindQuest(m_questData->questId))
        m_questData = quest;
    ShowUnclaimedNotification();
}

// --- the strip

bool GameQuestBoostPanelView::IsLive() const
{
    return QuestsController::Instance() && QuestsController::Instance()->IsQuestActiveOnTable();
}

void GameQuestBoostPanelView::OnRound(bool)
{
    InitPanel(QuestsController::Instance()->ActiveQuest(), QuestsController::Instance()->IsNewMatch());
}

void GameQuestBoostPanelView::OnResults()
{
    if (m_tooltipView)
        m_tooltipView->CloseIFOpened();
}

void GameQuestBoostPanelView::UpdateModel()
{
    if (m_tooltipView)
        m_tooltipView->CloseIFOpened();
}

// --- the state

void GameQuestBoostPanelView::InitPanel(const std::shared_ptr<Quest>& quest, bool newgame)
{
    m_animation.Stop();
    m_endGame = false;
    // Compares the pointers, not the ids: another object for the same quest starts the count anew
    // from its own points.
    const bool isKnown = m_questData == quest;
    m_questData = quest;
    if (!quest)
        return;
    // A later round goes on from the points that the match has brought so far.
    if (newgame || !isKnown)
        m_startPoints = m_curPoints = quest->currentStageData->currentQuestPoints;
    m_questIcon->SetSprite(QuestsController::Instance()->GetQuestBoostIconIngame(quest->questId));
    ShowMomentum(*quest->currentMomentumData);
    HideUnclaimedNotification();
    ShowPlace(PlaceOf(m_curPoints));
}

// The targets are total points in rising order, not lengths of stages. With targets 100 and 300,
// 150 points are stage 2 at (150 - 100) / 200 = 0.25. The loop stops at the last stage, so 350
// points stay in stage 2 at 1.25.
GameQuestBoostPanelView::Place GameQuestBoostPanelView::PlaceOf(int64_t points) const
{
    const auto& targets = m_questData->stagesTargetDPs;
    if (targets.empty()) { // Only the present stage is known.
        // A copy, so that trying out other points leaves the quest's own stage as it is. The stage
        // number can't change here, whatever the points.
        QuestStage stage = *m_questData->currentStageData;
        stage.currentQuestPoints = points;
        return {stage.currentStageNum, float(std::max(0, stage.StageProgressPercent())) / 100};
    }
    Place place;
    int64_t start = 0;
    while (size_t(place.stage) < targets.size() && points >= targets[size_t(place.stage - 1)])
        start = targets[size_t(place.stage++ - 1)];
    const int64_t length = targets[size_t(place.stage - 1)] - start;
    // A stage without length counts as full, which also avoids a division by zero.
    place.progress = length > 0 ? float(points - start) / float(length) : 1;
    return place;
}

void GameQuestBoostPanelView::ShowPlace(const Place& place)
{
    m_stageProgressView->SetFill(place.progress);
    ShowPercent(place.progress);
    ShowStage(place.stage);
    // AnimateTo begins by fading the number out and the percentage in, so it relies on this state.
    m_stageNumber->SetAlpha(1);
    m_stagePercent->SetAlpha(0);
}

void GameQuestBoostPanelView::ShowStage(int stage)
{
    m_stageNumber->SetText(Format("Stage {0}", stage));
}

void GameQuestBoostPanelView::ShowPercent(float progress)
{
    m_stagePercent->SetText(wording::Share(progress));
}

void GameQuestBoostPanelView::ShowMomentum(const Momentum& momentum)
{
    const int factor = int(momentum.PresentFactor());
    m_momentumMiniFactor->SetText(wording::Times(factor));
    if (m_tooltipView)
        m_tooltipView->SetMultiplier(factor);
}

// --- a match

void GameQuestBoostPanelView::AddQuestBoost(const QuestBoostAward& award, const QuestBoostAward& totalAward)
{
    if (!m_questData)
        return;
    // One pulse for each started unit of momentum, and at least one: 2.5 gives 3 pulses, 0 gives
    // 1.
    m_pulse = PulseIcon(std::max(1, int(std::ceil(award.momentum))));
    if (!m_endGame) // The server has told the points then.
        MoveTo(m_startPoints + totalAward.dicePoints);
}

void GameQuestBoostPanelView::SetQuestBoost(const QuestBoostAward& totalAward, bool endgame)
{
    if (!m_questData || totalAward.dicePoints == 0)
        return;
    if (endgame)
        return MoveTo(m_startPoints + totalAward.dicePoints);
    m_curPoints = m_startPoints + totalAward.dicePoints;
    // Both places are the same, so the bar stands still and only the number and the percentage
    // take turns. MoveTo would do nothing here if the points hadn't changed.
    Animate(PlaceOf(m_curPoints), PlaceOf(m_curPoints));
}

// Whoever has left a match loses its points. The bar only moves forward, and shows that at once.
void GameQuestBoostPanelView::MoveTo(int64_t points)
{
    const int64_t before = std::exchange(m_curPoints, points);
    // After a fall from 120 to 80 both places are that of 80, so the bar is there at once. Equal
    // points start no animation and leave a running one alone.
    if (points != before)
        Animate(PlaceOf(std::min(before, points)), PlaceOf(points));
}

void GameQuestBoostPanelView::Animate(const Place& from, const Place& to)
{
    m_animation.Stop();
    // A hidden panel gets the final state directly and no routine.
    ShowPlace(Object()->IsShown() ? from : to);
    if (Object()->IsShown())
        m_animation = AnimateTo(from, to);
}

// The places are taken by value, because the routine outlives the call and references to the
// caller's temporaries would dangle.
Routine GameQuestBoostPanelView::AnimateTo(Place from, Place to)
{
    co_await Flip(m_stageNumber, m_stagePercent);
    // However many stages are passed, the bar fills up once: from stage 1 to 3 it runs to the end,
    // starts again at 0 and shows stage 3.
    if (to.stage > from.stage) {
        co_await FillTo(1);
        m_stageProgressView->SetFill(0);
        ShowStage(to.stage);
    }
    co_await FillTo(to.progress);
    co_await Seconds(readingTime);
    co_await Flip(m_stagePercent, m_stageNumber);
    co_await Seconds(readingTime);
    co_await Flip(m_stageNumber, m_stagePercent);
    co_await Seconds(readingTime);
    co_await Flip(m_stagePercent, m_stageNumber);
}

Routine GameQuestBoostPanelView::Flip(Ref<ui::LabelBase> from, Ref<ui::LabelBase> to)
{
    co_await motion::Fade(from, 0, flipTime);
    co_await motion::Fade(to, 1, flipTime);
}

Routine GameQuestBoostPanelView::FillTo(float progress)
{
    const float start = m_stageProgressView->Fill();
    const double begin = Clock::Now();
    for (float share = 0; share < 1;) {
        co_await NextFrame();
        share = std::min(1.0F, float((Clock::Now() - begin) / fillTime));
        // Interpolates from the fill at the start: from 0.2 to 0.6 it shows 0.4 after half of
        // fillTime. The target is capped at 1, because PlaceOf can give more after the last stage.
        // The last pass has a share of exactly 1, so the bar ends on the target.
        const float shown = start + (std::min(progress, 1.0F) - start) * share;
        m_stageProgressView->SetFill(shown);
        ShowPercent(shown);
    }
}

Routine GameQuestBoostPanelView::PulseIcon(int times)
{
    for (int pulse = 0; pulse < times; ++pulse) {
        co_await motion::Scale(m_questIcon, 1.3F, 0.18);
        co_await motion::Scale(m_questIcon, 1, 0.18);
    }
}

// --- the results

void GameQuestBoostPanelView::EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                                                 const EndGameQuestData& endGameQuestData)
{
    // The data is replaced before ShowUnclaimedNotification and MoveTo, which both read it.
    m_questData = quest;
    m_endGame = true;
    ShowMomentum(*endGameQuestData.momentum);
    ShowUnclaimedNotification();
    // Without targets, PlaceOf would measure the earlier points against the new stage. Minus one
    // differs from any real count, so MoveTo always animates, and it starts low, as PlaceOf cuts a
    // negative percentage to 0.
    if (quest->stagesTargetDPs.empty()) // The match may have begun another stage.
        m_curPoints = -1;
    MoveTo(endGameQuestData.stageData.currQuestPoints);
}

void GameQuestBoostPanelView::ShowUnclaimedNotification()
{
    // Counts only the stages in the state Completed; any other state adds nothing to the number.
    const auto unclaimed = std::ranges::count(m_questData->completedStages, QuestStageState::Completed,
                                              &CompletedQuestStage::stageState);
    m_unclaimedCounterText->SetText(std::to_string(unclaimed));
    m_unclaimedCounter->SetActive(unclaimed > 0);
}

void GameQuestBoostPanelView::HideUnclaimedNotification()
{
    m_unclaimedCounter->SetActive(false);
}

void GameQuestBoostPanelView::OnPanelClick()
{
    if (m_endGame)
        QuestsController::Instance()->OpenQuestPopup();
    else if (m_tooltipView)
        m_tooltipView->HandleTooltip();
}

}
