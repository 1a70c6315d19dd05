/*
 * Checks delayed calls by stepping the world and comparing a log of the texts that their actions
 * noted.
 */
#include "dormant/common/base/InvokingUtils.h"

#include "common/widgets/AnimationCallback.h"
#include "engine/WorldTest.h"
#include "engine/scene/Scene.h"

using namespace common;
using engine::Clock;
using engine::SceneObject;

class InvokingUtilsTest : public WorldTest {
protected:
    using Log = std::vector<std::string>;

    auto Note(std::string text)
    {
        return [this, text = std::move(text)] { m_log.push_back(text); };
    }

    Log m_log;
};

TEST_F(InvokingUtilsTest, DelaysInFramesGameTimeAndRealTime)
{
    const auto host = SceneObject::Make("host")->Add<AnimationCallback>();
    InvokingUtils::InvokeInSeconds(0, Note("at once"));
    EXPECT_EQ(m_log, Log({"at once"}));
    // With true the delay counts frames, and 2.7 is cut to 2, so the action runs in the second
    // Step, after the next-frame action that was queued later.
    InvokingUtils::InvokeActionWithDelay(true, 2.7, Note("2 frames"), &*host);
    InvokingUtils::InvokeNextFrame(Note("next frame"));
    // A negative delay is logged and the action dropped, so "never" must not turn up in m_log.
    InvokingUtils::InvokeInSeconds(-1, Note("never"));
    InvokingUtils::InvokeActionWithDelay(true, -1, Note("never"), &*host);
    EXPECT_TRUE(Logged("tried to invoke action with negative time delay"));
    EXPECT_TRUE(Logged("tried to invoke action with negative frame delay"));
    m_world.Step();
    EXPECT_EQ(m_log, Log({"at once", "next frame"}));
    m_world.Step();
    EXPECT_EQ(m_log, Log({"at once", "next frame", "2 frames"}));

    m_log.clear();
    // With game time stopped, five seconds of running complete the real-time waits alone, and the
    // one tied to host is not run because its object is inactive.
    Clock::SetTimeScale(0);
    InvokingUtils::InvokeInSeconds(1, Note("game time"));
    InvokingUtils::InvokeInSeconds(1, Note("real time"), true);
    InvokingUtils::InvokeInSeconds(1, Note("hidden"), true, &*host);
    host->Object()->SetActive(false);
    m_world.Run(5);
    EXPECT_EQ(m_log, Log({"real time"}));
}
