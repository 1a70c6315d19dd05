/*
 * Draws the progress of the active topical event beside the game and plays the clip of each award.
 * At a round's start the bar shows the stored progress, then runs to the current points; later
 * awards move it the same way. All drawing of the bar goes through Draw, which remembers the
 * points shown, so the next run starts from there. The tooltip has a timed routine of its own, and
 * once results are shown a counter of waiting chests joins in. Methods that use the controller
 * unchecked rely on it being there, which IsLive tests.
 */
#include "rummy/topicals/TopicalsInGameView.h"

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/topicals/TopicalStoredValues.h"
#include "engine/motion/Animator.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/topicals/NewTopicalsController.h"
#include "rummy/topicals/TopicalEventList.h"
#include "rummy/topicals/TopicalSounds.h"

namespace rummy {

REGISTER_COMPONENT(TopicalsInGameView, m_chestImage, m_progressBarFill, m_progressBarText,
                   m_unclaimedCounterContainer, m_unclaimedCounterText, m_animator, m_events, m_eventAnimator,
                   m_eventText, m_eventPoints, OnClick, EventEntrance, EventMulti, EventMultiAgain,
                   EventLeaves, EventExit)

namespace {

constexpr double openTime = 5;
constexpr double fillTime = 0.8;

Ref<NewTopicalsController> Topicals()
{
    return NewTopicalsController::Instance();
}

}

void TopicalsInGameView::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &TopicalsInGameView::CloseIfOpen);
    if (Topicals())
        Topicals()->OnTopicalProgressUpdated.Add(this, &TopicalsInGameView::ShowUnclaimedCounter);
}

// A clip that is cut short can't report its own end, so this does it, and the controller still
// hears that the award is over. The test for an active object keeps a finished award from being
// reported twice.
void TopicalsInGameView::OnDisabled()
{
    if (m_eventAnimator && m_eventAnimator->Object()->IsActive())
        EventExit();
}

// --- the strip

bool TopicalsInGameView::IsLive() const
{
    return Topicals() && Topicals()->IsTopicalActiveOnTable();
}

void TopicalsInGameView::OnRound(bool isFromLoseFocus)
{
    m_areResultsShown = false;
    HideUnclaimedNotification();
    const auto* tables =
        Topicals()->GetActiveLobbyDefilterDataForMatch(*ModelManager::Instance()->activeMatch->match);
    // Without data for this match the bar and the list stay as they were, and no tooltip opens.
    if (!tables)
        return;
    m_events->Show(tables->topicalEvents);
    const auto& topical = *Topicals()->CurrentlyActiveTopical();
    // The stored progress must be read before SetFillAndText overwrites it. With 120 stored and
    // 150 now, the bar stands at 120 at once and then grows to 150.
    Draw(double(TopicalStoredValues::GetActiveTopicalProgress(topical.plan.topicalID)));
    SetFillAndText(topical.progressData.topicalPoints);

    const auto missions = TableBannerView::Instance()->PanelOf<MetaPanel>("Missions");
    const bool isFirstRound = RummyModelManager::Instance()->table->currRound == 1;
    if (isFirstRound && !isFromLoseFocus && !(missions && missions->IsLive())) // which opens its own tooltip
        m_tooltip = ShowAndHideTooltip(false);
}

void TopicalsInGameView::OnResults()
{
    m_areResultsShown = true;
    CloseIfOpen();
    ShowUnclaimedCounter();
}

// Runs on every progress update and award, but changes nothing until OnResults has set the flag,
// so the counter stays away during play.
void TopicalsInGameView::ShowUnclaimedCounter()
{
    const auto topical = Topicals()->CurrentlyActiveTopical();
    if (!topical || !m_areResultsShown)
        return;
    // The server tells only later which chests the match has opened.
    const auto& chests = topical->progressData.topicalProgressPoints;
    // A chest waits if its threshold is reached and it isn't collected. With thresholds 100, 200
    // and 300, 250 points and the first one collected, the counter shows 1.
    const auto waiting = std::ranges::count_if(chests, [&](const TopicalProgressBarCheckpoint& chest) {
        return chest.state != ProgressBarCheckpointState::Collected &&
               chest.threshold <= topical->progressData.topicalPoints;
    });
    m_unclaimedCounterContainer->SetActive(waiting > 0);
    m_unclaimedCounterText->SetText(std::to_string(waiting));
}

// --- the points

void TopicalsInGameView::AddTopicalPoints(const TopicalAward& award)
{
    SetFillAndText(award.topicalPointsBalance);
    ShowUnclaimedCounter();
}

void TopicalsInGameView::SetFillAndText(int64_t points)
{
    // A run that is still going would keep drawing towards its old goal.
    m_fill.Stop();
    // Stored before the bar moves, so leaving in the middle of the run doesn't lose the new value.
    if (const auto topical = Topicals()->CurrentlyActiveTopical())
        TopicalStoredValues::SetActiveTopicalProgress(topical->plan.topicalID, points);
    if (double(points) < m_shownPoints) // A new bar has begun.
        Draw(0);
    // A hidden view gets its final state at once instead of a run that nobody sees.
    if (Object()->IsShown())
        m_fill = FillTo(points);
    else
        Draw(double(points));
}

Routine TopicalsInGameView::FillTo(int64_t points)
{
    const double start = m_shownPoints;
    const double begin = Clock::Now();
    for (double share = 0; share < 1;) {
        co_await NextFrame();
        share = std::min(1.0, (Clock::Now() - begin) / fillTime);
        Draw(start + (double(points) - start) * share);
    }
}

// Shows the way from the last chest that these points have opened to the next one.
void TopicalsInGameView::Draw(double points)
{
    const auto topical = Topicals()->CurrentlyActiveTopical();
    if (!topical)
        return;
    m_shownPoints = points;
    // A copy takes the points on show, so text, goal and chest fit each step of a run while the
    // real model keeps its balance.
    TopicalModel shown = *topical;
    shown.progressData.topicalPoints = int64_t(points);
    const int64_t target = shown.GetCurrentProgression().second;
    // 150 points towards a goal of 200 fill 0.75 of the bar. A goal of 0 would divide by zero and
    // counts as full.
    m_progressBarFill->SetFill(target > 0 ? std::min(1.F, float(points) / float(target)) : 1);
    m_progressBarText->SetText(shown.GetCurrentProgressionText(true));
    const auto [last, next] = shown.GetLastAndNextCheckpoints();
    // When no chest is left to reach, the last one stays in the picture.
    if (const auto* chest = next ? next : last)
        m_chestImage->SetSprite(NewTopicalsController::ChestSprite(chest->chestAssetId, false));
}

// --- an award

void TopicalsInGameView::ShowAward(const TopicalAward& award)
{
    const auto id = TopicalEventData::Id(award.gameEventId);
    const auto* tables =
        Topicals()->GetActiveLobbyDefilterDataForMatch(*ModelManager::Instance()->activeMatch->match);
    const TopicalEventData* event = tables ? tables->Find(id) : nullptr;
    const bool isForStars = id == TopicalEventData::Id::Stars; // whose number varies
    m_eventText->SetText(TopicalEventData{id}.ToString());
    // The reward comes from the table's event list. Stars, and events missing from that list, show
    // the points that the award itself carries.
    m_eventPoints->SetText(
        Format("+{0}", event && !isForStars ? event->itemsReward : award.awardedTopicalPoints));
    m_eventAnimator->Object()->SetActive(true);
    m_eventAnimator->SetWhole("EventID", award.gameEventId);
}

void TopicalsInGameView::EventEntrance()
{
    TopicalSounds::playTopicalInGameEventBloop1();
}

void TopicalsInGameView::EventMulti()
{
    TopicalSounds::playTopicalInGameEventSparkles2();
}

void TopicalsInGameView::EventMultiAgain()
{
    TopicalSounds::playTopicalInGameEventBloop2();
}

void TopicalsInGameView::EventLeaves()
{
    TopicalSounds::playTopicalInGameEventSparkles1();
}

// Reached from the clip and from OnDisabled. The latter may run when the controller is gone, hence
// the check.
void TopicalsInGameView::EventExit()
{
    m_eventAnimator->Object()->SetActive(false);
    if (Topicals())
        Topicals()->EndOfRewardAnimations();
}

// --- the tooltip

void TopicalsInGameView::OnClick()
{
    // The counter can be seen only while chests wait, so after the match a click leads to them and
    // not to the tooltip.
    if (m_areResultsShown && m_unclaimedCounterContainer->IsActive())
        return Topicals()->OpenTopicalPopup(NewTopicalsController::AddMode::ShowAndKeep);
    if (m_isTooltipOpen)
        return CloseIfOpen();
    // This view listens to the event too, through CloseIfOpen. Raised after the next line, it
    // would stop the new tooltip at once.
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_tooltip = ShowAndHideTooltip(true);
}

void TopicalsInGameView::CloseIfOpen()
{
    // Otherwise the old timer would run on and could close a tooltip that was opened later.
    m_tooltip.Stop();
    if (m_isTooltipOpen)
        ShowTooltip(false);
}

// A tooltip opened by a click passes true to the banner's clear button, one that opens by itself
// at the round's start passes false. Closing sets the button back to false in either case.
Routine TopicalsInGameView::ShowAndHideTooltip(bool catchesClicks)
{
    ShowTooltip(true);
    TableBannerView::Instance()->HandleBannerClearButton(catchesClicks);
    co_await RealSeconds(openTime);
    ShowTooltip(false);
}

void TopicalsInGameView::ShowTooltip(bool isShown)
{
    m_isTooltipOpen = isShown;
    // A trigger of the opposite direction that is still pending could otherwise undo this one.
    m_animator->ResetTrigger(isShown ? "Anim_Out" : "Anim_In");
    m_animator->SetTrigger(isShown ? "Anim_In" : "Anim_Out");
    const auto strip = TableBannerView::Instance();
    if (strip && isShown)
        strip->PlaceTooltip(*m_animator->Object());
    else if (strip)
        strip->HandleBannerClearButton(false);
}

}
