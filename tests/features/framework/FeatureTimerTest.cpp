#include "features/framework/util/FeatureTimer.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

class FeatureTimerTest : public WorldTest {
protected:
    FeatureTimerTest()
    {
        timer.onPlanTimerUpdate.Add(&timer, [this](int64_t left) { heard += std::to_string(left) + " "; });
        timer.onPlanTimerEnd.Add(&timer, [this] { heard += "end "; });
    }
    int64_t In(int seconds) const { return Clock::UnixSeconds() + seconds; }

    std::string heard;
    FeatureTimer timer;
};

TEST_F(FeatureTimerTest, CountsDownToTheEnd)
{
    timer.StartTimer(In(3));
    EXPECT_EQ(heard, "3 ");
    world.Run(5);
    EXPECT_EQ(heard, "3 2 1 end ");
}

TEST_F(FeatureTimerTest, CanBeReplacedAndRemoved)
{
    timer.StartTimer(In(100));
    world.Run(1.5);
    timer.StartTimer(In(2));
    world.Run(1.2);
    timer.RemoveTimer();
    world.Run(200);
    EXPECT_EQ(heard, "100 99 2 1 ");

    heard.clear();
    timer.StartTimer(In(0));
    timer.StartTimer(0);
    world.Run(5);
    EXPECT_EQ(heard, "");
}

TEST_F(FeatureTimerTest, CanBeRestartedByItsOwnEvents)
{
    int restarts = 2;
    const auto restart = [&] {
        if (restarts-- > 0)
            timer.StartTimer(In(1));
    };
    timer.onPlanTimerUpdate.Add(&timer, restart);
    timer.StartTimer(In(5));
    EXPECT_EQ(heard, "5 1 1 ");
    world.Run(9);
    EXPECT_EQ(heard, "5 1 1 end ");

    restarts = 1;
    timer.onPlanTimerEnd.Add(&timer, restart);
    timer.onPlanTimerUpdate.RemoveAllOf(&timer);
    timer.StartTimer(In(1));
    world.Run(9);
    EXPECT_EQ(heard, "5 1 1 end end end ");
}

}

}
