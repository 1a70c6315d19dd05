#include "common/popups/GameServerGeneralErrorPopup.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(GameServerGeneralErrorPopup, OK_Clicked, Support_Clicked)

void GameServerGeneralErrorPopup::Support_Clicked()
{
    PopupManager::Instance()->OpenSupportPage(1, "");
    HideThis();
}

}
