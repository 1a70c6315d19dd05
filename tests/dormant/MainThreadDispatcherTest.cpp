/*
 * Checks that work queued on another thread waits for the next step of the world, and that delayed
 * calls end with their owner or their handle but not with the scene.
 */
#include "dormant/common/base/MainThreadDispatcher.h"
#include "engine/WorldTest.h"
#include "engine/scene/Scene.h"

#include <thread>

using common::MainThreadDispatcher;

class MainThreadDispatcherTest : public WorldTest {
protected:
    using Log = std::vector<std::string>;

    auto Note(std::string text)
    {
        return [this, text = std::move(text)] { m_log.push_back(text); };
    }

    Log m_log;
};

TEST_F(MainThreadDispatcherTest, ServesOtherThreadsAndOutlivesScenes)
{
    // Joining first means that everything is queued before the log is read, so the two threads
    // never touch it at once.
    std::thread([&] {
        MainThreadDispatcher::Enqueue([&] {
            m_log.push_back("first");
            MainThreadDispatcher::Enqueue(Note("from within"));
        });
        MainThreadDispatcher::Enqueue(Note("second"));
    }).join();
    EXPECT_EQ(m_log, Log());
    m_world.Step();
    // A call queued by a running call goes behind those already waiting, yet still runs in the
    // same step.
    EXPECT_EQ(std::exchange(m_log, {}), Log({"first", "second", "from within"}));

    auto view = std::make_unique<engine::Owner>();
    // All three calls are due at the same time; only the one with neither a dead owner nor a
    // stopped handle may run.
    MainThreadDispatcher::DelayedCall(0.1, Note("kept"));
    MainThreadDispatcher::DelayedCall(0.1, engine::WhileAlive(view.get(), Note("of a dead view")));
    MainThreadDispatcher::DelayedCall(0.1, Note("stopped")).Stop();
    view.reset();
    engine::RemoveScene(engine::ActiveScene());
    m_world.Run(1);
    EXPECT_EQ(m_log, Log({"kept"}));
}
