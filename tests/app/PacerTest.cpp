#include "app/Pacer.h"

using engine::Clock;

namespace app {

TEST(Pacer, APictureOfAnUnsteadyDisplayTakesOneStep)
{
    Pacer pacer;
    EXPECT_EQ(pacer.StepsAfter(0), 1);
    for (int i = 0; i < 600; ++i)
        EXPECT_EQ(pacer.StepsAfter(Clock::step + (i % 2 ? 0.003 : -0.003)), 1) << i;
}

TEST(Pacer, AWindowWithoutAttentionIsDrawnSeldom)
{
    for (const auto& [hasAttention, expected] : {std::pair{true, 60}, {false, 5}}) {
        Pacer pacer;
        int frames = 0;
        for (int i = 0; i < 60; ++i)
            frames += pacer.MayDraw(i * Clock::step, hasAttention);
        EXPECT_EQ(frames, expected);
    }
}

TEST(Pacer, KeepsTheGamesTimeOnAnyDisplay)
{
    for (const double rate : {20.0, 45.0, 75.0, 144.0}) {
        Pacer pacer;
        int steps = 0;
        for (int i = 0; i < int(rate) * 10; ++i)
            steps += pacer.StepsAfter(1 / rate);
        EXPECT_NEAR(steps, 600, 1) << rate;
    }
    Pacer pacer;
    EXPECT_EQ(pacer.StepsAfter(100), 4);
    EXPECT_EQ(pacer.StepsAfter(pacer.UntilNext()), 1);
    EXPECT_EQ(pacer.StepsAfter(pacer.UntilNext()), 1);
}

}
