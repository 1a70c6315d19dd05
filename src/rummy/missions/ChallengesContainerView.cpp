/*
 * Builds a view for each challenge of a mission and then plays the difference between the mission
 * as last seen and as it is now. SetMissionView has to come first, since Animate walks through the
 * views that it made. Animate takes the challenges in order and waits for each clip or fill to
 * end. After each step it changes the last seen mission to match and hands it to the
 * MissionController, so that copy records how far the player has watched.
 */
#include "rummy/missions/ChallengesContainerView.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Task.h"
#include "rummy/missions/ChallengeView.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(ChallengesContainerView, m_challenge, m_stamp, m_challengesContainer, m_missionPrizes,
                   m_coinsText, m_goodsHolder)

void ChallengesContainerView::SetMissionView(const Mission& mission)
{
    // The list is emptied before the old views are destroyed, so it holds none of them when the
    // new ones are added.
    for (const auto& old : std::exchange(m_challenges, {}))
        old->Object()->Destroy();
    const auto& view = mission.missionType == MissionTypes::PurchaseOnly ? m_stamp : m_challenge;
    for (const auto& challenge : mission.challenges) {
        m_challenges.push_back(view->Make<ChallengeView>(m_challengesContainer));
        m_challenges.back()->SetupChallengeView(*challenge, mission.missionType);
    }
    const bool hasPrize = mission.goodsList && !mission.goodsList->IsEmpty();
    m_missionPrizes->Object()->SetActive(hasPrize);
    if (!hasPrize)
        return;
    m_missionPrizes->Object()->SetLastSibling();
    ChallengeView::ShowPrize(*mission.goodsList, m_coinsText, m_goodsHolder);
    if (MissionController::IsMissionFinished(mission.Status()))
        m_missionPrizes->Play("CompletedMission");
}

void ChallengesContainerView::PlayAnimationIfNeeded(const std::shared_ptr<Mission>& lastViewed,
                                                    const std::shared_ptr<Mission>& mission)
{
    m_animation = Animate(lastViewed, mission);
}

// The missions are taken by value, so that the routine shares their ownership while it is
// suspended.
Routine ChallengesContainerView::Animate(std::shared_ptr<Mission> lastViewed,
                                         std::shared_ptr<Mission> mission)
{
    const auto missions = MissionController::Instance();
    const size_t count = std::min(lastViewed->challenges.size(), mission->challenges.size());
    // The two missions and the views may differ in number, so the shortest list sets the limit for
    // the index.
    for (size_t i = 0; i < std::min(count, m_challenges.size()); ++i) {
        const auto view = m_challenges[i];
        Challenge& seen = *lastViewed->challenges[i];
        const Challenge& live = *mission->challenges[i];
        // The steps follow on from each other within one pass: a challenge last seen locked at 0
        // that is now completed at 3 is unlocked, filled from 0 to 3 and then completed.
        if (seen.status == ChallengeStatus::Locked && live.status != ChallengeStatus::Locked) {
            const Completion<bool> ended;
            view->PlayAnimation("Unlock", {this, [ended] { ended.Set(true); }});
            co_await ended;
            // Set to InProgress rather than to the live state, because otherwise a challenge that
            // is already finished would skip its "Complete" clip below.
            seen.status = ChallengeStatus::InProgress;
            missions->SetLastViewedAdHocMission(*lastViewed);
        }
        if (seen.progress != live.progress) {
            const Completion<bool> ended;
            // For a stamp the callback comes before the co_await is reached, so the Completion
            // must already be able to hold its result.
            view->PlayChallengeFillAnimation(seen.progress, live, {this, [ended] { ended.Set(true); }});
            co_await ended;
            seen.progress = live.progress;
            missions->SetLastViewedAdHocMission(*lastViewed);
        }
        if (!MissionController::IsChallengeFinished(seen.status) &&
            MissionController::IsChallengeFinished(live.status)) {
            const Completion<bool> ended;
            view->PlayAnimation("Complete", {this, [ended] { ended.Set(true); }});
            co_await ended;
            seen.status = live.status;
            lastViewed->IncreaseActiveChallenge();
            missions->SetLastViewedAdHocMission(*lastViewed);
        }
    }
    // The last seen status guards the clip: once it has been set to the live one, a further call
    // doesn't play the prize again.
    if (MissionController::IsMissionFinished(mission->Status()) &&
        lastViewed->Status() == MissionStatus::InProgress) {
        m_missionPrizes->Play("CompletedMission");
        lastViewed->SetStatus(mission->Status());
        missions->SetLastViewedAdHocMission(*lastViewed);
    }
}

}
