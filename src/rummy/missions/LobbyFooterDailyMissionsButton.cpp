/*
 * Connects the lobby's daily mission button to the mission controller and the model. The
 * controller's events drive activation, updates and the end of the plan, while the model supplies
 * the badge's count and the progress bar. A click goes to the popup manager, which decides between
 * the board and a message.
 */
#include "rummy/missions/LobbyFooterDailyMissionsButton.h"

#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterDailyMissionsButton)

int LobbyFooterDailyMissionsButton::GetMinLevel() const
{
    return MissionController::Instance()->MinDailyMissionsLevel;
}

bool LobbyFooterDailyMissionsButton::IsFeatureActive() const
{
    return !MissionController::Instance()->IsMissionExpired();
}

void LobbyFooterDailyMissionsButton::ListenForActivation()
{
    // The same event is used again in SetListeners, but here it leads to CheckActivation, and
    // there to UpdateButton.
    MissionController::Instance()->OnMissionsUpdated.Add(this,
                                                         &LobbyFooterDailyMissionsButton::CheckActivation);
}

void LobbyFooterDailyMissionsButton::SetListeners()
{
    MissionController::Instance()->OnMissionsUpdated.Add(this, &LobbyFooterDailyMissionsButton::UpdateButton);
    // Expiry has an event of its own, so the end of the plan does not depend on an update of the
    // missions.
    MissionController::Instance()->DailyMissionExpired.Add(this,
                                                           &LobbyFooterDailyMissionsButton::HandlePlanEnded);
}

void LobbyFooterDailyMissionsButton::OnClick()
{
    ReportClick("DailyMission");
    RummyPopupManager::Instance()->ShowDailyMissionsPopup(PopupManager::AddMode::ShowAndRemove);
}

void LobbyFooterDailyMissionsButton::InitializeNotifications()
{
    // Completed challenges are those whose prize still waits, so the badge shows 2 when two prizes
    // can be collected.
    const auto completed =
        RummyModelManager::Instance()->DailyMissionChallengesThatAre(ChallengeStatus::Completed);
    m_notificationBadge->SetNotification(int(completed.size()));
}

void LobbyFooterDailyMissionsButton::SetProgressBar()
{
    const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::Standard);
    const auto active = mission ? mission->GetActiveChallenge() : nullptr;
    // A missing mission or challenge gives a target of zero, and the test below then skips the
    // access through the null pointer. With a challenge at 3 of 12 the bar gets 0.25.
    const int target = active ? active->TotalProgress() : 0;
    m_progressBar->InitializeWithProgressionPercent(
        target > 0 ? float(active->m_progress) / float(target) : 0, 0);
}

}
