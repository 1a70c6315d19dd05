/*
 * Checks how long a routine waits for its turn: hardly at all while the player is active, and for
 * a random part of a minute after a long rest.
 */
#include "engine/WorldTest.h"

#include "engine/data/Random.h"
#include "engine/ui/Input.h"
#include "foundation/OwnTurn.h"

namespace {

struct Asker : engine::Owner {
    engine::Routine Ask()
    {
        co_await foundation::OwnTurn();
        askedAt = engine::Clock::RealNow();
    }
    double askedAt = 0;
};

using OwnTurnTest = WorldTest;

}

TEST_F(OwnTurnTest, WhoRestsAsksWithinAMinuteAndWhoPlaysAtOnce)
{
    engine::ui::Input input(m_world);
    Asker asker;
    const auto secondsUntilAsked = [&](bool comesBack) {
        const double begin = engine::Clock::RealNow();
        // The routine is kept in a variable for the whole wait.
        const auto routine = asker.Ask();
        m_world.Run(1);
        if (comesBack)
            input.MoveTo(engine::Vector2{1, 1});
        m_world.Run(60);
        return asker.askedAt - begin;
    };
    EXPECT_NEAR(secondsUntilAsked(false), 0, 0.1);

    // Without any input for this long, the player counts as resting.
    m_world.Run(400);
    // A fixed seed makes the ten waits the same in every run.
    engine::data::Random::Shared() = engine::data::Random(3);
    double least = 60, most = 0;
    for (int i = 0; i < 10; ++i) {
        const double seconds = secondsUntilAsked(false);
        least = std::min(least, seconds);
        most = std::max(most, seconds);
    }
    EXPECT_LT(least, 15);
    EXPECT_GT(most, 45);
    EXPECT_LE(most, 60.1);
    // The input comes after one second and ends the wait at once.
    EXPECT_LE(secondsUntilAsked(true), 1.1);
}
