/*
 * Opens the avatar creation popup as a large one, handing on both arguments.
 */
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowMavatarCreationPopup(Mode mode, Closed closed)
{
    ShowLarge<AvatarCreationPopup>(mode, closed);
}

}
