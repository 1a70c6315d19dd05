#include "rummy/missions/AdHocMissionInGameBannerController.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/Log.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/PanelTooltip.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionInGameBannerController, m_tooltip, m_bannerCustomGraphics, m_timerContainer,
                   m_timerText, m_currentChallengeContainer, m_challengeInfoText, m_tablesText, m_progressBar,
                   m_stagesProgressText, m_expiredContainer, OnClick)

namespace {

constexpr double closeInSeconds = 3;

// Purchases count at each table.
bool CountsHere(const Challenge& challenge)
{
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    const auto match = RummyModelManager::Instance()->activeRummyMatch;
    return !match || (rummyChallenge && rummyChallenge->AsksForPurchases()) ||
           RummyMissionController::IsChallengeActiveInActiveMatch(challenge, *match);
}

}

void AdHocMissionInGameBannerController::OnCreated()
{
    MissionController::Instance()->OnMissionsUpdated.Add(this,
                                                         &AdHocMissionInGameBannerController::OnEnabled);
}

void AdHocMissionInGameBannerController::OnEnabled()
{
    const auto mission = MissionController::Instance()->GetAdHocMission();
    if (!mission) {
        LogWarning(
            "There is an IMS Ad-Hoc-Mission popup configured while a mission (of the same type) is not "
            "configured");
        return CloseBanner();
    }
    const auto table = RummyModelManager::Instance()->GetTable();
    const std::string match = table ? table->gameId : "";
    const bool isNewMatch = m_countingMatch != match;
    if (isNewMatch && mission->IsExpired())
        return ShowEnd();
    const auto challenge = mission->GetActiveChallenge();
    if (!challenge || MissionController::IsMissionFinished(mission->Status())) {
        Log(Format("An adhoc mission banner not shown as mission is {0}", int(mission->Status())));
        return CloseBanner();
    }
    if (isNewMatch && !CountsHere(*challenge))
        return CloseBanner();
    m_countingMatch = match;
    UpdateView(*mission);
}

void AdHocMissionInGameBannerController::UpdateView(const Mission& mission)
{
    const Challenge& challenge = *mission.GetActiveChallenge();
    if (mission.assetSprite)
        m_bannerCustomGraphics->SetSprite(mission.assetSprite);
    // The strip counts progress everywhere. The mission's own popup shows which stage this is.
    m_stagesProgressText->SetText(wording::ShortAmount(challenge.progress) + "/" +
                                  wording::ShortAmount(challenge.TotalProgress()));
    m_challengeInfoText->SetText(ChallengeTexts::GetTask(challenge));
    m_tablesText->SetText(ChallengeTexts::GetCondition(challenge, mission.missionType));
    m_progressBar->Show(challenge.progress, challenge.TotalProgress());
    m_countdown = DateUtils::RunTimer(*this, mission.endDate - DateTime::LocalNow(), m_timerText, "",
                                      [this] { m_timerText->SetText(RummyMissionController::endedInMatch); });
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
    if (const auto banner = Object()->GetAbove<IMSBannerViewV2>())
        banner->Object()->SetActive(false);
}

}
