/*
 * Checks the countdown of FeatureTimer by writing each update and each end into m_heard, in the
 * order they arrive. Starting a timer reports the remaining seconds at once, before the world
 * runs.
 */
#include "features/framework/util/FeatureTimer.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

class FeatureTimerTest : public WorldTest {
protected:
    FeatureTimerTest()
    {
        m_timer.OnPlanTimerUpdate.Add(&m_timer,
                                      [this](int64_t left) { m_heard += std::to_string(left) + " "; });
        m_timer.OnPlanTimerEnd.Add(&m_timer, [this] { m_heard += "end "; });
    }
    int64_t In(int seconds) const { return Clock::UnixSeconds() + seconds; }

    std::string m_heard;
    FeatureTimer m_timer;
};

TEST_F(FeatureTimerTest, CountsDownToTheEnd)
{
    m_timer.StartTimer(In(3));
    EXPECT_EQ(m_heard, "3 ");
    m_world.Run(5);
    EXPECT_EQ(m_heard, "3 2 1 end ");
}

TEST_F(FeatureTimerTest, CanBeReplacedAndRemoved)
{
    m_timer.StartTimer(In(100));
    m_world.Run(1.5);
    m_timer.StartTimer(In(2));
    m_world.Run(1.2);
    // Removed 1.2 seconds into a timer of 2, so "2 1" has been heard but no "end" may follow.
    m_timer.RemoveTimer();
    m_world.Run(200);
    EXPECT_EQ(m_heard, "100 99 2 1 ");

    m_heard.clear();
    m_timer.StartTimer(In(0));
    m_timer.StartTimer(0);
    m_world.Run(5);
    EXPECT_EQ(m_heard, "");
}

TEST_F(FeatureTimerTest, CanBeRestartedByItsOwnEvents)
{
    int restarts = 2;
    const auto restart = [&] {
        if (restarts-- > 0)
            m_timer.StartTimer(In(1));
    };
    m_timer.OnPlanTimerUpdate.Add(&m_timer, restart);
    m_timer.StartTimer(In(5));
    // The handler restarts the timer from within StartTimer: 5 is reported, then 1 for each of the
    // two restarts, and only the last timer reaches its end.
    EXPECT_EQ(m_heard, "5 1 1 ");
    m_world.Run(9);
    EXPECT_EQ(m_heard, "5 1 1 end ");

    restarts = 1;
    m_timer.OnPlanTimerEnd.Add(&m_timer, restart);
    // Also removes the fixture's own update handler, which has the same owner, so just the two
    // ends are added.
    m_timer.OnPlanTimerUpdate.RemoveAllOf(&m_timer);
    m_timer.StartTimer(In(1));
    m_world.Run(9);
    EXPECT_EQ(m_heard, "5 1 1 end end end ");
}

}

}
