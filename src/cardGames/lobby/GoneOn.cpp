/*
 * Judges from the scene, the server connection and the popups whether the player is still in the
 * lobby, with HasLeftForMatch as the base of the other checks.
 */
#include "cardGames/lobby/GoneOn.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/comm/GameServerManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"

namespace cardGames {

bool HasLeftForMatch()
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const auto server = GameServerManager::Instance();
    return IsGameSceneActive() || (scenes && scenes->isLoading) || (server && server->connected);
}

bool HasLeftLobby()
{
    return HasLeftForMatch() || PopupManager::Instance()->IsPopupShown();
}

bool IsLobbyFree()
{
    // Introductions lie among the overlays, without being any.
    return !HasLeftLobby() && OverlaysManager::Instance()->Object()->ChildCount() == 0;
}

// Both values are captured at the call. If the player is already away, HasLeftForMatch would be
// true at once, so the game's ID decides instead: 7 at the call and 8 later means a rematch.
std::function<bool()> WatchForMatch()
{
    // At the results of a match, only a rematch counts.
    return [wasAway = HasLeftForMatch(), match = ModelManager::Instance()->lastGameID] {
        return wasAway ? ModelManager::Instance()->lastGameID != match : HasLeftForMatch();
    };
}

}
