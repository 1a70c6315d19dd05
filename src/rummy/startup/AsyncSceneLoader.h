#pragma once

#include "common/startup/BaseAsyncSceneLoader.h"

#include "engine/scene/Routine.h"
#include "engine/scene/Task.h"

#include <deque>
#include <memory>
#include <string>

namespace engine {
class Scene;
}
namespace cardGames {
class Table;
}

namespace rummy {

// Loads scenes on top of each other, so that the screen is never empty. If the settings enable it, a short
// transition plays between two scenes.
class AsyncSceneLoader final : public BaseAsyncSceneLoader {
    COMPONENT(AsyncSceneLoader)

public:
    void LoadLobbyScene(Action action, bool isReconnectFromGame) override;
    void LoadGameScene(Action action) override;

protected:
    void OnCreated() override;

private:
    void OnActiveSceneChanged(engine::Scene* scene);
    void Begin(const std::string& scene, Action onLoadingCompleted);
    Routine LoadTransitionSceneAsync(std::string scene, Action onLoadingCompleted);
    Routine LoadGameSceneAsync(std::string scene, Action onLoadingCompleted);
    void ReturnToLobby();
    Task<> ClearTable(std::shared_ptr<Table> table);

    std::deque<Action> m_waitingLoads;

    std::string m_loaderScene = "Loader";
    std::string m_lobbyScene = "Lobby";
    std::string m_gameScene = "Gin";
    std::string m_rummy51GameScene = "Rummy51";
    std::string m_transitionsScene = "Transition";
};

}
