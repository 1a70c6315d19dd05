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

void MissionName::Show()
{
    const auto running = HasBannerAt("F2") ? BannersAt("F2").front()->OptionalParam("title") : std::nullopt;
    const std::string name = running.value_or(MissionController::Instance()->NextOfPlayers());
    if (!name.empty())
        Get<ui::Label>()->SetText(name);
}

}
