/*
 * Loads the Loader scene against a test server and follows it to the lobby, to see how long a busy
 * server, a missing picture or a slow one holds the player up. The saved firstUseOnDevice decides
 * whether the server is asked at all, so those tests set or delete it before Start. The last test
 * drives the progress bar by itself.
 */
#include "common/content/ContentTest.h"

#include "common/startup/LoaderProgressBar.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"

using common::LoaderProgressBar;
using engine::SceneLoader;
using engine::data::Preferences;

namespace {

class LoaderTest : public ContentTest {
protected:
    void Start()
    {
        SceneLoader::Load("Loader");
        m_world.Run(0.1);
    }
    static bool IsIn(const char* scene) { return engine::ActiveScene().Name() == scene; }
};

TEST_F(LoaderTest, TheFirstStartAsksForNothing)
{
    Preferences::Instance().Delete("firstUseOnDevice");
    Start();
    EXPECT_TRUE(IsIn("Loader"));
    m_world.Run(2);
    EXPECT_TRUE(IsIn("Lobby"));
    EXPECT_FALSE(m_server.HasCaller(20));
}

TEST_F(LoaderTest, LaterStartsWaitForTheSplash)
{
    Preferences::Instance().Set("firstUseOnDevice", 1);
    Start();
    Serve("", "503 Busy");
    m_world.Run(3);
    EXPECT_TRUE(IsIn("Loader")) << "it goes on asking";
    // The answer names a file, and the next request is for the picture itself. Its width of 30
    // shows below that this picture became the background.
    Serve(R"({"file": "dusk.png"})");
    Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([] { return IsIn("Lobby"); }));
    ASSERT_TRUE(m_assets->BgSprite());
    EXPECT_EQ(m_assets->BgSprite()->Size().x, 30);
}

TEST_F(LoaderTest, AMissingPictureHoldsNobodyUp)
{
    Preferences::Instance().Set("firstUseOnDevice", 1);
    Start();
    Serve(R"({"file": "gone.png"})");
    for (int i = 0; i < 3; ++i)
        Serve("", "404 Not Found");
    EXPECT_TRUE(RunUntil([] { return IsIn("Lobby"); }));
}

TEST_F(LoaderTest, ASlowPictureHoldsNobodyUpForLong)
{
    Preferences::Instance().Set("firstUseOnDevice", 1);
    Start();
    Serve(R"({"file": "slow.png"})");
    EXPECT_TRUE(RunUntil([this] { return m_server.HasCaller(0); }, 0));
    // The picture is never served, so the loader must give up by itself, at some time between 4
    // and 6 seconds.
    m_world.Run(4);
    EXPECT_TRUE(IsIn("Loader"));
    m_world.Run(2);
    EXPECT_TRUE(IsIn("Lobby"));
}

TEST_F(LoaderTest, TheBarGrowsByAUnitAFrame)
{
    SceneLoader::Load("Loader");
    m_world.Run(0.05);
    const auto bar = engine::FindFirst<LoaderProgressBar>(true);
    ASSERT_TRUE(bar);
    bar->Object()->Parent()->SetActive(true);
    const float full = bar->ValueToPercent(1);
    EXPECT_EQ(full, bar->Object()->Width());
    const auto fill = bar->Object()->Find("Inner/Fill");
    const auto percent = bar->Object()->Find("Percent")->Get<engine::ui::LabelBase>();
    int done = 0;
    bar->OnLoaderDone.Add(bar.Get(), [&] { ++done; });

    bar->UpdateImmediate(0.5F);
    EXPECT_EQ(fill->Width(), full / 2);
    bar->UpdateWithAnim(0.25F);
    m_world.Step();
    EXPECT_EQ(fill->Width(), full / 2) << "it never shrinks";
    EXPECT_EQ(percent->Text(), "50%");
    // A target of 1 is far off, but one frame adds a single unit to the width.
    bar->UpdateWithAnim(1);
    m_world.Step();
    EXPECT_EQ(fill->Width(), full / 2 + 1);
    // Above 1 the text stops at 100%, and the second step shows that OnLoaderDone is raised just
    // once.
    bar->UpdateImmediate(1.2F);
    m_world.Step();
    m_world.Step();
    EXPECT_EQ(done, 1);
    EXPECT_EQ(percent->Text(), "100%");
}

}
