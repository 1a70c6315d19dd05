/*
 * Checks when the next question to a server is due: at a given date, or after pauses that grow as
 * long as nothing new comes.
 */
#include "foundation/NextQuestion.h"

#include "engine/WorldTest.h"

using engine::Clock;
using foundation::NextQuestion;

class NextQuestionTest : public WorldTest {};

TEST_F(NextQuestionTest, AsksAtTheDateAndMoreAndMoreSeldomAfterwards)
{
    int questions = 0;
    const int64_t end = Clock::UnixSeconds() + 1000;
    bool isServerBehind = true;
    NextQuestion next([&] {
        ++questions;
        // While the server is behind, it names a date that has already passed, which must not lead
        // to a question in every frame.
        next.AskAt(isServerBehind ? end : end + 5000);
    });
    const auto askedIn = [&](double seconds) {
        const int before = questions;
        m_world.Run(seconds);
        return questions - before;
    };
    next.AskAgain();
    next.AskAt(end); // the last word
    EXPECT_EQ(askedIn(995), 0);
    EXPECT_EQ(askedIn(7), 1);
    const int soon = askedIn(60);
    EXPECT_GE(soon, 3);
    EXPECT_LE(soon, 6);
    EXPECT_LE(askedIn(600), 4);
    isServerBehind = false;
    // The new date lies far ahead, so this answer is followed by silence.
    EXPECT_EQ(askedIn(600), 1);
}

// Such as a feature whose plan arrives, but never its tables.
TEST_F(NextQuestionTest, ASuccessBeforeTheFailureMakesNoPauseShorter)
{
    int questions = 0;
    NextQuestion next([&] {
        ++questions;
        next.AskAt(Clock::UnixSeconds() + 100'000);
        // AskAt succeeds each time, but that must not reset the pause that AskAgain lengthens.
        next.AskAgain();
    });
    next.AskAgain();
    m_world.Run(3600);
    EXPECT_LE(questions, 16);
    next.Stop();
    questions = 0;
    m_world.Run(3600);
    EXPECT_EQ(questions, 0);
}
