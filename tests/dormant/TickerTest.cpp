/*
 * Exercises singletons, frame calls, timers and a pool, by stepping a world and comparing a log of
 * notes with the expected order. Two ticker classes stand side by side and differ in how their
 * accessors end and in whether a timer stopped during a pass is still advanced. Frames and Mono
 * are the faces through which the tests reach them. Handlers append to the fixture's log, so a
 * typical test schedules notes, moves time on and reads the log.
 */
#include "engine/WorldTest.h"

#include "dormant/engine/scene/Ticker.h"
#include "engine/scene/Singleton.h"
#include "support/ErrorText.h"

using namespace engine;

namespace tickerTest {

using Log = std::vector<std::string>;

class Lax final : public Ticker, public Singleton<Lax> {
    COMPONENT(Lax)

public:
    Lax() : Ticker(TimerManager::Stopped::Skipped, console::Write) {}
};
REGISTER_COMPONENT(Lax)

// Its accessor closes, and its timers are advanced although another one stopped them.
class Strict final : public Ticker, public Singleton<Strict, true> {
    COMPONENT(Strict)

public:
    Strict() : Ticker(TimerManager::Stopped::Advanced, console::Write) {}
};
REGISTER_COMPONENT(Strict)

class Frames : public TickerFace<Frames, Lax> {};
class Mono : public TickerFace<Mono, Strict> {};

class TickerTest : public WorldTest, public Owner {
protected:
    auto Note(std::string text)
    {
        return [this, text = std::move(text)] { m_log.push_back(text); };
    }

    Log m_log;
};

TEST_F(TickerTest, TheSingletonIsMadeOnceAdoptedAndNotReplacedIfItCloses)
{
    const auto made = Lax::Instance();
    EXPECT_EQ(made->Object()->Name(), "(singleton) tickerTest.Lax");
    EXPECT_EQ(made->Object()->InScene(), &KeptScene());
    EXPECT_EQ(Lax::Instance(), made);
    EXPECT_EQ(FindAll<Lax>().size(), 1u);

    const auto placed = SceneObject::Make("placed")->Add<Strict>();
    EXPECT_EQ(Strict::Instance(), placed);
    EXPECT_EQ(placed->Object()->InScene(), &KeptScene());
    EXPECT_TRUE(Logged("Using instance already created: placed"));

    // A duplicate destroys its object, and does not close the accessor.
    const auto second = SceneObject::Make("second");
    second->Add<Strict>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Strict::Instance(), placed);

    made->Object()->Destroy();
    // Lax makes a new instance after its object was destroyed. Strict has closed, and adding
    // another component doesn't open it again.
    EXPECT_TRUE(Lax::Instance());
    placed->Object()->Destroy();
    EXPECT_FALSE(Strict::Instance());
    SceneObject::Make("late")->Add<Strict>();
    EXPECT_FALSE(Strict::Instance());
    EXPECT_TRUE(Logged("tickerTest.Strict has ended, and is not made again"));

    m_world.Quit();
    EXPECT_FALSE(Lax::Instance());
}

TEST_F(TickerTest, AFrameInWhichTheGameQuitsKeepsItsInstances)
{
    bool hadInstance = false;
    m_world.AddSystem(Phase::Input, [&] { m_world.Quit(); });
    // Layout comes after Input within a step, so Quit has already been called when this runs. The
    // instances have to last until the frame is over.
    m_world.AddSystem(Phase::Layout, [&] { hadInstance = bool(Lax::Instance()); });
    m_world.Step();
    EXPECT_TRUE(hadInstance);
    EXPECT_TRUE(m_world.IsQuitting());
}

TEST_F(TickerTest, WhatEndsWithARoutineStillHasTheInstancesWhenTheGameQuits)
{
    bool hadInstance = false;
    const auto wait = [](TickerTest&, bool& had) -> Routine {
        // A shared_ptr runs its deleter even for a null pointer, so this calls the function when
        // the routine's frame ends. One step is shorter than the second it waits for, so it is
        // Quit that ends it.
        const std::shared_ptr<void> atTheEnd(nullptr, [&had](void*) { had = bool(Lax::Instance()); });
        co_await Seconds(1);
    };
    const auto routine = wait(*this, hadInstance);
    m_world.Step();
    m_world.Quit();
    EXPECT_TRUE(hadInstance);
}

TEST_F(TickerTest, CallsComeInTheirFrameInOrder)
{
    Frames::Get()->EachFrame.Add(this, Note("each"));
    Frames::OnEnterFrame(2, Note("enter 2"));
    // A count below 1 is taken as 1, so this comes in the next frame, before the call added after
    // it.
    Frames::OnEnterFrame(-5, Note("enter 1"));
    Frames::OnEnterFrame(1, Note("enter 1 again"));
    Frames::OnEndOfFrame(1, Note("end 1"));
    bool busy = true;
    Frames::WaitWhile([&] { return busy; },
                      [&] {
                          m_log.push_back("over");
                          // The wait added here is looked at in the same pass, and as its
                          // condition is already false, it ends in the second step too.
                          Frames::WaitWhile([] { return false; }, Note("over in the same walk"));
                      });
    m_world.Step();
    EXPECT_EQ(std::exchange(m_log, {}), Log({"each", "enter 1", "enter 1 again", "end 1"}));
    busy = false;
    m_world.Step();
    EXPECT_EQ(std::exchange(m_log, {}), Log({"each", "enter 2", "over", "over in the same walk"}));
    m_world.Step();
    EXPECT_EQ(m_log, Log({"each"}));
}

TEST_F(TickerTest, AnErrorEndsThePhaseOfItsOwnTickerOnly)
{
    // The error stops the rest of this phase on Mono's ticker, so "skipped" is lost. Its
    // end-of-frame phase and the ticker of Frames go on.
    Mono::Get()->EachFrame.Add(nullptr, [] { throw Error("broken"); });
    Mono::OnEnterFrame(1, Note("skipped"));
    Mono::OnEndOfFrame(1, Note("late"));
    Frames::OnEnterFrame(1, Note("other"));
    m_world.Step();
    EXPECT_EQ(m_log, Log({"other", "late"}));
    EXPECT_TRUE(Logged("broken"));
}

TEST_F(TickerTest, WithoutATickerCallsAreAcceptedAndDropped)
{
    // Strict closes with its object, so from here on Mono has no ticker, and a dummy takes the
    // calls without running them.
    Mono::Get()->Object()->Destroy();
    Mono::OnEnterFrame(1, Note("never"));
    TimerOn<Mono>::Delay(0, Note("never"));
    TimerOn<Mono>(0, 1, Note("never")).Start();
    m_world.Run(0.1);
    EXPECT_EQ(m_log, Log());
    EXPECT_TRUE(Logged("Mono ticker is null while application is not quitting! using dummy impl"));
}

using Timer = TimerOn<Frames>;

TEST_F(TickerTest, IntervalsRepeatAndTheLastOneCompletes)
{
    Timer timer(1, 3, Note("complete"), Note("repeat"));
    timer.OnStart.Add(this, Note("start"));
    timer.OnStop.Add(this, Note("stop"));
    // The second Start finds the timer running and does nothing: "start" is logged once.
    timer.Start().Start();
    m_world.Run(1 - Clock::step);
    EXPECT_EQ(m_log, Log({"start"}));
    m_world.Step();
    EXPECT_EQ(m_log, Log({"start", "repeat"}));
    m_world.Run(0.5);
    EXPECT_NEAR(timer.Progress(), 0.5, 1e-6);
    timer.Stop();
    m_world.Run(5);
    timer.Start();
    // Stopping kept the half interval. Of these 1.5 s, 0.5 end the second interval with "repeat"
    // and 1 ends the third, which logs "stop" and "complete" instead of another "repeat".
    m_world.Run(1.5);
    EXPECT_EQ(m_log, Log({"start", "repeat", "stop", "start", "repeat", "stop", "complete"}));
    EXPECT_TRUE(timer.IsComplete());
    timer.Stop();
    timer.Restart().Complete();
    EXPECT_EQ(timer.RemainingCount(), 2);
}

TEST_F(TickerTest, AGapInTheBackgroundCountsAsManyIntervals)
{
    Timer few(1, 5, Note("complete"), Note("repeat"));
    Timer many(1, 20, {}, Note("repeat of many"));
    Timer endless(1, 0, {}, Note("endless"));
    Timer negative(1, -5, Note("negative"));
    for (auto* timer : {&few, &many, &endless, &negative})
        timer->Start();
    // One step of 10 s covers ten intervals, yet each timer calls back once. few has used up its
    // 5, so it completes without a repeat; many has 20 − 10 = 10 left.
    m_world.Step(10);
    EXPECT_EQ(m_log, Log({"complete", "repeat of many", "endless", "negative"}));
    EXPECT_EQ(many.RemainingCount(), 10);
}

TEST_F(TickerTest, TheLeastIntervalIsEveryFrame)
{
    int count = 0;
    Timer timer(0, 0, {}, [&] { ++count; });
    timer.Start();
    m_world.Run(1);
    EXPECT_EQ(count, 60);
}

TEST_F(TickerTest, LentTimers)
{
    int repeats = 0;
    int ticks = 0;
    bool cancelled = false;
    Timer::Delay(-1, Note("soon"));
    Timer::Delay(1, Note("second"));
    Timer::Delay(1, Note("cancelled"), [&] { return cancelled; });
    Timer::Repeat(1, 3, [&] { ++repeats; });
    Timer::Tick([&] { ++ticks; }, [&] { return ticks == 5; }, 10);
    EXPECT_EQ(m_log, Log());
    m_world.Step();
    EXPECT_EQ(m_log, Log({"soon"}));
    cancelled = true;
    m_world.Run(10);
    EXPECT_EQ(m_log, Log({"soon", "second"}));
    // The third interval completes instead of repeating, so a count of 3 gives two calls.
    EXPECT_EQ(repeats, 2);
    EXPECT_EQ(ticks, 5);
}

TEST_F(TickerTest, WhatHandlersMayDoToTimersOfTheSamePass)
{
    // The switch: a timer that another one stops is skipped or still advanced.
    Timer other(1, 1);
    Timer stopper(0, 1, [&] { other.Stop(); });
    TimerOn<Mono> otherOfMono(1, 1);
    TimerOn<Mono> stopperOfMono(0, 1, [&] { otherOfMono.Stop(); });
    // The stoppers have an interval of 0 and start first, so they act before the timers they stop
    // get their turn. A delta of 0 then means that the pass skipped the timer.
    for (engine::Timer* timer :
         std::initializer_list<engine::Timer*>{&stopper, &other, &stopperOfMono, &otherOfMono})
        timer->Start();
    m_world.Step();
    EXPECT_EQ(other.CurrentDeltaTime(), 0);
    EXPECT_GT(otherOfMono.CurrentDeltaTime(), 0);

    // Destroying timers, including the running one, and a failing handler do not affect the others.
    auto doomed = std::make_unique<Timer>(1, 1, Note("never"));
    std::unique_ptr<Timer> self;
    self = std::make_unique<Timer>(1, 1, Note("never"));
    // OnStop comes before the completion and here destroys the timer in the middle of its own
    // call, so its note is not logged.
    self->OnStop.Add(this, [&] { self.reset(); });
    Timer failing(1, 1, [&] {
        doomed.reset();
        throw Error("broken");
    });
    Timer last(1, 1, Note("last"));
    for (engine::Timer* timer :
         std::initializer_list<engine::Timer*>{self.get(), &failing, doomed.get(), &last})
        timer->Start();
    m_world.Run(1);
    EXPECT_EQ(m_log, Log({"last"}));
    EXPECT_TRUE(Logged("Timer onComplete callback errorbroken"));
}

TEST_F(TickerTest, ATimerLentAnewInAPassWaitsForTheNextOne)
{
    // The first one cancels the second and takes it out of the pool again, for a delay of its own.
    auto manager = Ref<TimerManager>(&Mono::Get()->Timers());
    engine::Timer* second = nullptr;
    TimerOn<Mono> first(1, 1, [&] {
        manager->Despawn(second);
        manager->Delay(5, Note("after 5 s"));
    });
    first.Start();
    second = manager->Spawn();
    second->Restart(20, 1);
    // The handler puts second back, and Delay gets the same timer for 5 s. If this pass went on to
    // advance it by its 10 s, the note would come at once; the empty log shows that it waits.
    m_world.Step(10);
    EXPECT_EQ(m_log, Log());
    m_world.Run(5);
    EXPECT_EQ(m_log, Log({"after 5 s"}));
}

TEST(PoolTest, LastInFirstOutWithHooks)
{
    std::vector<std::unique_ptr<int>> made;
    Log log;
    // Each number is the count of those made before it, so the log tells which one went in or out.
    // The 8 makes nothing in advance.
    Pool<int*> pool([&] { return made.emplace_back(std::make_unique<int>(int(made.size()))).get(); }, 8,
                    [&](int* number) { log.push_back("out " + std::to_string(*number)); },
                    [&](int* number) { log.push_back("in " + std::to_string(*number)); });
    EXPECT_EQ(made.size(), 0u);
    int* zero = pool.Spawn();
    int* one = pool.Spawn();
    pool.Despawn(zero);
    pool.Despawn(one);
    EXPECT_EQ(ErrorText([&] { pool.Despawn(zero); }), "Target is already despawned!");
    EXPECT_EQ(ErrorText([&] { pool.Despawn(nullptr); }), "target");
    EXPECT_EQ(pool.Spawn(), one);
    EXPECT_EQ(log, Log({"out 0", "out 1", "in 0", "in 1", "out 1"}));
    pool.Prewarm(3);
    pool.Prewarm(-1);
    // zero was the one still free. Prewarm fills up to 3 rather than adding 3, so two more are
    // made, 4 in all; a negative count does nothing.
    EXPECT_EQ(pool.FreeCount(), 3);
    EXPECT_EQ(made.size(), 4u);
}

}
