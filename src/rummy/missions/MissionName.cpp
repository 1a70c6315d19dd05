#include "rummy/missions/MissionName.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"

namespace rummy {

REGISTER_COMPONENT(MissionName)

void MissionName::OnCreated()
{
    IMSController::Instance()->IMSEventDataChanged.Add(this, &MissionName::Show);
}

void MissionName::Show()
{
    if (!HasBannerAt("F2"))
        return;
    if (const auto title = BannersAt("F2").front()->OptionalParam("title"))
        Get<ui::Label>()->SetText(*title);
}

}
