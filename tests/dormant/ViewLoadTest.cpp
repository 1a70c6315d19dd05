/*
 * Starts loading one view that exists and one that doesn't, and follows both across a frame.
 */
#include "dormant/engine/content/ViewLoad.h"

#include "engine/WorldTest.h"
#include "engine/content/Assets.h"

using engine::content::ViewLoad;

namespace viewLoadTest {

using ViewLoadTest = WorldTest;

TEST_F(ViewLoadTest, TheViewIsThereOnlyAfterTheStartingFrame)
{
    engine::content::SetAssetsFolder(assetsFolder);
    ViewLoad load("dormant/ChatBubbleSmall");
    const ViewLoad missing("avatars/NoSuchView");
    EXPECT_TRUE(load.IsValid());
    // Nothing is done yet in the frame that started the load, so a caller has to wait at least one
    // step.
    EXPECT_FALSE(load.IsDone());
    m_world.Step();
    EXPECT_TRUE(load.IsDone());
    EXPECT_TRUE(load.HasSucceeded());
    // A missing view ends its load too, so callers must ask for success as well.
    EXPECT_TRUE(missing.IsDone());
    EXPECT_FALSE(missing.HasSucceeded());
    load.Release();
    EXPECT_FALSE(load.IsValid());
    EXPECT_FALSE(load.Result());
}

}
