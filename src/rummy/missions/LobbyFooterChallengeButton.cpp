/*
 * Connects the lobby's challenge button to the challenge controller, which supplies the minimum
 * level and says whether the feature is active. The controller's data event serves both to check
 * for activation and to notice the end.
 */
#include "rummy/missions/LobbyFooterChallengeButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "rummy/missions/RummyChallengeController.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterChallengeButton)

int LobbyFooterChallengeButton::GetMinLevel() const
{
    return RummyChallengeController::GetMinLevel();
}

bool LobbyFooterChallengeButton::IsFeatureActive() const
{
    return RummyChallengeController::Instance()->IsActive();
}

void LobbyFooterChallengeButton::ListenForActivation()
{
    RummyChallengeController::Instance()->OnChallengeDataArrived.Add(
        this, &LobbyFooterChallengeButton::CheckActivation);
}

void LobbyFooterChallengeButton::SetListeners()
{
    RummyChallengeController::Instance()->OnChallengeDataArrived.Add(this, [this] {
        // The event tells of new data and not of an end, so the state is asked again each time.
        if (!IsFeatureActive())
            HandlePlanEnded();
    });
}

void LobbyFooterChallengeButton::OnClick()
{
    // The click is reported even when the feature is inactive. The check must precede front(),
    // which needs a banner to be there.
    ReportClick("Challenge");
    if (IsFeatureActive())
        IMSController::Instance()->ExecuteAction(BannersAt("F2").front(), 0);
}

}
