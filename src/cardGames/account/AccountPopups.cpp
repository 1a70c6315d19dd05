/*
 * Ties the account popups to the popup manager: each method picks the popup's type and passes on
 * mode, callback and the popup's own arguments.
 */
#include "cardGames/account/BanUserPopup.h"
#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/account/RummyCensorshipPopupView.h"
#include "cardGames/account/SettingsPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowDisconnectedPopup(Action buttonAction, Closed closed)
{
    // Callers can't choose a mode here, unlike with the others.
    Show<DisconnectedPopup>(AddMode::ShowAndRemove, closed, buttonAction);
}

void CardGamesPopupManager::ShowBanUserPopup(Mode mode, CommonUser::AccountStatus status)
{
    // The empty braces stand for the callback on closing, which callers can't give here.
    Show<BanUserPopup>(mode, {}, status);
}

void CardGamesPopupManager::ShowSettingsPopup(Mode mode, bool disableSocialNetwork)
{
    Show<SettingsPopup>(mode, {}, disableSocialNetwork);
}

void CardGamesPopupManager::ShowCensorshipPopup(Mode mode, Closed closed)
{
    ShowLarge<RummyCensorshipPopupView>(mode, closed);
}

}
