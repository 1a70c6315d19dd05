#include "cardGames/lobby/GoneOn.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"

namespace cardGames {

bool HasLeftForMatch()
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    return IsGameSceneActive() || (scenes && scenes->isLoading);
}

std::function<bool()> WatchForMatch()
{
    // At the results of a match, only a rematch counts.
    return [wasAway = HasLeftForMatch(), match = ModelManager::Instance()->lastGameID] {
        return wasAway ? ModelManager::Instance()->lastGameID != match : HasLeftForMatch();
    };
}

}
