#include "cardGames/lobby/VariantRoomPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

void CardGamesPopupManager::ShowVariantRoom(Mode mode, Closed closed)
{
    if (const auto marketing = IMSController::Instance(); marketing && marketing->HasBannerByLocation("M1"))
        Show<VariantRoomPopup>(mode, closed);
    else
        ShowAutoMessagePopup("Come back later! New games will be available shortly.", 4,
                             AddMode::ShowAndRemove);
}

}
