#include "cardGames/lobby/GoneOn.h"

#include "cardGames/lobby/LobbyContext.h"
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

std::function<bool()> WatchForMatch()
{
    return [wasAway = HasLeftForMatch()] { return !wasAway && HasLeftForMatch(); };
}

}
