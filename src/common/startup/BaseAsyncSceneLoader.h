#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <string>

namespace common {

// Switches between the lobby scene and the table scene. Each game implements it.
class BaseAsyncSceneLoader : public Component,
                             public SingleInstance<BaseAsyncSceneLoader, engine::InstancePolicy::FirstStays> {
    COMPONENT(BaseAsyncSceneLoader)

public:
    using Action = std::function<void()>;
    enum class ActiveScene { Loader, Lobby, Game };

    // The action is called once the scene is loaded. A call during a load waits for that load to end.
    virtual void LoadLobbyScene(Action action, bool isReconnectFromGame) = 0;
    virtual void LoadGameScene(Action action) = 0; // of the game that is played now

    ActiveScene currentScene = ActiveScene::Loader;
    bool isLoading = false;
    bool isComingFromTheNewGameScenario = false; // The table's cloth is kept for the next match.
    Action animateTransitionOut;                 // ends the transition once the next scene is loaded

    // Set when a reconnect fails while a scene is being loaded. The loader then returns to the lobby, with
    // the message if there is one.
    bool automaticReturnDueToFailedReconnect = false;
    std::string automaticReturnMessage;

    // Raised when the lobby is loaded again and must be refreshed. The argument is true after an attempt to
    // reconnect.
    Event<bool> OnLobbyLoaded;
    Event<> OnGameLoaded;
    Event<> OnTableLeft; // its graphics are no longer needed
};

ENUM_NAMES(BaseAsyncSceneLoader::ActiveScene, Loader, Lobby, Game)

}
