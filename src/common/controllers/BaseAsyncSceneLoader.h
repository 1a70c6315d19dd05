#pragma once

#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

#include <functional>

namespace common::controllers {

// Changes between the lobby and the table. The game that is played knows how.
class BaseAsyncSceneLoader
    : public engine::Component,
      public engine::SingleInstance<BaseAsyncSceneLoader, engine::InstancePolicy::FirstStays> {
    COMPONENT(BaseAsyncSceneLoader)

public:
    using Action = std::function<void()>;
    enum class ActiveScene { Loader, Lobby, Game };

    virtual void LoadLobbyScene(Action action, bool isReconnectFromGame) = 0;
    virtual void LoadGameScene(Action action) = 0;

    ActiveScene CurrentScene = ActiveScene::Loader;
    Action AnimateTransitionOut; // ends the picture between two scenes, once the next one is loaded
};

}
