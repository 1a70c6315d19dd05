/*
 * Finds a display name for the players' mission and keeps a label up to date with it. The name
 * comes from the title of the banner at "F2", so both the marketing event and the mission event
 * lead to Show.
 */
#include "rummy/missions/MissionName.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/missions/MissionController.h"
#include "common/marketing/IMSController.h"

namespace rummy {

REGISTER_COMPONENT(MissionName)

void MissionName::OnCreated()
{
    IMSController::Instance()->IMSEventDataChanged.Add(this, &MissionName::Show);
    MissionController::Instance()->OnMissionsUpdated.Add(this, &MissionName::Show);
}

std::optional<std::string> MissionName::OfRunning()
{
    // A banner without a title also gives nullopt, just like a missing banner.
    return HasBannerAt("F2") ? BannersAt("F2").front()->OptionalParam("title") : std::nullopt;
}

std::string MissionName::Of(int missionId)
{
    const auto mission = MissionController::Instance()->GetAdHocMission();
    // Mission ids are stored as text, so 42 is compared as "42".
    const bool isRunning = mission && mission->missionId == std::to_string(missionId);
    return (isRunning ? OfRunning() : std::nullopt).value_or("The mission");
}

void MissionName::Show()
{
    const std::string name = OfRunning().value_or(MissionController::Instance()->NextOfPlayers());
    // Without a name the label keeps the text it has.
    if (!name.empty())
        Get<ui::Label>()->SetText(name);
}

}
