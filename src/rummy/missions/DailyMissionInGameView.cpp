/*
 * Keeps the daily challenge's panel in step with the match. OnRound resets what the last match
 * left behind and shows the active challenge, and on a fresh first round it also opens the
 * tooltip. OnResults turns to the challenge that the match advanced and shows the count of prizes
 * to collect. From then until the next OnRound, mission updates may change the panel. The flags
 * m_areResultsShown and m_hasAdvanced carry this phase between the callbacks.
 */
#include "rummy/missions/DailyMissionInGameView.h"

#include "cardGames/match/EndOfMatch.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Random.h"
#include "engine/motion/Animator.h"
#include "foundation/DateUtils.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/DailyMissionPopup.h"
#include "rummy/missions/PanelTooltip.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(DailyMissionInGameView, m_animator, m_timerText, m_titleText, m_descriptionText,
                   m_panelProgress, m_tooltip, m_tooltipProgress, m_unclaimedCounterContainer,
                   m_unclaimedCounterText, OnClick, DailyMissionIdleSwitch)

namespace {

constexpr double tooltipTime = 5;

std::shared_ptr<Mission> TodaysMission()
{
    return MissionController::Instance()->model.GetMission(MissionTypes::Standard);
}

}

void DailyMissionInGameView::OnCreated()
{
    // The tooltip's bar is filled when it opens, so that the player sees it move. Before a
    // challenge has been shown there is nothing to fill.
    m_tooltip->OnShown.Add(this, [this] {
        if (m_challenge)
            m_tooltipProgress->SetFillAndText(*m_mission, *m_challenge);
    });
    // Once control has returned, the tooltip opens by itself if OnResults found an advanced
    // challenge.
    EndOfMatch::ControlReturned.Add(this, [this] {
        if (m_hasAdvanced)
            m_tooltip->ShowTooltip(tooltipTime, PanelTooltip::Place::BelowTheStrip);
    });
    MissionController::Instance()->OnMissionsUpdated.Add(this, &DailyMissionInGameView::OnMissionsUpdated);
}

bool DailyMissionInGameView::IsLive() const
{
    return RummyMissionController::Instance()->ShouldShowDailyMissionButtonInGame();
}

void DailyMissionInGameView::OnRound(bool isFromLoseFocus)
{
    // Both flags are cleared first, so that updates during the round don't switch the panel and
    // the old match's progress isn't announced again.
    m_areResultsShown = m_hasAdvanced = false;
    m_telling.Stop();
    HideUnclaimedNotification();
    UpdateModel();
    // Later rounds and a return from lost focus don't repeat the introduction.
    if (RummyModelManager::Instance()->table->currRound == 1 && !isFromLoseFocus)
        m_telling = TellChallenge();
}

Routine DailyMissionInGameView::TellChallenge()
{
    // The token belongs to this routine, which holds it until the wait below is over. Its value is
    // not used here.
    const std::shared_ptr<void> voice = std::make_shared<int>();
    TableBannerView::Instance()->speaking = voice;
    m_tooltip->ShowTooltip(tooltipTime);
    co_await RealSeconds(tooltipTime);
}

void DailyMissionInGameView::UpdateModel()
{
    m_tooltip->HideTooltip();
    const auto mission = TodaysMission();
    // Without an active challenge the tooltip is closed, but the panel keeps its last texts and
    // countdown.
    if (!mission || !mission->GetActiveChallenge())
        return;
    ShowChallenge(mission->GetActiveChallenge());
    // The panel stays after the mission's end, because a match that began in time counts.
    m_countdown = DateUtils::RunTimer(*this, mission->endDate - DateTime::LocalNow(), m_timerText);
}

void DailyMissionInGameView::ShowChallenge(const std::shared_ptr<Challenge>& challenge)
{
    if (const auto mission = TodaysMission()) // It may have ended during the match.
        m_mission = mission;
    // If today's mission is gone, the one stored earlier still serves. The method gives up only if
    // there has never been one.
    if (!m_mission)
        return;
    m_titleText->SetText(ChallengeTexts::GetTask(*challenge));
    m_descriptionText->SetText(ChallengeTexts::GetCondition(*challenge, MissionTypes::Standard));
    m_panelProgress->SetFillAndText(*m_mission, *challenge);
    m_challenge = challenge;
}

// The match may have completed the challenge, so the next one is open already.
void DailyMissionInGameView::OnResults()
{
    // Set even if no challenge has advanced, because prizes from earlier matches may still wait
    // and the click and update handlers depend on it.
    m_areResultsShown = true;
    if (const auto& challenge = MissionController::Instance()->LastAdvancedChallenge()) {
        ShowChallenge(challenge);
        m_hasAdvanced = true;
    }
    ShowUnclaimedCounter();
}

void DailyMissionInGameView::OnMissionsUpdated()
{
    if (!m_areResultsShown)
        return;
    // The counter is refreshed before its container is tested, as that call decides whether the
    // container is active. While a prize waits, the panel therefore stays on the challenge that
    // the match advanced.
    const auto mission = TodaysMission();
    const auto open = mission ? mission->GetActiveChallenge() : nullptr;
    // When the prize has been collected, the panel turns to the challenge that is open now.
    ShowUnclaimedCounter();
    // The match's report of the shown challenge is a copy, which does not learn of the collection.
    if (open && m_challenge && !m_unclaimedCounterContainer->IsActive())
        ShowChallenge(open);
}

void DailyMissionInGameView::ShowUnclaimedCounter()
{
    // Counts the completed challenges, which are those whose prize has not been collected. With
    // none, the counter is hidden.
    const auto completed =
        MissionController::Instance()->model.DailyMissionChallengesThatAre(ChallengeStatus::Completed);
    m_unclaimedCounterContainer->SetActive(!completed.empty());
    m_unclaimedCounterText->SetText(std::to_string(completed.size()));
}

void DailyMissionInGameView::OnClick()
{
    // Both conditions are needed: during a match, or with no prize waiting, the click toggles the
    // tooltip.
    if (m_areResultsShown && m_unclaimedCounterContainer->IsActive())
        return DailyMissionPopup::Open(PopupManager::AddMode::ShowAndKeep);
    m_tooltip->Toggle(tooltipTime);
}

void DailyMissionInGameView::DailyMissionIdleSwitch()
{
    m_animator->SetWhole("IdleSwitch", engine::data::Random::Shared().Next(0, 2));
}

}
