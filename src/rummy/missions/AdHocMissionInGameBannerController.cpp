/*
 * Shows the current state of one mission in a strip, without replaying progress. OnEnabled decides
 * between three outcomes: the banner is hidden if the mission is absent, finished or without an
 * active challenge, the end view appears if it has expired, and otherwise UpdateView fills in
 * texts, bar and countdown. Updates of the missions run the same decision again.
 */
#include "rummy/missions/AdHocMissionInGameBannerController.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/Log.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/PanelTooltip.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionInGameBannerController, m_tooltip, m_bannerCustomGraphics, m_timerContainer,
                   m_timerText, m_currentChallengeContainer, m_challengeInfoText, m_tablesText, m_progressBar,
                   m_stagesProgressText, m_expiredContainer, OnClick)

namespace {

constexpr double closeInSeconds = 3;

}

void AdHocMissionInGameBannerController::OnCreated()
{
    // An update leaves the strip of an expired mission as it is. The end view comes only when the
    // object is enabled again.
    MissionController::Instance()->OnMissionsUpdated.Add(this, [this] {
        const auto mission = RummyMissionController::Instance()->MissionOf(*this);
        if (!mission || !mission->IsExpired()) // A match that began in time still counts.
            OnEnabled();
    });
}

void AdHocMissionInGameBannerController::OnEnabled()
{
    const auto mission = RummyMissionController::Instance()->MissionOf(*this);
    if (!mission) {
        LogWarning("An offer shows a mission that the player does not have");
        return CloseBanner();
    }
    // Asked before the check for a finished mission, so one that is both finished and expired
    // shows its end instead of hiding the banner.
    if (mission->IsExpired())
        return ShowEnd();
    if (!mission->GetActiveChallenge() || MissionController::IsMissionFinished(mission->Status())) {
        Log(Format("The mission's panel stays hidden in the state {0}", int(mission->Status())));
        return CloseBanner();
    }
    UpdateView(*mission);
}

void AdHocMissionInGameBannerController::UpdateView(const Mission& mission)
{
    // OnEnabled has ruled out a missing challenge, so the pointer is not checked here. Another
    // caller would have to do the same.
    const Challenge& challenge = *mission.GetActiveChallenge();
    // A mission without its own image leaves the present graphic in place.
    if (mission.assetSprite)
        m_bannerCustomGraphics->SetSprite(mission.assetSprite);
    // The strip counts progress everywhere. The mission's own popup shows which stage this is.
    m_stagesProgressText->SetText(wording::ShortAmount(challenge.progress) + "/" +
                                  wording::ShortAmount(challenge.TotalProgress()));
    m_challengeInfoText->SetText(ChallengeTexts::GetTask(challenge));
    m_tablesText->SetText(ChallengeTexts::GetCondition(challenge, mission.missionType));
    m_progressBar->Show(challenge.progress, challenge.TotalProgress());
    // No handler is passed for the end of the countdown, so the strip does not change to the end
    // view by itself.
    m_countdown = DateUtils::RunTimer(*this, mission.endDate - DateTime::LocalNow(), m_timerText);
}

void AdHocMissionInGameBannerController::ShowEnd()
{
    m_timerContainer->SetActive(false);
    m_currentChallengeContainer->SetActive(false);
    m_expiredContainer->SetActive(true);
}

void AdHocMissionInGameBannerController::OnClick()
{
    m_tooltip->Toggle(closeInSeconds);
}

void AdHocMissionInGameBannerController::CloseBanner()
{
    // Switches off the whole banner around this object. If there is none above it, nothing is
    // hidden.
    if (const auto banner = Object()->GetAbove<IMSBannerViewV2>())
        banner->Object()->SetActive(false);
}

}
