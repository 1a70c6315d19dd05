#include "rummy/missions/LobbyFooterChallengeButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "common/platform/analytics/AnalyticsController.h"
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
        if (!IsFeatureActive())
            HandlePlanEnded();
    });
}

void LobbyFooterChallengeButton::OnClick()
{
    AnalyticsController::Instance()->LogEvent("Challenge_footer_button_clicked");
    ReportActivity("ChallengeFooterPressed");
    if (IsFeatureActive())
        IMSController::Instance()->ExecuteAction(BannersAt("F2").front(), 0);
}

}
