// Whether the player has gone on while the game waited for an answer. A popup that presents the answer would
// then cover a match or close a search.
#pragma once

#include "common/popups/PopupManager.h"

#include <functional>

namespace cardGames {

// Also true while the scene changes, and from the request for a table on.
bool HasLeftForMatch();
// Whether the player has left the open lobby, for a match or a popup.
bool HasLeftLobby();
// Whether nothing lies over the lobby, and no match is about to begin. News that come at any time wait for
// it: in the queue behind a search they would wait for the table, and then cover the cards.
bool IsLobbyFree();
// Returns a function that tells whether the player has left for a match, or begun a rematch, since this call.
std::function<bool()> WatchForMatch();
// Whether the player has left this popup, which may be gone, for another one or for a match.
template <class Popup>
bool HasGoneOnFrom()
{
    const auto popups = PopupManager::Instance();
    for (const auto& popup : {popups->GetOpenPopup(), popups->GetBasePopup()})
        if (popup.template As<Popup>())
            return popup->IsClosing() && popups->ActivePopupCount() > 1;
    return HasLeftLobby();
}

}
