#include "rummy/missions/RummyChallengeController.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(RummyChallengeController, m_icon)

void RummyChallengeController::OnCreated()
{
    Openers::FooterButtons.Add(this, MetaType::Challenge,
                               {Template::Find("missions/ChallengeFooterButton"), 2});
    TableMarks::Add(this, MetaType::Challenge, [this](const Match& offer) -> std::optional<TableMark> {
        const auto mission = MissionController::Instance()->GetAdHocMissionFromModelManager();
        const auto challenge = mission && !mission->IsExpired() ? mission->GetActiveChallenge() : nullptr;
        if (!IsActive() || !challenge || challenge->m_status != ChallengeStatus::InProgress ||
            !RummyMissionController::IsChallengeActiveInActiveMatch(*challenge, offer))
            return std::nullopt;
        return TableMark{.icon = m_icon};
    });
}

void RummyChallengeController::OnFirstFrame()
{
    IMSController::Instance()->IMSEventDataChanged.Add(this, [this] {
        OnChallengeDataArrived.Raise();
        TableMarks::Changed.Raise();
    });
}

bool RummyChallengeController::IsActive() const
{
    return SignedInLevel() >= GetMinLevel() && HasBannerAt("F2");
}

int RummyChallengeController::GetMinLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinChallengeLevel", 18);
}

}
