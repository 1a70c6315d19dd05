/*
 * Publishes the two button handlers of an error popup by name and carries out the support one.
 */
#include "common/views/popups/GameServerGeneralErrorPopup.h"

#include "common/SupportPage.h"
#include "engine/scene/Members.h"

namespace common::views::popups {

REGISTER_COMPONENT(GameServerGeneralErrorPopup)

void GameServerGeneralErrorPopup::Describe(engine::Members<GameServerGeneralErrorPopup>& members)
{
    members.Operation("OK_Clicked", &GameServerGeneralErrorPopup::OK_Clicked)
        .Operation("Support_Clicked", &GameServerGeneralErrorPopup::Support_Clicked);
}

void GameServerGeneralErrorPopup::Support_Clicked()
{
    // Choosing support also dismisses the popup, so it needs no second click.
    OpenSupportPage(1, "");
    HideThis();
}

}
