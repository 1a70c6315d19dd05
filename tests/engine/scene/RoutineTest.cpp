/*
 * Checks the coroutines that components and other owners run: how long they wait, what ends them,
 * who owns them and where in a frame they go on. Worker holds the sample routines, which write
 * their progress to a shared log, and a Guard inside some of them records when their locals are
 * destroyed. A routine runs up to its first wait within the call that starts it, and later parts
 * run as the test steps the world.
 */
#include "engine/WorldTest.h"

#include "engine/core/Jobs.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Task.h"

#include <thread>

using namespace engine;

namespace routineTest {

using Log = std::vector<std::string>;
Log log;

// Its destructor runs whether the routine reaches its end or is stopped at a wait, so the log
// shows the exact moment either way.
struct Guard {
    std::string name;
    ~Guard() { log.push_back(name + " ended"); }
};

class Worker : public Component {
    COMPONENT(Worker)

public:
    Routine WaitGame(double seconds)
    {
        log.push_back("start");
        co_await Seconds(seconds);
        log.push_back("done");
    }
    Routine WaitReal(double seconds)
    {
        co_await RealSeconds(seconds);
        log.push_back("real");
    }
    Routine Inner()
    {
        Guard guard{"inner"};
        co_await Seconds(1);
        log.push_back("inner done");
    }
    Routine Outer()
    {
        Guard guard{"outer"};
        co_await Inner();
        log.push_back("outer goes on");
    }
    Routine Fails()
    {
        co_await NextFrame();
        throw Error("broken");
    }
    Routine Recovers()
    {
        const auto test = [this] { return IsReady(); };
        try {
            co_await Until(test);
        } catch (const Error& error) {
            log.push_back(error.what());
        }
        co_await NextFrame();
        log.push_back("goes on");
    }
    // Says no when first asked and throws when asked again, so the error arises during the wait
    // and has to come out of the co_await in Recovers.
    bool IsReady()
    {
        if (++m_asked == 2)
            throw Error("broken test");
        return false;
    }
    Task<int> Answer(Completion<int> source)
    {
        const int value = co_await source;
        log.push_back("answer " + std::to_string(value));
        co_return value * 2;
    }
    Task<> Limited(Completion<int> source)
    {
        try {
            co_await source.Within(15);
        } catch (const TimeoutError&) {
            log.push_back("timed out");
        }
    }
    void Later() { log.push_back("later"); }

private:
    int m_asked = 0;
};
REGISTER_COMPONENT(Worker, Later)

struct Service : Owner {
    // Takes the counter by reference so that the test can read it after the service has gone,
    // which means the counter must outlive the routine.
    Task<> Wait(int& asked)
    {
        const Guard guard{"wait"};
        const auto isReady = [&asked] { return ++asked > 5; };
        co_await Until(isReady);
    }
};

class RoutineTest : public WorldTest {
protected:
    RoutineTest() { log.clear(); }
    Ref<Worker> m_worker = SceneObject::Make("worker")->Add<Worker>();
};

// The wait of 0.05 seconds takes three steps of a sixtieth of a second, so it must not be over
// after two.
TEST_F(RoutineTest, ExactFrames)
{
    m_worker->WaitGame(0.05);
    EXPECT_EQ(log, Log({"start"}));
    m_world.Step();
    m_world.Step();
    EXPECT_EQ(log.size(), 1u);
    m_world.Step();
    EXPECT_EQ(log, Log({"start", "done"}));
}

// At a time scale of 0 game time stands still while real time goes on: the real second is over in
// the 60th step, and the game second never is.
TEST_F(RoutineTest, TimeScale)
{
    Clock::SetTimeScale(0);
    m_worker->WaitGame(1);
    m_worker->WaitReal(1);
    m_world.Run(59 * Clock::step);
    EXPECT_EQ(log, Log({"start"}));
    m_world.Step();
    EXPECT_EQ(log, Log({"start", "real"}));
    m_world.Run(10);
    EXPECT_EQ(log.size(), 2u);
}

TEST_F(RoutineTest, OffTheComponentGoesOnHiddenTheObjectEndsIt)
{
    auto routine = m_worker->WaitGame(1);
    m_worker->SetEnabled(false);
    m_world.Run(0.5);
    EXPECT_TRUE(routine.IsRunning());
    m_worker->Object()->SetActive(false);
    m_worker->Object()->SetActive(true);
    EXPECT_FALSE(routine.IsRunning());
    m_world.Run(1);
    EXPECT_EQ(log, Log({"start"}));
    m_worker->Object()->SetActive(false);
    // On a hidden object a routine does not even begin, so no second "start" is logged.
    EXPECT_FALSE(m_worker->WaitGame(1).IsRunning());
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(RoutineTest, StoppingTheOuterStopsTheInner)
{
    m_worker->Outer().Stop();
    // The inner routine ends before the outer one that waits for it, and neither gets past its
    // wait.
    EXPECT_EQ(log, Log({"inner ended", "outer ended"}));
}

TEST_F(RoutineTest, StoppedInnerLetsTheOuterGoOn)
{
    auto inner = m_worker->Inner();
    auto outer = [](Worker&, const Routine& inner) -> Routine {
        co_await inner;
        log.push_back("outer goes on");
    };
    const auto running = outer(*m_worker, inner);
    inner.Stop();
    EXPECT_EQ(log, Log({"inner ended"}));
    // Stopping the inner one does not resume the outer one on the spot, it goes on in the next
    // step.
    m_world.Step();
    EXPECT_EQ(log, Log({"inner ended", "outer goes on"}));
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(RoutineTest, EndsAtItsNextWaitWhenStoppedFromWithin)
{
    Routine self;
    auto routine = [](Worker&, Routine& self) -> Routine {
        Guard guard{"self"};
        co_await NextFrame();
        // The routine is running at this point, so its locals cannot be destroyed yet. It
        // continues to the next co_await and ends there.
        self.Stop();
        log.push_back("still here");
        co_await NextFrame();
        log.push_back("never");
    };
    // The routine has already run to its first wait when its result is assigned, so that wait is
    // needed for self to be filled before Stop is called on it.
    self = routine(*m_worker, self);
    m_world.Step();
    EXPECT_EQ(log, Log({"still here", "self ended"}));
    m_world.Run(0.1);
    EXPECT_EQ(log.size(), 2u);
}

TEST_F(RoutineTest, WhoeverStoresARoutineOwnsIt)
{
    m_worker->Inner(); // runs on by itself
    Routine member = m_worker->Inner();
    // The new routine starts before the assignment ends the one that was stored.
    const auto restart = [&] { member = m_worker->Inner(); };
    restart();
    EXPECT_EQ(log, Log({"inner ended"}));
    restart();
    EXPECT_EQ(log, Log({"inner ended", "inner ended"}));
    member = {};
    EXPECT_EQ(log.size(), 3u);

    std::vector<Routine> several;
    for (int i = 0; i < 5; ++i)
        several.push_back(m_worker->Inner());
    // Erasing moves the other four forward, which must end only the erased one. The count goes
    // from 3 to 4, and clearing the rest makes it 8.
    several.erase(several.begin());
    EXPECT_EQ(log.size(), 4u);
    several.clear();
    EXPECT_EQ(log.size(), 8u);
    EXPECT_EQ(OwnersOfRoutines(), std::vector<const Owner*>{m_worker.Get()});
    m_world.Run(1);
    // Only the very first call is left to finish, as its result was not stored and nothing stopped
    // it.
    EXPECT_EQ(std::ranges::count(log, "inner done"), 1);
}

TEST_F(RoutineTest, AnEmptyReferenceNamesItsType)
{
    const Ref<Worker> nobody;
    try {
        nobody->Later();
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "called through an empty reference to routineTest.Worker");
    }
}

TEST_F(RoutineTest, OuterGoesOnInTheStepInWhichTheInnerEnds)
{
    m_worker->Outer();
    m_world.Run(1);
    EXPECT_EQ(log, Log({"inner done", "inner ended", "outer goes on", "outer ended"}));
}

TEST_F(RoutineTest, FailuresAreLogged)
{
    auto routine = m_worker->Fails();
    m_world.Step();
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_TRUE(Logged("broken"));
}

TEST_F(RoutineTest, AFailureThatIsCaughtIsOver)
{
    m_worker->Recovers();
    m_world.Step();
    m_world.Step();
    m_world.Step();
    EXPECT_EQ(log, Log({"broken test", "goes on"}));
}

TEST_F(RoutineTest, AnswersArriveAfterTheCallThatGaveThem)
{
    Completion<int> source;
    auto task = m_worker->Answer(source);
    source.Set(4);
    // The first answer stands: the second is reported and dropped. The waiting task goes on in the
    // next step, not inside Set.
    source.Set(5);
    EXPECT_TRUE(log.empty());
    EXPECT_TRUE(Logged("second answer"));
    m_world.Step();
    EXPECT_EQ(log, Log({"answer 4"}));
    EXPECT_TRUE(task.IsDone());
}

TEST_F(RoutineTest, ALimitFailsOnceInItsFrame)
{
    m_worker->Limited({});
    // Nobody answers this source, so only the limit can end the wait, and one step before the 15
    // seconds are over nothing may have happened.
    m_world.Run(15 - Clock::step);
    EXPECT_TRUE(log.empty());
    m_world.Step();
    EXPECT_EQ(log, Log({"timed out"}));
}

TEST_F(RoutineTest, ATestIsNotAskedAfterItsOwnersEnd)
{
    auto service = std::make_unique<Service>();
    int asked = 0;
    service->Wait(asked);
    service.reset();
    m_world.Step();
    // The test was asked once, within the call to Wait. Destroying the owner ended the routine, so
    // the step does not ask again.
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(log, Log({"wait ended"}));
}

TEST_F(RoutineTest, CallsByNameLater)
{
    m_worker->CallLater("Later", 0);
    EXPECT_TRUE(log.empty());
    m_world.Step();
    EXPECT_EQ(log, Log({"later"}));
}

TEST_F(RoutineTest, TheOrderOfAFrame)
{
    log.clear();
    m_world.AddSystem(Phase::Input, [] { log.push_back("input"); });
    m_world.AddSystem(Phase::Tweens, [] { log.push_back("tweens"); });
    m_world.AddSystem(Phase::Animators, [] { log.push_back("animators"); });
    m_world.AddSystem(Phase::Layout, [] { log.push_back("layout"); });
    auto ending = [](Worker&) -> Routine {
        co_await EndOfFrame();
        log.push_back("end");
    };
    ending(*m_worker);
    m_worker->WaitGame(0);
    Post([] {
        log.push_back("job");
        Post([] { log.push_back("job of a job"); });
    });
    // Drops the "start" that WaitGame has already written, so that the log holds a single frame.
    log.clear();
    m_world.Step();
    // A job posted by a job still runs before the tweens. The animators run a second time after
    // the routines have gone on.
    EXPECT_EQ(log, Log({"input", "job", "job of a job", "tweens", "animators", "done", "animators", "layout",
                        "end"}));
}

TEST_F(RoutineTest, OtherThreadsPostWhileJobsRun)
{
    int jobs = 0;
    Post([&] {
        // The job waits for a thread that itself posts, so a queue that stayed locked while
        // running jobs would hang here.
        std::jthread([&] { Post([&] { ++jobs; }); }).join();
        ++jobs;
    });
    m_world.Step();
    EXPECT_EQ(jobs, 2);
}

}
