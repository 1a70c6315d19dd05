#include "cardGames/lobby/GoneOn.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/startup/BaseAsyncSceneLoader.h"

namespace cardGames {

bool HasLeftForMatch()
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    return IsGameSceneActive() || (scenes && scenes->isLoading);
}

std::function<bool()> WatchForMatch()
{
    return [wasAway = HasLeftForMatch()] { return !wasAway && HasLeftForMatch(); };
}

}
