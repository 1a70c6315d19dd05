/*
 * Builds sequences of moves, pauses and calls and checks when each part runs and what is left
 * after finishing, stopping or rewinding. The moves are linear, so the position of the object
 * tells how much time has passed. Note makes callbacks that log this position, which proves both
 * the order and the moment of a call. Each sequence belongs to an owner and ends with it.
 */
#include "engine/WorldTest.h"

#include "engine/motion/Sequence.h"

using namespace engine;
using motion::Ease;
using motion::Sequence;

namespace sequenceTest {

using Log = std::vector<std::string>;

class SequenceTest : public WorldTest {
protected:
    struct Plain : Owner {};

    // Reads the position when the call is made and not when the callback is built.
    std::function<void()> Note(std::string line)
    {
        return [this, line] { m_log.push_back(line + " " + std::to_string(int(std::lround(X())))); };
    }
    motion::TweenPlan MoveTo(float x, double seconds)
    {
        return motion::Move(m_object, motion::Axis::X, x, seconds).Ease(Ease::Linear);
    }
    float X() const { return m_object->LocalPosition().x; }

    Ref<SceneObject> m_object = SceneObject::Make("a");
    Plain m_owner;
    Log m_log;
};

// Without the delay, the first move runs from 0 to 0.1 and the scale beside it until 0.2. The
// pause ends at 0.3, where the move to 20 takes no time, and the inserted move fills 0.4 to 0.5.
// The delay shifts everything by 0.1.
TEST_F(SequenceTest, PartsCallsAndPauses)
{
    Sequence(&m_owner)
        .Call(Note("start"))
        .Append(MoveTo(10, 0.1).Then(Note("first")))
        .Join(motion::Scale(m_object, 2, 0.2))
        .Pause(0.1)
        .Call(Note("pause"))
        .Append(MoveTo(20, 0))
        .CallAt(0.05, Note("half"))
        .Insert(0.4, MoveTo(30, 0.1))
        .Then(Note("end"))
        .Delay(0.1)
        .Play();
    EXPECT_EQ(m_log, Log());
    m_world.Run(0.1);
    EXPECT_EQ(m_log, Log({"start 0"}));
    m_world.Run(0.2);
    EXPECT_EQ(m_log, Log({"start 0", "half 5", "first 10"}));
    EXPECT_EQ(m_object->LocalScale().x, 2);
    m_world.Run(0.1);
    // The call and the move without length share one moment, and the call already sees the new
    // position.
    EXPECT_EQ(m_log.back(), "pause 20");
    EXPECT_EQ(X(), 20);
    m_world.Run(0.3);
    EXPECT_EQ(m_log, Log({"start 0", "half 5", "first 10", "pause 20", "end 30"}));
}

TEST_F(SequenceTest, FinishMakesTheCallsThatAreLeft)
{
    Sequence sequence(&m_owner);
    sequence.Append(MoveTo(10, 1))
        .Call(Note("one"))
        .Append(MoveTo(20, 1))
        .Call(Note("two"))
        .Append(MoveTo(30, 1))
        .Then(Note("end"));
    sequence.Play();
    m_world.Run(1.5);
    sequence.Finish();
    // The calls left over are made in order, each with the object where it would have been at that
    // time, and not all at the end position.
    EXPECT_EQ(m_log, Log({"one 10", "two 20", "end 30"}));
    sequence.Restart();
    m_world.Run(0.5);
    // A stopped sequence has nothing left to finish, so no call is added and the object stays
    // halfway through the first move.
    sequence.Stop();
    sequence.Finish();
    m_world.Run(5);
    EXPECT_EQ(m_log.size(), 3u);
    EXPECT_NEAR(X(), 5, 0.01);
}

TEST_F(SequenceTest, ItsOwnEaseBendsTime)
{
    // At half of the time the eased position is three quarters, where the second tween is half done.
    Sequence(&m_owner)
        .Append(MoveTo(10, 0.5))
        .Append(MoveTo(30, 0.5))
        .CallAt(0.7, Note("call"))
        .Ease(Ease::OutQuad)
        .Play();
    m_world.Run(0.5);
    EXPECT_NEAR(X(), 20, 0.01);
    // The call sees the position of its own time, 10 + 20 * 0.2 / 0.5 = 18, and not that of the
    // frame which passed it.
    EXPECT_EQ(m_log, Log({"call 18"}));
}

TEST_F(SequenceTest, Endless)
{
    for (bool back : {false, true}) {
        m_log.clear();
        m_object->SetLocalPosition({});
        Sequence sequence(&m_owner);
        // One pass takes 0.2 seconds: the move, a jump back to 0 and the pause.
        sequence.Append(MoveTo(10, 0.1)).CallAt(0.05, Note("half")).Append(MoveTo(0, 0)).Pause(0.1);
        back ? sequence.BackAndForth() : sequence.Loop();
        sequence.Then(Note("end")).Play();
        m_world.Run(0.05);
        EXPECT_NEAR(X(), 5, 0.01);
        m_world.Run(0.2);
        // At 0.25 seconds a loop is 0.05 into its second pass, where x is 5. The way back is at
        // 0.15 of the pass, inside the pause. At 0.35 it is the other way round.
        EXPECT_NEAR(X(), back ? 0 : 5, 0.01);
        m_world.Run(0.1);
        EXPECT_NEAR(X(), back ? 5 : 0, 0.01);
        m_world.Run(0.25);
        // In 0.6 seconds the loop passes the call at 0.05, 0.25 and 0.45, and the way back and
        // forth at 0.05, 0.35 and 0.45.
        EXPECT_EQ(m_log, Log(3, "half 5"));
        // An endless sequence can still be finished, and this is what makes its last call.
        sequence.Finish();
        EXPECT_EQ(m_log.back().substr(0, 3), "end");
        EXPECT_FALSE(sequence.IsRunning());
    }
}

TEST_F(SequenceTest, HeldRewoundAndPlayedAgain)
{
    Sequence sequence(&m_owner);
    std::vector<double> steps;
    sequence.Append(MoveTo(10, 0.1)).Then(Note("end")).EachStep([&](double part) { steps.push_back(part); });
    sequence.Play();
    // Parts can be added only before the sequence is played.
    EXPECT_THROW(sequence.Pause(1), ArgumentError);
    m_world.Run(0.05);
    sequence.Hold();
    m_world.Run(1);
    EXPECT_NEAR(X(), 5, 0.01);
    sequence.Play();
    m_world.Run(0.05);
    EXPECT_EQ(m_log, Log({"end 10"}));
    sequence.Rewind();
    EXPECT_EQ(X(), 0);
    // Rewinding also holds the sequence, so time passes without moving anything until it is played
    // again.
    m_world.Run(0.1);
    EXPECT_EQ(X(), 0);
    sequence.Play();
    m_world.Run(0.1);
    EXPECT_EQ(m_log, Log(2, "end 10"));
    // Each run of 0.1 seconds takes six frames. The time on hold and after rewinding adds no
    // steps.
    ASSERT_EQ(steps.size(), 12u);
    EXPECT_NEAR(steps[2], 0.5, 1e-6);
    EXPECT_EQ(steps.back(), 1);
}

TEST_F(SequenceTest, AReplacedPartIsThereAgainInTheNextRun)
{
    const auto object = SceneObject::Make("a");
    motion::Sequence sequence(object.Get());
    sequence.Append(motion::Move(object, {10, 0}, 0.3)).Join(motion::Scale(object, 2, 0.3)).Play();
    m_world.Run(0.1);
    // The new move takes over the position from the sequence's part, but only for the current run.
    motion::Move(object, {5, 0}, 0.1);
    m_world.Run(0.4);
    EXPECT_EQ(object->LocalPosition(), Vector3(5, 0));
    EXPECT_EQ(object->LocalScale().x, 2) << "the other part has gone on";
    sequence.Play();
    m_world.Run(0.4);
    EXPECT_EQ(object->LocalPosition(), Vector3(10, 0));
}

TEST_F(SequenceTest, DeadTargetsKeepTheirTime)
{
    auto other = SceneObject::Make("other");
    Sequence(&m_owner)
        .Append(motion::Move(other, {1, 0}, 0.2))
        .Append(MoveTo(10, 0.1))
        .Then(Note("end"))
        .Play();
    // The first part loses its target before it begins. Its 0.2 seconds still pass, so the second
    // move starts at its planned time.
    other->Destroy();
    m_world.Run(0.2);
    EXPECT_EQ(X(), 0);
    m_world.Run(0.1);
    EXPECT_EQ(m_log, Log({"end 10"}));
    // A part without an end has no length that the next one could be placed after.
    EXPECT_THROW(Sequence(&m_owner).Append(MoveTo(10, 0.1).Loop()), ArgumentError);
}

TEST_F(SequenceTest, ACallMayEndItsOwner)
{
    auto mortal = std::make_unique<Plain>();
    // The first call destroys the owner while the sequence is running. Nothing later may be made,
    // not even the call at the same time.
    Sequence(mortal.get())
        .CallAt(0.1, [&] { mortal.reset(); })
        .CallAt(0.1, Note("late"))
        .Append(MoveTo(10, 0.1))
        .Then(Note("end"))
        .Play();
    m_world.Run(1);
    EXPECT_EQ(m_log, Log());
}

}
