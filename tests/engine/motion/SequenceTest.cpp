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

    std::function<void()> Note(std::string line)
    {
        return [this, line] { log.push_back(line + " " + std::to_string(int(std::lround(X())))); };
    }
    motion::TweenPlan MoveTo(float x, double seconds)
    {
        return motion::Move(object, motion::Axis::X, x, seconds).Ease(Ease::Linear);
    }
    float X() const { return object->LocalPosition().x; }

    Ref<SceneObject> object = SceneObject::Make("a");
    Plain owner;
    Log log;
};

TEST_F(SequenceTest, PartsCallsAndPauses)
{
    Sequence(&owner)
        .Call(Note("start"))
        .Append(MoveTo(10, 0.1).Then(Note("first")))
        .Join(motion::Scale(object, 2, 0.2))
        .Pause(0.1)
        .Call(Note("pause"))
        .Append(MoveTo(20, 0))
        .CallAt(0.05, Note("half"))
        .Insert(0.4, MoveTo(30, 0.1))
        .Then(Note("end"))
        .Delay(0.1)
        .Play();
    EXPECT_EQ(log, Log());
    world.Run(0.1);
    EXPECT_EQ(log, Log({"start 0"}));
    world.Run(0.2);
    EXPECT_EQ(log, Log({"start 0", "half 5", "first 10"}));
    EXPECT_EQ(object->LocalScale().x, 2);
    world.Run(0.1);
    EXPECT_EQ(log.back(), "pause 20");
    EXPECT_EQ(X(), 20);
    world.Run(0.3);
    EXPECT_EQ(log, Log({"start 0", "half 5", "first 10", "pause 20", "end 30"}));
}

TEST_F(SequenceTest, FinishMakesTheCallsThatAreLeft)
{
    Sequence sequence(&owner);
    sequence.Append(MoveTo(10, 1))
        .Call(Note("one"))
        .Append(MoveTo(20, 1))
        .Call(Note("two"))
        .Append(MoveTo(30, 1))
        .Then(Note("end"));
    sequence.Play();
    world.Run(1.5);
    sequence.Finish();
    EXPECT_EQ(log, Log({"one 10", "two 20", "end 30"}));
    sequence.Restart();
    world.Run(0.5);
    sequence.Stop();
    sequence.Finish();
    world.Run(5);
    EXPECT_EQ(log.size(), 3u);
    EXPECT_NEAR(X(), 5, 0.01);
}

TEST_F(SequenceTest, ItsOwnEaseBendsTime)
{
    // At half of the time the eased position is three quarters, where the second tween is half done.
    Sequence(&owner)
        .Append(MoveTo(10, 0.5))
        .Append(MoveTo(30, 0.5))
        .CallAt(0.7, Note("call"))
        .Ease(Ease::OutQuad)
        .Play();
    world.Run(0.5);
    EXPECT_NEAR(X(), 20, 0.01);
    EXPECT_EQ(log, Log({"call 18"}));
}

TEST_F(SequenceTest, Endless)
{
    for (bool back : {false, true}) {
        log.clear();
        object->SetLocalPosition({});
        Sequence sequence(&owner);
        sequence.Append(MoveTo(10, 0.1)).CallAt(0.05, Note("half")).Append(MoveTo(0, 0)).Pause(0.1);
        back ? sequence.BackAndForth() : sequence.Loop();
        sequence.Then(Note("end")).Play();
        world.Run(0.05);
        EXPECT_NEAR(X(), 5, 0.01);
        world.Run(0.2);
        EXPECT_NEAR(X(), back ? 0 : 5, 0.01);
        world.Run(0.1);
        EXPECT_NEAR(X(), back ? 5 : 0, 0.01);
        world.Run(0.25);
        EXPECT_EQ(log, Log(3, "half 5"));
        sequence.Finish();
        EXPECT_EQ(log.back().substr(0, 3), "end");
        EXPECT_FALSE(sequence.IsRunning());
    }
}

TEST_F(SequenceTest, HeldRewoundAndPlayedAgain)
{
    Sequence sequence(&owner);
    std::vector<double> steps;
    sequence.Append(MoveTo(10, 0.1)).Then(Note("end")).EachStep([&](double part) { steps.push_back(part); });
    sequence.Play();
    EXPECT_THROW(sequence.Pause(1), ArgumentError);
    world.Run(0.05);
    sequence.Hold();
    world.Run(1);
    EXPECT_NEAR(X(), 5, 0.01);
    sequence.Play();
    world.Run(0.05);
    EXPECT_EQ(log, Log({"end 10"}));
    sequence.Rewind();
    EXPECT_EQ(X(), 0);
    world.Run(0.1);
    EXPECT_EQ(X(), 0);
    sequence.Play();
    world.Run(0.1);
    EXPECT_EQ(log, Log(2, "end 10"));
    ASSERT_EQ(steps.size(), 12u);
    EXPECT_NEAR(steps[2], 0.5, 1e-6);
    EXPECT_EQ(steps.back(), 1);
}

TEST_F(SequenceTest, DeadTargetsKeepTheirTime)
{
    auto other = SceneObject::Make("other");
    Sequence(&owner)
        .Append(motion::Move(other, {1, 0}, 0.2))
        .Append(MoveTo(10, 0.1))
        .Then(Note("end"))
        .Play();
    other->Destroy();
    world.Run(0.2);
    EXPECT_EQ(X(), 0);
    world.Run(0.1);
    EXPECT_EQ(log, Log({"end 10"}));
    EXPECT_THROW(Sequence(&owner).Append(MoveTo(10, 0.1).Loop()), ArgumentError);
}

TEST_F(SequenceTest, ACallMayEndItsOwner)
{
    auto mortal = std::make_unique<Plain>();
    Sequence(mortal.get())
        .CallAt(0.1, [&] { mortal.reset(); })
        .CallAt(0.1, Note("late"))
        .Append(MoveTo(10, 0.1))
        .Then(Note("end"))
        .Play();
    world.Run(1);
    EXPECT_EQ(log, Log());
}

}
