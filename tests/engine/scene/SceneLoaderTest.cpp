/*
 * Checks loading, replacing, stacking and removing scenes with small files written to a temporary
 * folder. Loads are requested first and take effect when the world is stepped, so the tests look
 * at the state on both sides of a step. The listener writes changes of the active scene to m_log,
 * where their order can be compared.
 */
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
        content::SetAssetsFolder(m_folder.path);
        std::filesystem::create_directory(m_folder.path + "/scenes");
        // Each scene gets two roots, one with the scene's own name, so a test can tell which file
        // was loaded and that it is complete.
        for (const char* name : {"Loader", "Lobby"})
            std::ofstream(m_folder.path + "/scenes/" + name + ".xml")
                << "<scene><object name=\"" << name << "\"/><object name=\"Second\"/></scene>";
        SceneLoader::SetNames({"Loader", "Lobby"});
        OnActiveSceneChanged().Add(&m_listener,
                                   [this](Scene* scene) { m_log += "active " + scene->Name() + " "; });
    }
    // Runs before the members are destroyed, so the assets folder is set back while the temporary
    // one still exists.
    ~SceneLoaderTest() override { content::SetAssetsFolder(assetsFolder); }

    TemporaryFolder m_folder;
    Owner m_listener;
    std::string m_log;
};

TEST_F(SceneLoaderTest, ReplacingKeepsOnlyWhatIsKept)
{
    SceneObject::Make("service")->KeepAcrossScenes();
    auto old = SceneObject::Make("old");
    auto load = SceneLoader::Load("Lobby");
    load->OnDone.Add(&m_listener, [&] { m_log += "done "; });
    EXPECT_EQ(load->Progress(), 0);
    EXPECT_TRUE(old);
    m_world.Step();
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(old);
    // The load reports that it is done before the change of the active scene is announced.
    EXPECT_EQ(m_log, "done active Lobby ");
    // The number is the place in the list given to SetNames, counted from 0.
    EXPECT_EQ(ActiveScene().Number(), 1);
    ASSERT_EQ(ActiveScene().Roots().size(), 2u);
    EXPECT_EQ(ActiveScene().Roots()[0]->Name(), "Lobby");
    EXPECT_EQ(KeptScene().Roots().size(), 1u);
}

TEST_F(SceneLoaderTest, OnTopAndHeldBack)
{
    SceneLoader::Load("Loader");
    m_world.Step();
    m_log.clear();
    auto load = SceneLoader::LoadOnTop("Lobby");
    load->AllowActivation(false);
    // A whole second passes, yet progress stays at 0.9 and the scene cannot be found until
    // activation is allowed.
    m_world.Run(1);
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_FALSE(SceneLoader::Find("Lobby"));
    load->AllowActivation(true);
    m_world.Step();
    EXPECT_TRUE(SceneLoader::Find("Lobby"));
    // A scene loaded on top does not become active by itself.
    EXPECT_EQ(ActiveScene().Name(), "Loader");
    SetActiveScene(*load->Loaded());
    SceneLoader::Unload("Loader");
    m_world.Step();
    EXPECT_EQ(m_log, "active Lobby ");
    EXPECT_EQ(LoadedScenes().size(), 1u);
}

TEST_F(SceneLoaderTest, ASceneThatIsKeptReadyNeedsNoFile)
{
    const std::string file = m_folder.path + "/scenes/Ready.xml";
    std::filesystem::copy_file(m_folder.path + "/scenes/Lobby.xml", file);
    SceneLoader::KeepReady("Ready");
    std::filesystem::remove(file);
    // The second visit shows that the scene kept ready is not used up by the first.
    for (int visit = 0; visit < 2; ++visit) {
        SceneLoader::Load("Ready");
        m_world.Step();
        EXPECT_EQ(ActiveScene().Name(), "Ready");
        EXPECT_EQ(ActiveScene().Roots().size(), 2u);
    }
}

TEST_F(SceneLoaderTest, BelowTheActiveSceneLiesTheNextOne)
{
    Scene& below = ActiveScene();
    SetActiveScene(AddScene("Above", -1));
    RemoveScene(ActiveScene());
    // Compares addresses, so it must be the very same scene and not one of the same name.
    EXPECT_EQ(&ActiveScene(), &below);
    RemoveScene(below);
    EXPECT_EQ(&ActiveScene(), &KeptScene());
}

}
