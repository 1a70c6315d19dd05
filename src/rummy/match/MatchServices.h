#pragma once

#include "rummy/comm/RummyGameServerManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/MatchSearch.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/services/RummySoundsController.h"

#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "common/startup/BaseAsyncSceneLoader.h"

// Short names for the services that nearly every step of a match uses. For source files only.
namespace rummy {

using AddMode = PopupManager::AddMode;

inline GameController& Game()
{
    return *GameController::Instance();
}
inline MatchSearch& Search()
{
    return *MatchSearch::Instance();
}
inline PlayerMoves& Moves()
{
    return *PlayerMoves::Instance();
}
inline MatchEnding& Ending()
{
    return *MatchEnding::Instance();
}
inline Reconnection& Reconnecting()
{
    return *Reconnection::Instance();
}
inline RummyModelManager& Models()
{
    return *RummyModelManager::Instance();
}
// Throws an Error if the player sits at no table.
inline RummyTable& LiveTable()
{
    const auto table = Models().GetTable();
    if (!table)
        throw Error("the player sits at no table");
    return *table;
}
inline RummyGameServerManager& GameServer()
{
    return *RummyGameServerManager::Instance();
}
inline CommandsManager& Commands()
{
    return GameServer().GetCommandsManager();
}
inline RummyPopupManager& Popups()
{
    return *RummyPopupManager::Instance();
}
inline RummySoundsController& Sounds()
{
    return *RummySoundsController::Instance();
}
inline BaseAsyncSceneLoader& Scenes()
{
    return *BaseAsyncSceneLoader::Instance();
}
inline LocalDataController& Settings()
{
    return *LocalDataController::Instance();
}

inline bool IsAtTable()
{
    return Scenes().currentScene == BaseAsyncSceneLoader::ActiveScene::Game;
}

// Outside a message handler, the next waiting message runs inside this call.
inline void ReleaseOtherQueue(std::string_view caller)
{
    Commands().EnableCommandsQueue(QueueTypes::Other, caller);
}

}
