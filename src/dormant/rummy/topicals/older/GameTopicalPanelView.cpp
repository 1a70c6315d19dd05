/*
 * Runs the event's panel beside the table during a match. InitPanel puts it back to its closed
 * state, then starts two routines: one cycles through the texts of what earns points, the other
 * slides the panel open and shut once. Points reach the bars through SetProgressViews, either at
 * once when the controller reports a change or step by step from AddTopicalPoints. PlayEndGameFlow
 * opens the panel for the results, and from then on a click collects instead of toggling.
 */
#include "dormant/rummy/topicals/older/GameTopicalPanelView.h"

#include "cardGames/quests/ProgressView.h"
#include "engine/motion/Tween.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(GameTopicalPanelView, m_stagePercentProgressView, m_topicalPointsProgressView,
                   m_topicalStatusMaskablePanelRect, m_stageProgressText, m_eventDescriptionText,
                   m_collectGroup, m_topicalIcon, m_topicalActiveLootboxIcon, m_expiredGameObject,
                   m_chestFullEffect, OnPanelClick, OnCollect)

namespace {

constexpr float closedPlace = 500;
constexpr double slideTime = 0.5;
constexpr double fillTime = 0.4;
constexpr double openTime = 3;
constexpr double timeOfEachEvent = 5;

}

void GameTopicalPanelView::OnCreated()
{
    const auto topicals = NewTopicalsController::Instance();
    topicals->OnTopicalProgressUpdated.Add(this, &GameTopicalPanelView::OnTopicalsDataChanged);
    topicals->OnTopicalExpired.Add(this, [this] { m_expiredGameObject->SetActive(true); });
}

void GameTopicalPanelView::InitPanel()
{
    const auto topicals = NewTopicalsController::Instance();
    const auto* tables =
        topicals->GetActiveLobbyDefilterDataForMatch(*ModelManager::Instance()->activeMatch->match);
    if (!tables)
        return HideTopicalView();
    // The flags and the position set next must agree, since TogglePanel flips m_isPanelOpen and
    // derives its target from that alone.
    m_endGame = m_isPanelOpen = false;
    m_topicalStatusMaskablePanelRect->SetAnchoredPosition({closedPlace, 0});
    m_expiredGameObject->SetActive(false);
    m_topicalIcon->SetSprite(topicals->GetSmallIcon());
    OnTopicalsDataChanged();
    std::vector<std::string> texts;
    for (const TopicalEventData& event : tables->topicalEvents)
        if (event.eventId != TopicalEventData::Id::None)
            texts.push_back(event.ToString() + "\nto earn");
    m_events = CycleEvents(std::move(texts));
    m_sequence = PlayInGameIntro();
}

// The texts are taken by value because the routine goes on after InitPanel has returned; its frame
// must own them across the waits.
Routine GameTopicalPanelView::CycleEvents(std::vector<std::string> texts)
{
    // An empty list ends the loop before the modulo could divide by zero. With three texts, next
    // runs 0, 1, 2, 0.
    for (size_t next = 0; !texts.empty(); next = (next + 1) % texts.size()) {
        m_eventDescriptionText->SetText(texts[next]);
        co_await RealSeconds(timeOfEachEvent);
    }
}

Routine GameTopicalPanelView::PlayInGameIntro()
{
    TogglePanel();
    co_await RealSeconds(openTime);
    // The panel may have been closed during the wait, and a plain toggle would then open it again.
    CloseIfOpen();
}

// --- the points

void GameTopicalPanelView::OnTopicalsDataChanged()
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    if (!topical)
        return;
    SetProgressViews(topical->GetCurrentProgression().first);
    const bool isChestOpen =
        !topical->GetCheckpointsWithState(ProgressBarCheckpointState::ReadyToCollect).empty();
    m_collectGroup->SetActive(isChestOpen);
    m_eventDescriptionText->Object()->SetActive(!isChestOpen);
    m_stageProgressText->Object()->SetActive(!isChestOpen);
    const auto [last, next] = topical->GetLastAndNextCheckpoints();
    // Without a next checkpoint the last one gives the picture; with neither, the icon stays as it
    // was.
    if (const auto* chest = next ? next : last)
        m_topicalActiveLootboxIcon->SetSprite(NewTopicalsController::ChestSprite(chest->chestAssetId, false));
}

void GameTopicalPanelView::SetProgressViews(int64_t points)
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    const int64_t target = topical ? topical->GetCurrentProgression().second : 0;
    // With 30 of 120 points the ratio is 0.25. A target of 0 gives 1, which also avoids the
    // division and turns on the effect of a full chest.
    const float ratio = target > 0 ? float(points) / float(target) : 1;
    m_stagePercentProgressView->SetPercent(ratio);
    m_topicalPointsProgressView->SetFill(ratio);
    m_stageProgressText->SetText(target > 0 ? Format("{0}/{1}", points, target) : std::string("Free Chest!"));
    m_chestFullEffect->SetActive(ratio >= 1);
}

void GameTopicalPanelView::AddTopicalPoints(const TopicalAward& award)
{
    if (award.gameEventId == TopicalAward::none)
        return;
    // The balance already includes the award. A balance of 120 with 20 awarded counts from 100 to
    // 120.
    const double before = double(award.topicalPointsBalance - award.awardedTopicalPoints);
    motion::Count(this, before, double(award.topicalPointsBalance), fillTime,
                  [this](double points) { SetProgressViews(int64_t(points)); });
}

// --- the results

void GameTopicalPanelView::PlayEndGameFlow()
{
    m_endGame = true;
    OnTopicalsDataChanged();
    // Stopped so that the intro can't close the panel over the results when its wait ends.
    m_sequence.Stop();
    if (!m_isPanelOpen)
        TogglePanel();
}

// --- the part that slides open

void GameTopicalPanelView::TogglePanel()
{
    m_isPanelOpen = !m_isPanelOpen;
    motion::MoveAnchored(m_topicalStatusMaskablePanelRect, {m_isPanelOpen ? 0 : closedPlace, 0}, slideTime);
}

void GameTopicalPanelView::CloseIfOpen()
{
    if (m_isPanelOpen)
        TogglePanel();
}

void GameTopicalPanelView::OnPanelClick()
{
    if (m_endGame)
        return OnCollect();
    m_sequence.Stop();
    TogglePanel();
}

void GameTopicalPanelView::OnCollect()
{
    NewTopicalsController::Instance()->OpenTopicalPopup(NewTopicalsController::AddMode::ShowAndRemove);
    HideTopicalView();
}

}
