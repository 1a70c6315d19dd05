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
        std::filesystem::create_directory(m_scenes.path + "/scenes");
        for (const char* name : {"Lobby", "Gin", "Rummy51"})
            std::ofstream(m_scenes.path + "/scenes/" + name + ".xml") << "<scene><object/></scene>";
        engine::content::SetAssetsFolder(m_scenes.path);
        engine::content::SetMadeAssetsFolder(AssetsFolder);
        const auto services = engine::SceneObject::Make("services");
        services->KeepAcrossScenes();
        loader = services->Add<AsyncSceneLoader>();
        models = services->Add<RummyModelManager>();
        SceneLoader::Load("Lobby");
        world.Run(0.1);
    }
    ~AsyncSceneLoaderTest() override
    {
        engine::content::SetAssetsFolder(AssetsFolder);
        engine::content::SetMadeAssetsFolder(MadeAssetsFolder);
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
            if (seen.empty() || seen.back() != Scenes())
                seen.push_back(Scenes());
            world.Step();
        }
        EXPECT_FALSE(loader->isLoading);
        return seen;
    }

    engine::Ref<AsyncSceneLoader> loader;
    engine::Ref<RummyModelManager> models;

private:
    TemporaryFolder m_scenes;
};

using Names = std::vector<std::string>;

TEST_F(AsyncSceneLoaderTest, ThereIsAlwaysSomethingToSee)
{
    loader->Object()->Add<common::BackgroundController>();
    const auto watch = loader->Object()->Add<common::StartWatch>();
    watch->StartActivityTimer();
    EXPECT_EQ(loader->CurrentScene, AsyncSceneLoader::ActiveScene::Lobby);
    loader->LoadGameScene({});
    EXPECT_EQ(Watch(), (Names{"Lobby ", "Lobby Transition ", "Transition ", "Transition Gin ", "Gin "}));
    EXPECT_EQ(loader->CurrentScene, AsyncSceneLoader::ActiveScene::Game);
    EXPECT_TRUE(Logged("Reason:GameSceneOpened")) << "whoever goes to a table is not idle";
}

TEST_F(AsyncSceneLoaderTest, SettingsTakeTheTransitionAway)
{
    Load(Json::Object({{"TransitionSceneActive", false}}));
    loader->LoadGameScene({});
    EXPECT_EQ(Watch(), (Names{"Lobby ", "Lobby Gin ", "Gin "}));
}

TEST_F(AsyncSceneLoaderTest, OnlyATableWaitsForTheTransition)
{
    const auto secondsUntilGone = [this](const char* scene) {
        double seconds = 0;
        for (; SceneLoader::Find(scene); seconds += engine::Clock::Step)
            world.Step();
        return seconds;
    };
    loader->LoadGameScene({});
    EXPECT_LT(secondsUntilGone("Lobby"), 0.2);
    world.Run(2);
    loader->LoadLobbyScene({}, false);
    EXPECT_GT(secondsUntilGone("Gin"), 0.45);
}

TEST_F(AsyncSceneLoaderTest, StepsComeInOrderAndOneLoadAtATime)
{
    Names steps;
    loader->OnLobbyLoaded.Add(loader.Get(), [&](bool isReconnect) {
        steps.push_back(isReconnect ? "lobby, reconnected" : "lobby");
    });
    loader->OnGameLoaded.Add(loader.Get(), [&] { steps.push_back("game"); });
    loader->OnTableLeft.Add(loader.Get(), [&] { steps.push_back("left"); });
    const auto say = [&](const char* word) { return [&steps, word] { steps.push_back(word); }; };

    loader->LoadGameScene(say("at the table"));
    loader->LoadGameScene(say("queued"));
    Watch();
    EXPECT_EQ(std::exchange(steps, {}), (Names{"game", "at the table", "game", "queued"}));

    loader->LoadGameScene(say("still there"));
    EXPECT_EQ(std::exchange(steps, {}), (Names{"game", "still there"})) << "inside the call";

    loader->LoadLobbyScene(say("back"), true);
    loader->LoadLobbyScene(say("queued"), false);
    Watch();
    EXPECT_EQ(std::exchange(steps, {}), (Names{"left", "lobby, reconnected", "back", "queued"}));

    loader->isComingFromTheNewGameScenario = true;
    loader->LoadLobbyScene({}, false);
    Watch();
    EXPECT_EQ(steps, (Names{"lobby"}));
}

TEST_F(AsyncSceneLoaderTest, OnlyTheTableThatWasLeftIsForgotten)
{
    const auto old = std::make_shared<RummyTable>();
    models->m_table = old;
    std::shared_ptr<cardGames::Table> atTheEnd;
    loader->LoadLobbyScene([&] { atTheEnd = models->m_table; }, false);
    Watch();
    EXPECT_EQ(atTheEnd, old);
    EXPECT_FALSE(models->m_table);

    const auto next = std::make_shared<RummyTable>();
    models->m_table = old;
    loader->LoadLobbyScene([&] { models->m_table = next; }, false);
    Watch();
    EXPECT_EQ(models->m_table, next) << "the player sits at another one by now";
}

TEST_F(AsyncSceneLoaderTest, ATableThatCannotBeFoundAgainLeadsBack)
{
    loader->LoadGameScene([this] { loader->AutomaticReturnDueToFailedReconect = true; });
    Watch();
    EXPECT_EQ(Scenes(), "Lobby ");
    EXPECT_FALSE(loader->AutomaticReturnDueToFailedReconect);
}

}
