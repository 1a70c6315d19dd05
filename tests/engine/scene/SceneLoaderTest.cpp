#include "engine/WorldTest.h"
#include "support/TemporaryFolder.h"

#include "engine/content/Assets.h"
#include "engine/scene/SceneLoader.h"

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

class SceneLoaderTest : public WorldTest {
protected:
    SceneLoaderTest()
    {
        content::SetAssetsFolder(folder.path);
        std::filesystem::create_directory(folder.path + "/scenes");
        for (const char* name : {"Loader", "Lobby"})
            std::ofstream(folder.path + "/scenes/" + name + ".xml")
                << "<scene><object name=\"" << name << "\"/><object name=\"Second\"/></scene>";
        SceneLoader::SetNames({"Loader", "Lobby"});
        OnActiveSceneChanged().Add(&listener,
                                   [this](Scene* scene) { log += "active " + scene->Name() + " "; });
    }
    ~SceneLoaderTest() override { content::SetAssetsFolder(AssetsFolder); }

    TemporaryFolder folder;
    Owner listener;
    std::string log;
};

TEST_F(SceneLoaderTest, ReplacingKeepsOnlyWhatIsKept)
{
    SceneObject::Make("service")->KeepAcrossScenes();
    auto old = SceneObject::Make("old");
    auto load = SceneLoader::Load("Lobby");
    load->OnDone.Add(&listener, [&] { log += "done "; });
    EXPECT_EQ(load->Progress(), 0);
    EXPECT_TRUE(old);
    world.Step();
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(old);
    EXPECT_EQ(log, "done active Lobby ");
    EXPECT_EQ(ActiveScene().Number(), 1);
    ASSERT_EQ(ActiveScene().Roots().size(), 2u);
    EXPECT_EQ(ActiveScene().Roots()[0]->Name(), "Lobby");
    EXPECT_EQ(KeptScene().Roots().size(), 1u);
}

TEST_F(SceneLoaderTest, OnTopAndHeldBack)
{
    SceneLoader::Load("Loader");
    world.Step();
    log.clear();
    auto load = SceneLoader::LoadOnTop("Lobby");
    load->AllowActivation(false);
    world.Run(1);
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_FALSE(SceneLoader::Find("Lobby"));
    load->AllowActivation(true);
    world.Step();
    EXPECT_TRUE(SceneLoader::Find("Lobby"));
    EXPECT_EQ(ActiveScene().Name(), "Loader");
    SetActiveScene(*load->Loaded());
    SceneLoader::Unload("Loader");
    world.Step();
    EXPECT_EQ(log, "active Lobby ");
    EXPECT_EQ(LoadedScenes().size(), 1u);
}

TEST_F(SceneLoaderTest, ASceneThatIsKeptReadyNeedsNoFile)
{
    const std::string file = folder.path + "/scenes/Ready.xml";
    std::filesystem::copy_file(folder.path + "/scenes/Lobby.xml", file);
    SceneLoader::KeepReady("Ready");
    std::filesystem::remove(file);
    for (int visit = 0; visit < 2; ++visit) {
        SceneLoader::Load("Ready");
        world.Step();
        EXPECT_EQ(ActiveScene().Name(), "Ready");
        EXPECT_EQ(ActiveScene().Roots().size(), 2u);
    }
}

TEST_F(SceneLoaderTest, BelowTheActiveSceneLiesTheNextOne)
{
    Scene& below = ActiveScene();
    SetActiveScene(AddScene("Above", -1));
    RemoveScene(ActiveScene());
    EXPECT_EQ(&ActiveScene(), &below);
    RemoveScene(below);
    EXPECT_EQ(&ActiveScene(), &KeptScene());
}

}
