/*
 * Feeds the pacer made-up frame times, to see how many steps of the game it asks for after each
 * one. The steps must keep up with real time on slow and fast displays, yet jitter, standstills
 * and slow steps must not make the picture uneven or the frames endless.
 */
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

// Plays the loop of the game: a picture waits for the display, and a frame without one for the next step.
TEST(Pacer, AFastDisplayShowsEachPictureForAsLong)
{
    constexpr double rate = 119.88;
    constexpr double drawing = 0.0025;
    Pacer pacer;
    int pictures = 0;
    int even = 0;
    double before = 0;
    double shown = 0;
    for (double now = 0.0031; now < 60;) {
        const int steps = pacer.StepsAfter(now - std::exchange(before, now));
        if (steps == 0) {
            now += std::ceil(pacer.UntilNext(true) * 1000) / 1000;
            continue;
        }
        // A finished picture appears at the next refresh of the display; it counts as even if that
        // is two refreshes after the one before.
        now = std::ceil((now + drawing) * rate) / rate;
        even += std::lround((now - std::exchange(shown, now)) * rate) == 2;
        ++pictures;
        now += 0.0001;
    }
    EXPECT_GT(even, pictures * 9 / 10);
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
    for (const double rate : {1 / 0.6, 4.0, 20.0, 45.0, 75.0, 144.0}) {
        Pacer pacer;
        int steps = 0;
        for (int i = 0; i < int(rate * 30); ++i)
            steps += pacer.StepsAfter(1 / rate);
        // Whole frames can leave a remainder, so the count may be off by one step or by the steps
        // of one frame, whichever is more.
        const int real = int(int(rate * 30) / rate / Clock::step);
        EXPECT_NEAR(steps, real, std::max(1.0, 1 / rate / Clock::step)) << rate;
    }
}

TEST(Pacer, CatchesUpInSightAfterAStandstill)
{
    Pacer pacer;
    pacer.StepsAfter(0);
    int steps = pacer.StepsAfter(5);
    double seconds = 0;
    for (; steps < 300 + int(seconds / Clock::step); seconds += Clock::step) {
        const int next = pacer.StepsAfter(Clock::step);
        EXPECT_LE(next, 12);
        steps += next;
        ASSERT_LT(seconds, 2);
    }
    EXPECT_GT(seconds, 0.5);
    EXPECT_EQ(pacer.StepsAfter(Clock::step), 1);
}

TEST(Pacer, FramesStayShortWhenEvenTheStepsAreTooSlow)
{
    // More than the time a step covers: doing every step that is owed would make each frame longer
    // than the last. Below 1.5 seconds, a frame has at most 74 steps.
    constexpr double stepCost = 0.02;
    Pacer pacer;
    double frame = Clock::step;
    for (int i = 0; i < 100; ++i)
        frame = 0.01 + pacer.StepsAfter(frame) * stepCost;
    EXPECT_LT(frame, 1.5);
}

}
