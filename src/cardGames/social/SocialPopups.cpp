/*
 * Opens the friends popup on a chosen tab, with ShowLarge.
 */
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/social/SocialPopup.h"

namespace cardGames {

void CardGamesPopupManager::ShowSocialPopup(Mode mode, SocialTab tab)
{
    ShowLarge<SocialPopup>(mode, {}, tab);
}

}
