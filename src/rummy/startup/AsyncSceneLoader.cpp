/*
 * Moves the game between its lobby and table scenes, one load at a time. LoadGameScene and
 * LoadLobbyScene pass the target and a completion to Begin, which goes through the transition
 * scene or straight to LoadGameSceneAsync. The completion activates the new scene, raises the
 * matching signal and runs the caller's action. While isLoading is set, further requests wait in
 * m_waitingLoads, and the end of each load runs them in order. The signal for a changed active
 * scene keeps currentScene up to date, which the lobby's path and the transition consult.
 */
#include "rummy/startup/AsyncSceneLoader.h"

#include "rummy/models/RummyModelManager.h"

#include "common/base/Log.h"
#include "common/base/SceneUtils.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/startup/StartWatch.h"

#include "engine/render/Window.h"
#include "engine/scene/Members.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/Input.h"
#include "engine/ui/ReleaseUnused.h"

namespace rummy {

using engine::Scene;
using engine::SceneLoader;

namespace {

constexpr double transitionLength = 0.45; // of its entrance, and of its end
constexpr double tableOutlivesIt = 0.66;

// The transition plays by default, also when there is no settings controller yet.
bool HasTransition()
{
    const auto settings = LocalDataController::Instance();
    return !settings || settings->GetSettingAsBool("TransitionSceneActive", true);
}

// Returns null for the kept scene, which must not be unloaded. The loading routines then unload
// nothing and have nothing to wait for.
Ref<Scene> SceneToLeave()
{
    Scene* scene = &engine::ActiveScene();
    return scene == &engine::KeptScene() ? nullptr : scene;
}

void Activate(const std::string& name)
{
    if (Scene* scene = SceneLoader::Find(name))
        engine::SetActiveScene(*scene);
}

}

REGISTER_COMPONENT(AsyncSceneLoader, m_loaderScene, m_lobbyScene, m_gameScene, m_rummy51GameScene,
                   m_transitionsScene)

void AsyncSceneLoader::OnCreated()
{
    engine::OnActiveSceneChanged().Add(this, &AsyncSceneLoader::OnActiveSceneChanged);
}

void AsyncSceneLoader::OnActiveSceneChanged(Scene* scene)
{
    // A scene with any other name leaves currentScene as it was.
    const std::string& name = scene->Name();
    if (name == m_loaderScene)
        currentScene = ActiveScene::Loader;
    else if (name == m_lobbyScene)
        currentScene = ActiveScene::Lobby;
    else if (name == m_gameScene || name == m_rummy51GameScene)
        currentScene = ActiveScene::Game;
    SceneUtils::RefreshComponents();
    engine::ui::ReleaseUnused();
    Log("active scene is: " + name);
}

void AsyncSceneLoader::LoadGameScene(Action action)
{
    // The whole call is queued, so the game type below is read when its turn comes, not when it
    // was requested.
    if (isLoading)
        return m_waitingLoads.push_back([this, action] { LoadGameScene(action); });
    const std::string& target = RummyModelManager::Instance()->CurrentGameType() == GameType::Contract
                                    ? m_rummy51GameScene
                                    : m_gameScene;
    // The scene is activated first, so that the listeners of OnGameLoaded and the caller's action
    // find it active.
    const auto completed = [this, target, action = std::move(action)] {
        Activate(target);
        OnGameLoaded.Raise();
        SceneUtils::RefreshComponents();
        if (action)
            action();
    };
    // A table scene that is already loaded completes within this call, without a transition and
    // without setting isLoading.
    if (SceneLoader::Find(target))
        completed();
    else
        Begin(target, completed);
    engine::render::Window::AllowScreenSleep(false);
    isComingFromTheNewGameScenario = false;
}

void AsyncSceneLoader::LoadLobbyScene(Action action, bool isReconnectFromGame)
{
    if (isLoading) {
        // A lobby that has just been loaded is not loaded again.
        return m_waitingLoads.push_back([=, this] {
            if (currentScene != ActiveScene::Lobby)
                LoadLobbyScene(action, isReconnectFromGame);
            else if (action)
                action();
        });
    }
    // OnLobbyLoaded is raised before ClearTable is started, so its listeners can still read the
    // table that was left.
    const auto completed = [this, isReconnectFromGame, action = std::move(action)] {
        Activate(m_lobbyScene);
        SceneUtils::RefreshComponents();
        OnLobbyLoaded.Raise(isReconnectFromGame);
        if (const auto models = ModelManager::Instance())
            ClearTable(models->table);
        if (action)
            action();
    };
    // The table is still there for a moment, but its match and perhaps its connection are gone.
    if (const auto input = ui::Input::Instance(); input && currentScene == ActiveScene::Game)
        input->Block(transitionLength);
    // Raised before the load begins, while the old scene is still there. LoadGameScene resets the
    // flag that suppresses it.
    if (!isComingFromTheNewGameScenario)
        OnTableLeft.Raise();
    Begin(m_lobbyScene, completed);
    engine::render::Window::AllowScreenSleep(true);
}

// Views that are closing still read the table. By the time they are gone, the player may sit at another one.
Task<> AsyncSceneLoader::ClearTable(std::shared_ptr<Table> table)
{
    co_await Seconds(tableOutlivesIt);
    const auto models = ModelManager::Instance();
    if (models && models->table == table)
        models->table = nullptr;
}

void AsyncSceneLoader::Begin(const std::string& scene, Action onLoadingCompleted)
{
    // Set before either routine first waits, so a second request in the same frame is already
    // queued.
    isLoading = true;
    if (HasTransition())
        LoadTransitionSceneAsync(scene, std::move(onLoadingCompleted));
    else
        LoadGameSceneAsync(scene, std::move(onLoadingCompleted));
}

Routine AsyncSceneLoader::LoadTransitionSceneAsync(std::string scene, Action onLoadingCompleted)
{
    const Ref<Scene> left = SceneToLeave();
    co_await NextFrame();
    const auto load = SceneLoader::LoadOnTop(m_transitionsScene);
    // The raw pointer stays valid because the routine keeps its owner, load, until it ends.
    const auto isLoaded = [load = load.get()] { return load->IsDone(); };
    co_await Until(isLoaded);
    // The lobby is hidden at once, because a table takes longer to load.
    if (currentScene != ActiveScene::Lobby && HasTransition())
        co_await Seconds(transitionLength);
    if (left)
        SceneLoader::Unload(left->Name());
    // The reference turns null once the scene is destroyed, and an empty one passes at once.
    const auto isGone = [&left] { return !left; };
    co_await Until(isGone);
    LoadGameSceneAsync(std::move(scene), std::move(onLoadingCompleted));
}

Routine AsyncSceneLoader::LoadGameSceneAsync(std::string scene, Action onLoadingCompleted)
{
    // Must be read before the load: onLoadingCompleted makes the new scene active, and
    // SceneToLeave would then return the very scene that has just been loaded.
    const Ref<Scene> left = SceneToLeave();
    co_await NextFrame();
    const auto load = SceneLoader::LoadOnTop(scene);
    load->OnDone.Add(this, std::move(onLoadingCompleted));
    const auto isLoaded = [load = load.get()] { return load->IsDone(); };
    co_await Until(isLoaded);
    if (const auto watch = StartWatch::Instance())
        watch->ActionHappened("GameSceneOpened");
    if (animateTransitionOut)
        animateTransitionOut();
    // Leaves the transition time to play its end before its scene is unloaded.
    if (HasTransition())
        co_await Seconds(transitionLength);
    if (left)
        SceneLoader::Unload(left->Name());
    const auto isGone = [&left] { return !left; };
    co_await Until(isGone); // The next load may want the same scene anew.
    // Cleared before ReturnToLobby, whose request would otherwise be put behind the waiting ones.
    // As that request sets the flag again, the loop below is skipped and the queue is left to the
    // end of the lobby's load.
    isLoading = false;
    if (std::exchange(automaticReturnDueToFailedReconnect, false))
        ReturnToLobby();
    // Stops as soon as a request starts a load. With a lobby and then a game waiting just after
    // the lobby has loaded, the first only runs its action, the second begins loading, and
    // whatever follows waits for its end.
    while (!isLoading && !m_waitingLoads.empty()) {
        const Action next = std::move(m_waitingLoads.front());
        m_waitingLoads.pop_front();
        next();
    }
}

void AsyncSceneLoader::ReturnToLobby()
{
    // The message is taken out now, so it is shown once, but the popup waits until the lobby has
    // loaded. Without a message the return is silent.
    const auto tell = [message = std::exchange(automaticReturnMessage, "")] {
        const auto popups = PopupManager::Instance();
        if (popups && !message.empty())
            popups->ShowMessagePopup(message, PopupManager::AddMode::ShowAndRemove);
    };
    LoadLobbyScene(tell, false);
}

}
