#include "common/popups/GameServerGeneralErrorPopup.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(GameServerGeneralErrorPopup)

void GameServerGeneralErrorPopup::Describe(Members<GameServerGeneralErrorPopup>& members)
{
    members.Operation("OK_Clicked", &GameServerGeneralErrorPopup::OK_Clicked)
        .Operation("Support_Clicked", &GameServerGeneralErrorPopup::Support_Clicked);
}

void GameServerGeneralErrorPopup::Support_Clicked()
{
    PopupManager::Instance()->OpenSupportPage(1, "");
    HideThis();
}

}
