#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace common {

// Changes between the lobby and the table. The game that is played knows how.
class BaseAsyncSceneLoader : public Component,
                             public SingleInstance<BaseAsyncSceneLoader, engine::InstancePolicy::FirstStays> {
    COMPONENT(BaseAsyncSceneLoader)

public:
    using Action = std::function<void()>;
    enum class ActiveScene { Loader, Lobby, Game };

    // The action is called once the scene is loaded. A call during a load waits for that load to end.
    virtual void LoadLobbyScene(Action action, bool isReconnectFromGame) = 0;
    virtual void LoadGameScene(Action action) = 0; // of the game that is played now

    ActiveScene CurrentScene = ActiveScene::Loader;
    bool isLoading = false;
    bool isComingFromTheNewGameScenario = false; // the lobby is only a stop on the way to the next table
    Action AnimateTransitionOut; // ends the picture between two scenes, once the next one is loaded

    // Set when a lost table can't be found again while a scene is being loaded: it then leads back to the
    // lobby, with a message if there is one.
    bool AutomaticReturnDueToFailedReconect = false;
    std::string AutomaticReturnMessage;

    // The lobby stands again and has to be brought up to date; true after a lost table was looked for.
    Event<bool> OnLobbyLoaded;
    Event<> OnGameLoaded;
    Event<> OnTableLeft; // for good: what it looked like no longer matters
};

ENUM_NAMES(BaseAsyncSceneLoader::ActiveScene, Loader, Lobby, Game)

}
