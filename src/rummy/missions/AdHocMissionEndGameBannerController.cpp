/*
 * Replays what a match or a purchase has added to a mission, by moving the last viewed state step
 * by step towards the live one. ShowMission draws the last viewed state and waits for the banner
 * to open or a purchase to complete. Animate then fills the bar, plays the clip of a completed
 * challenge and slides to the next, saving the last viewed state as it goes. A mission that is
 * over ends in ShowCompleted or MissionExpired instead.
 */
#include "rummy/missions/AdHocMissionEndGameBannerController.h"

#include "cardGames/endGame/EndGameBannerView.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Task.h"
#include "foundation/DateUtils.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionEndGameBannerController, m_animator, m_timerContainer, m_timer,
                   m_currentChallengeContainer, m_challengeTitle, m_tablesText, m_progressBar,
                   m_stagesProgress, m_completedMission, m_expiredMission, PlayCompleteAnimationDone)

namespace {

// Applies to the way out and again to the way back in, so a change of challenge takes twice as
// long.
constexpr double slideTime = 0.2;
constexpr float slideWidth = 500;

}

void AdHocMissionEndGameBannerController::OnCreated()
{
    ShowMission();
}

// A mission that has begun during the match may arrive after its banner.
void AdHocMissionEndGameBannerController::ShowMission()
{
    const auto missions = MissionController::Instance();
    // This method is its own handler for updates. Removing it first keeps at most one
    // subscription, and none once the mission is known.
    missions->OnMissionsUpdated.Remove(this, &AdHocMissionEndGameBannerController::ShowMission);
    m_mission = RummyMissionController::Instance()->MissionOf(*this);
    const bool isKnown = m_mission && !m_mission->challenges.empty();
    // Hides the whole object while the mission is unknown. The update handler shows it again.
    Object()->SetActive(isKnown);
    if (!isKnown) {
        LogWarning("An offer shows a mission that the player does not have");
        missions->OnMissionsUpdated.Add(this, &AdHocMissionEndGameBannerController::ShowMission);
        return;
    }
    if (m_mission->IsExpired())
        return MissionExpired();
    // The last viewed state decides here, not the live one. A mission that this match has finished
    // still gets its last challenge played.
    const auto lastViewed = missions->GetLastViewedAdHocMission(*m_mission);
    if (MissionController::IsMissionFinished(lastViewed->Status()))
        return ShowCompleted();
    SetMissionView(*lastViewed);
    // Reached once per object, since ShowMission runs again only after it has returned early for
    // an unknown mission. The handlers are therefore not added twice.
    EndGameBannerView::OnShowBanner.Add(this, &AdHocMissionEndGameBannerController::OnShowBanner);
    CashierController::Instance()->PurchaseCompleted.Add(this, [this](const auto&, const auto&) {
        if (m_mission->IsPurchaseMission())
            OnShowBanner();
    });
    const auto banner = Object()->GetAbove<EndGameBannerView>();
    if (banner && banner->IsOpen()) // the content has come late
        OnShowBanner();
}

void AdHocMissionEndGameBannerController::SetMissionView(const Mission& mission)
{
    // Started before the check for a challenge, so the expiry is also noticed for a mission that
    // has none active.
    m_missionExpireRoutine = DateUtils::RunTimer(*this, mission.endDate - DateTime::LocalNow(), m_timer, "",
                                                 [this] { MissionExpired(); });
    const auto challenge = mission.GetActiveChallenge();
    if (!challenge)
        return;
    m_challengeTitle->SetText(ChallengeTexts::GetTask(*challenge));
    m_tablesText->SetText(ChallengeTexts::GetCondition(*challenge, mission.missionType));
    m_stagesProgress->SetText(Format("Stage {0}", challenge->order));
    m_progressBar->Show(challenge->progress, challenge->TotalProgress());
}

void AdHocMissionEndGameBannerController::OnShowBanner()
{
    m_animation = Animate();
}

Routine AdHocMissionEndGameBannerController::Animate()
{
    const auto missions = MissionController::Instance();
    co_await RealSeconds(0.1);
    // A reply may have replaced the mission since the banner was made, and its popup may have shown a part.
    const auto present = RummyMissionController::Instance()->MissionOf(*this);
    // A different mission would not fit the challenges on view, so only a newer state of the same
    // one is taken over.
    if (present && present->missionId == m_mission->missionId)
        m_mission = present;
    const auto lastViewed = missions->GetLastViewedAdHocMission(*m_mission);
    if (MissionController::IsMissionFinished(lastViewed->Status()))
        co_return ShowCompleted();
    SetMissionView(*lastViewed);
    // This runs also if the player goes on while the bar fills. After the next match it would be behind.
    const std::shared_ptr<void> atTheEnd(nullptr, [missions, mission = m_mission](void*) {
        // A shared_ptr calls its deleter even for a null pointer, so this runs when the
        // coroutine's frame is destroyed, however far it got. The mission is captured by value
        // because m_mission may be going away too.
        if (missions)
            missions->SetLastViewedAdHocMission(*mission);
    });
    // Each turn replays one challenge, with seen as last shown and live as it is now. If seen is
    // at 3 of 5 and live at 5 of 5, the bar fills from 3 to 5, the clip plays, and the next turn
    // compares the following challenge.
    while (const auto seen = lastViewed->GetActiveChallenge()) {
        const auto live = m_mission->GetChallenge(lastViewed->ActiveChallengeIndex());
        // Progress can drop, say from 3 to 0. There is nothing to fill then, so the live state is
        // drawn at once.
        if (!live || live->progress < seen->progress) { // a streak has ended
            SetMissionView(*m_mission);
            break;
        }
        // Equal progress skips only the fill. A challenge whose status alone has changed still
        // gets its clip below.
        if (seen->progress != live->progress) {
            const Completion<bool> filled;
            m_progressBar->Fill(seen->progress, live->progress, live->TotalProgress(),
                                ChallengeProgress::eventSpeed, {this, [filled] { filled.Set(true); }});
            co_await filled;
            seen->progress = live->progress;
            missions->SetLastViewedAdHocMission(*lastViewed);
        }
        // Goes on only if the challenge has finished since it was last shown.
        if (MissionController::IsChallengeFinished(seen->status) ||
            !MissionController::IsChallengeFinished(live->status))
            break;
        const Completion<bool> completed;
        // Set before the clip starts, because the clip's report uses whatever callback is stored
        // at that moment.
        m_completeAnimationDone = {this, [completed] { completed.Set(true); }};
        m_animator->Play("Completing");
        co_await completed;
        seen->status = live->status;
        // Must be read before IncreaseActiveChallenge moves the index. With 3 challenges, index 2
        // gives 3 == 3 and is the last.
        const bool isLast = lastViewed->ActiveChallengeIndex() + 1 == lastViewed->GetNumChallenges();
        if (isLast)
            lastViewed->SetStatus(m_mission->Status());
        lastViewed->IncreaseActiveChallenge();
        // Marks the next challenge as open, so the next turn plays its clip too if the live one is
        // already finished.
        if (const auto next = lastViewed->GetActiveChallenge(); !isLast)
            next->status = ChallengeStatus::InProgress;
        missions->SetLastViewedAdHocMission(*lastViewed);
        co_await RealSeconds(1);
        if (isLast) {
            ShowCompleted();
            break;
        }
        co_await motion::MoveAnchored(Object(), {slideWidth, 0}, slideTime).Ease(motion::Ease::InQuad);
        m_animator->Play("InProgress");
        // Changed between the two slides, so the old challenge leaves and the new one arrives.
        SetMissionView(*lastViewed);
        co_await motion::MoveAnchored(Object(), {}, slideTime).Ease(motion::Ease::InQuad);
    }
}

void AdHocMissionEndGameBannerController::PlayCompleteAnimationDone()
{
    // Emptied before the call. Clearing it afterwards could wipe out a callback that the resumed
    // routine has just stored.
    std::exchange(m_completeAnimationDone, {})();
}

void AdHocMissionEndGameBannerController::ShowCompleted()
{
    m_timerContainer->SetActive(false);
    m_currentChallengeContainer->SetActive(false);
    m_completedMission->SetActive(true);
    m_animator->Play("Completed");
}

void AdHocMissionEndGameBannerController::MissionExpired()
{
    m_timerContainer->SetActive(false);
    m_currentChallengeContainer->SetActive(false);
    m_completedMission->SetActive(false);
    m_expiredMission->SetActive(true);
}

}
