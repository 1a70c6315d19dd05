/*
 * Runs the scene loader through real scene changes, with tiny scene files in a temporary folder,
 * and watches which scenes are loaded at each step. A load goes from the old scene through the
 * transition to the new one, then raises its events and runs the caller's callback. The tests fix
 * that order, the queueing of a second request, the timing of the transition, and what becomes of
 * the table in the model manager once the lobby is back.
 */
#include "rummy/startup/AsyncSceneLoader.h"

#include "common/services/BackgroundController.h"
#include "common/services/SettingsTest.h"
#include "common/startup/StartWatch.h"
#include "engine/content/Assets.h"
#include "engine/scene/SceneLoader.h"
#include "rummy/models/RummyModelManager.h"

using engine::SceneLoader;
using engine::data::Json;
using rummy::AsyncSceneLoader;
using rummy::RummyModelManager;
using rummy::RummyTable;

namespace {

// The scenes are fakes, except for the transition.
class AsyncSceneLoaderTest : public SettingsTest {
protected:
    AsyncSceneLoaderTest()
    {
        // The fake scenes go into the temporary folder, and the real assets take the place of the
        // made ones, so the transition can still be found. The folders must be set before the
        // first scene is loaded.
        std::filesystem::create_directory(m_scenes.path + "/scenes");
        for (const char* name : {"Lobby", "Gin", "Rummy51"})
            std::ofstream(m_scenes.path + "/scenes/" + name + ".xml") << "<scene><object/></scene>";
        engine::content::SetAssetsFolder(m_scenes.path);
        engine::content::SetMadeAssetsFolder(assetsFolder);
        const auto services = engine::SceneObject::Make("services");
        // The loader and the models sit on this object, so it has to outlive the scenes that the
        // loader removes.
        services->KeepAcrossScenes();
        m_loader = services->Add<AsyncSceneLoader>();
        m_models = services->Add<RummyModelManager>();
        SceneLoader::Load("Lobby");
        m_world.Run(0.1);
    }
    ~AsyncSceneLoaderTest() override
    {
        // The folders are global settings that would otherwise still point to the temporary folder
        // in later tests. This body runs before m_scenes is destroyed.
        engine::content::SetAssetsFolder(assetsFolder);
        engine::content::SetMadeAssetsFolder(madeAssetsFolder);
    }

    static std::string Scenes()
    {
        std::string names;
        for (const engine::Scene* scene : engine::LoadedScenes())
            names += scene->Name() + " ";
        return names;
    }
    // Returns what was on the screen, in order, until the loader is idle.
    std::vector<std::string> Watch()
    {
        std::vector<std::string> seen;
        for (int i = 0; i < 300; ++i) {
            // Only changes are recorded, so each entry differs from the one before it, and a
            // moment without any scene would appear as an empty entry.
            if (seen.empty() || seen.back() != Scenes())
                seen.push_back(Scenes());
            m_world.Step();
        }
        // 300 steps have to be enough for everything queued; a loader that is still busy fails
        // here rather than giving a shortened list.
        EXPECT_FALSE(m_loader->isLoading);
        return seen;
    }

    engine::Ref<AsyncSceneLoader> m_loader;
    engine::Ref<RummyModelManager> m_models;

private:
    TemporaryFolder m_scenes;
};

using Names = std::vector<std::string>;

TEST_F(AsyncSceneLoaderTest, ThereIsAlwaysSomethingToSee)
{
    m_loader->Object()->Add<common::BackgroundController>();
    const auto watch = m_loader->Object()->Add<common::StartWatch>();
    watch->StartActivityTimer();
    EXPECT_EQ(m_loader->currentScene, AsyncSceneLoader::ActiveScene::Lobby);
    m_loader->LoadGameScene({});
    // Neighbouring entries share a scene: the lobby stays until the transition is there, and the
    // transition until Gin is there.
    EXPECT_EQ(Watch(), (Names{"Lobby ", "Lobby Transition ", "Transition ", "Transition Gin ", "Gin "}));
    EXPECT_EQ(m_loader->currentScene, AsyncSceneLoader::ActiveScene::Game);
    EXPECT_TRUE(Logged("first action: GameSceneOpened")) << "whoever goes to a table is not idle";
}

TEST_F(AsyncSceneLoaderTest, SettingsTakeTheTransitionAway)
{
    Load(Json::Object({{"TransitionSceneActive", false}}));
    m_loader->LoadGameScene({});
    EXPECT_EQ(Watch(), (Names{"Lobby ", "Lobby Gin ", "Gin "}));
}

TEST_F(AsyncSceneLoaderTest, OnlyATableWaitsForTheTransition)
{
    // Steps the world until the scene is no longer loaded and returns the clock time this took.
    const auto secondsUntilGone = [this](const char* scene) {
        double seconds = 0;
        for (; SceneLoader::Find(scene); seconds += engine::Clock::step)
            m_world.Step();
        return seconds;
    };
    m_loader->LoadGameScene({});
    EXPECT_LT(secondsUntilGone("Lobby"), 0.2);
    // Lets the first load finish, so that the time measured next belongs to the way back alone.
    m_world.Run(2);
    m_loader->LoadLobbyScene({}, false);
    EXPECT_GT(secondsUntilGone("Gin"), 0.45);
}

TEST_F(AsyncSceneLoaderTest, StepsComeInOrderAndOneLoadAtATime)
{
    Names steps;
    m_loader->OnLobbyLoaded.Add(m_loader.Get(), [&](bool isReconnect) {
        steps.push_back(isReconnect ? "lobby, reconnected" : "lobby");
    });
    m_loader->OnGameLoaded.Add(m_loader.Get(), [&] { steps.push_back("game"); });
    m_loader->OnTableLeft.Add(m_loader.Get(), [&] { steps.push_back("left"); });
    const auto say = [&](const char* word) { return [&steps, word] { steps.push_back(word); }; };

    m_loader->LoadGameScene(say("at the table"));
    // This call comes while the first load is running, so it waits. When its turn comes the table
    // is already open, yet the game event is raised again before its callback.
    m_loader->LoadGameScene(say("queued"));
    Watch();
    // Taking the steps out with exchange leaves the list empty, so each check sees only what came
    // after the previous one.
    EXPECT_EQ(std::exchange(steps, {}), (Names{"game", "at the table", "game", "queued"}));

    // With the table open and nothing running, the event and the callback both come before the
    // call returns, so callers must be ready for that.
    m_loader->LoadGameScene(say("still there"));
    EXPECT_EQ(std::exchange(steps, {}), (Names{"game", "still there"})) << "inside the call";

    m_loader->LoadLobbyScene(say("back"), true);
    // Unlike a repeated table load, a queued request for the lobby that is already there raises no
    // event and only runs its callback.
    m_loader->LoadLobbyScene(say("queued"), false);
    Watch();
    EXPECT_EQ(std::exchange(steps, {}), (Names{"left", "lobby, reconnected", "back", "queued"}));

    // With this flag set, the way to the lobby does not raise OnTableLeft.
    m_loader->isComingFromTheNewGameScenario = true;
    m_loader->LoadLobbyScene({}, false);
    Watch();
    EXPECT_EQ(steps, (Names{"lobby"}));
}

TEST_F(AsyncSceneLoaderTest, OnlyTheTableThatWasLeftIsForgotten)
{
    const auto old = std::make_shared<RummyTable>();
    m_models->table = old;
    std::shared_ptr<cardGames::Table> atTheEnd;
    // The callback still finds the old table; it is cleared only afterwards.
    m_loader->LoadLobbyScene([&] { atTheEnd = m_models->table; }, false);
    Watch();
    EXPECT_EQ(atTheEnd, old);
    EXPECT_FALSE(m_models->table);

    const auto next = std::make_shared<RummyTable>();
    m_models->table = old;
    // Here the callback puts another table in place, and the loader may clear only the one that
    // was there when leaving began.
    m_loader->LoadLobbyScene([&] { m_models->table = next; }, false);
    Watch();
    EXPECT_EQ(m_models->table, next) << "the player sits at another one by now";
}

TEST_F(AsyncSceneLoaderTest, ATableThatCannotBeFoundAgainLeadsBack)
{
    // The flag is raised at the end of the load, once the table scene is open. The loader then
    // returns to the lobby without another call and lowers the flag itself.
    m_loader->LoadGameScene([this] { m_loader->automaticReturnDueToFailedReconnect = true; });
    Watch();
    EXPECT_EQ(Scenes(), "Lobby ");
    EXPECT_FALSE(m_loader->automaticReturnDueToFailedReconnect);
}

}
