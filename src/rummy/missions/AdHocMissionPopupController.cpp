/*
 * Shows a mission in a popup and plays what has changed since the player last viewed it. OnEnabled
 * closes the popup if the mission is missing, shows the end if it has expired, and otherwise draws
 * the last viewed state. After a pause, PlayAnimations hands the last viewed and the live mission
 * to the container view. OnMissionsUpdated repeats that step when the mission advances while the
 * popup is open.
 */
#include "rummy/missions/AdHocMissionPopupController.h"

#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/missions/ChallengesContainerView.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionPopupController, m_challenges, m_timerContainer, m_timerText, m_missionExpired,
                   m_additionalCoinsHeader, m_additionalCoinsHeaderText)

namespace {

constexpr double pauseBeforeAnimation = 0.85;

// Returns "10%" for a mission whose challenges pay a share of the winnings, or an empty text.
std::string AdditionalCoinsText(const Mission& mission)
{
    std::string text;
    // Each entry replaces the text of the one before, so with several shares the last one is
    // shown.
    for (const auto& challenge : mission.challenges)
        for (const auto& coins : challenge->goodsList->additionalCoins)
            text = wording::Percent(coins.percentage);
    return text;
}

}

void AdHocMissionPopupController::OnEnabled()
{
    const auto missions = MissionController::Instance();
    // The object can be enabled more than once. Removing the handler first keeps a single
    // subscription.
    missions->OnMissionsUpdated.Remove(this, &AdHocMissionPopupController::OnMissionsUpdated);
    missions->OnMissionsUpdated.Add(this, &AdHocMissionPopupController::OnMissionsUpdated);
    m_mission = RummyMissionController::Instance()->MissionOf(*this);
    if (!m_mission || m_mission->challenges.empty()) {
        LogWarning("An offer shows a mission that the player does not have");
        SetToExpiredView();
        if (const auto popup = Object()->GetAbove<PopupBase>())
            m_animation = Close(popup);
        return;
    }
    const std::string additional = AdditionalCoinsText(*m_mission);
    // Set both ways, so a popup that is enabled again does not keep the header of an earlier
    // mission.
    m_additionalCoinsHeader->SetActive(!additional.empty());
    m_additionalCoinsHeaderText->SetText(additional);
    if (m_mission->IsExpired())
        return SetToExpiredView();
    const bool isFinished = MissionController::IsMissionFinished(m_mission->Status());
    // A finished mission loses its countdown and marks but still goes on to the animation, as its
    // last challenge may not have been shown yet.
    if (isFinished)
        ResetBCIndicator();
    m_timerContainer->SetActive(!isFinished);
    if (!isFinished)
        m_missionExpireRoutine = DateUtils::RunTimer(*this, m_mission->endDate - DateTime::LocalNow(),
                                                     m_timerText, "", [this] { SetToExpiredView(); });
    // Draws the state the player last saw, which gives the animation after the pause a difference
    // to play.
    m_challenges->SetMissionView(*missions->GetLastViewedAdHocMission(*m_mission));
    m_animation = AnimateSoon();
}

// The popup has not opened yet.
Routine AdHocMissionPopupController::Close(Ref<PopupBase> popup)
{
    // Waits for this very popup, so another one that is open in the meantime does not end the
    // wait.
    const auto isOpen = [popup] { return PopupManager::Instance()->GetOpenPopup() == popup; };
    co_await Until(isOpen);
    popup->OnClose();
}

Routine AdHocMissionPopupController::AnimateSoon()
{
    co_await RealSeconds(pauseBeforeAnimation);
    PlayAnimations();
}

void AdHocMissionPopupController::PlayAnimations()
{
    // The last viewed state is fetched anew each time, since it may have moved on after OnEnabled.
    m_challenges->PlayAnimationIfNeeded(MissionController::Instance()->GetLastViewedAdHocMission(*m_mission),
                                        m_mission);
}

// A purchase in the same popup may have advanced the mission.
void AdHocMissionPopupController::OnMissionsUpdated()
{
    const auto mission = RummyMissionController::Instance()->MissionOf(*this);
    // Only the same mission is taken over, because another one would not match the challenges
    // already drawn.
    if (!m_mission || !mission || mission->missionId != m_mission->missionId)
        return;
    m_mission = mission;
    // During the pause or a running animation only m_mission is replaced. After the pause,
    // PlayAnimations reads the newer mission anyway.
    if (!m_animation.IsRunning() && !m_challenges->IsPlaying())
        PlayAnimations();
}

void AdHocMissionPopupController::SetToExpiredView()
{
    // The countdown also leads here while the popup is open, so the view already drawn has to be
    // hidden as well.
    ResetBCIndicator();
    m_timerContainer->SetActive(false);
    m_challenges->Object()->SetActive(false);
    m_missionExpired->SetActive(true);
}

// Hides the marks of the packages that counted for the mission.
void AdHocMissionPopupController::ResetBCIndicator()
{
    // The search starts at the popup's own object, so it also finds marks outside this component's
    // object. Without a popup the list is empty.
    const auto popup = Object()->GetAbove<PopupBase>();
    for (const auto& indicator :
         popup ? FindDeepChildren(popup->Object(), "BCIndicator") : std::vector<Ref<SceneObject>>())
        indicator->SetActive(false);
}

}
