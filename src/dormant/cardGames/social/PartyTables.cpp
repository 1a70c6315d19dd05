/*
 * Connects a marketing decision and a marketing action to the same popup.
 */
#include "dormant/cardGames/social/PartyTables.h"

#include "cardGames/lobby/Openers.h"
#include "dormant/cardGames/social/CardGamesPlayWithFriendsController.h"

namespace cardGames {

PartyTables::PartyTables()
{
    // Accepts any arguments, so one lambda fits both events. The instance is looked up at each
    // call, and without one nothing happens.
    const auto open = [](auto&&...) {
        if (const auto friends = CardGamesPlayWithFriendsController::Instance())
            friends->ShowPlayWithFriendsPopup(true, PopupManager::AddMode::ShowAndRemove);
    };
    Openers::decisions.Add(this, marketing::Decision::ShowPartyTables, open);
    Openers::actions.Add(this, marketing::Action::OpenPartyTable, open);
}

}
