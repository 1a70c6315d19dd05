/*
 * Checks promises and the helpers around them: chains, sequences, time limits, groups of
 * listeners, and conversions from events, callbacks and results. A settled promise calls its
 * listeners at once, while timers and merged events need the world to run. StateOf reduces a
 * promise to one word or its error text, so most checks compare strings.
 */
#include "dormant/features/framework/util/Promises.h"

#include "engine/WorldTest.h"
#include "engine/ui/Input.h"

namespace features::promiseTest {

// Only Error is caught. An exception of another type leaves this function and fails the test.
std::string WhatOf(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const Error& thrown) {
        return thrown.what();
    }
}

template <class T>
std::string StateOf(const Promise<T>& promise)
{
    // Needed before ToCallback: a pending promise would keep the lambda, which refers to a local
    // variable that is gone after the return.
    if (promise.IsPending())
        return "pending";
    std::string state;
    promise.ToCallback(nullptr, [&](const Result<T>& outcome) {
        state = outcome.IsSuccess() ? "resolved" : WhatOf(outcome.error);
    });
    return state;
}

// Answers a failure with a promise that is already resolved, so the chain goes on as a success.
const auto Recover = [](const std::exception_ptr&) { return Promises::Try([] {}); };

TEST(Promise, PassesItsOutcomeAlongAChain)
{
    std::string heard;
    const Promise<int> start;
    // The type changes along the chain: 4 becomes the text "5", and the last step returns nothing.
    // All of it runs inside Resolve.
    const auto end = start.Then(nullptr, [&](int number) { return std::to_string(number + 1); })
                         .Then(nullptr, [&](const std::string& text) { heard += text + ";"; });
    start.Resolve(4);
    EXPECT_EQ(heard, "5;") << "inside the call";
    EXPECT_EQ(StateOf(end), "resolved");
    // A promise can be settled once. A second attempt throws.
    EXPECT_THROW(start.Resolve(5), Error);

    const auto failed = Promises::Reject("lost");
    // A failure passes over Then and keeps its reason until a Catch takes it. A Catch that fails
    // itself puts its own reason in place of the first.
    const auto skipped = failed.Then(nullptr, [&] { heard += "never"; });
    EXPECT_EQ(StateOf(skipped), "lost");
    EXPECT_EQ(StateOf(skipped.Catch(nullptr, Recover)), "resolved");
    EXPECT_EQ(StateOf(skipped.Catch(nullptr, [](const auto&) { return Promises::Reject("again"); })),
              "again");
    // Try turns a thrown error into a rejection. If the function returns a promise, the result
    // follows that one and so can still be pending.
    EXPECT_EQ(StateOf(Promises::Try([]() -> Promise<> { throw Error("thrown"); })), "thrown");
    EXPECT_EQ(StateOf(Promises::Try([] { return Promise<int>(); })), "pending");

    auto owner = std::make_unique<Owner>();
    const Promise<> late;
    // The listener belongs to the owner and is dropped with it, so resolving afterwards must not
    // call it.
    late.Then(owner.get(), [&] { heard += "never"; });
    owner.reset();
    late.Resolve();
    EXPECT_EQ(heard, "5;");
}

TEST_F(WorldTest, PromisesRunInSequenceAndOutOfTime)
{
    std::string heard;
    const Promise<> first;
    const Promise<> third;
    const auto step = [&](const std::string& name, const Promise<>& promise) {
        return [&heard, name, promise] {
            heard += name;
            return promise;
        };
    };
    // The steps run one after another, and a failed one doesn't stop the rest. The first starts
    // inside this call, so "a" is heard before there is a listener for progress.
    const auto all =
        Promises::LooseSequence({step("a", first), step("b", Promises::Reject("lost")), step("c", third)});
    Owner listener;
    // Each of the three steps is a third of the whole, so times 6 it counts as 2. Half of the
    // first gives 1.0, its end 2.0, and the failed second still moves the progress to 4.0 before
    // "c" starts.
    all.OnProgress().Add(&listener, [&](float progress) { heard += Format("{0:0.0} ", progress * 6); });
    first.ReportProgress(0.5F);
    first.Resolve();
    EXPECT_EQ(heard, "a1.0 2.0 b4.0 c");
    third.Reject(std::make_exception_ptr(Error("lost too")));
    EXPECT_EQ(StateOf(all), "resolved");

    // After 0.9 seconds the delay of 0.5 is over but the limit of 1 is not. After 1.2 the limit
    // has passed: it rejects the promise still pending and leaves the resolved one alone.
    const auto late = Promises::SetTimeout(Promise<int>(), 1, "too late");
    const auto early = Promises::SetTimeout(Timer::Delay(0.5), 1);
    PromiseToken token;
    const auto cancelled = Timer::Delay(0.5, &token);
    token.Cancel("left");
    // The first reason stays, and a second cancellation changes nothing.
    token.Cancel("again");
    m_world.Run(0.9);
    EXPECT_EQ(StateOf(late), "pending");
    EXPECT_EQ(StateOf(early), "resolved");
    EXPECT_EQ(StateOf(cancelled), "left");
    m_world.Run(0.3);
    EXPECT_EQ(StateOf(late), "too late");
    EXPECT_EQ(StateOf(early), "resolved");
}

TEST_F(WorldTest, ListenersAreMutedAndRemovedTogether)
{
    // The events are declared outside the block, so they outlive the group and can be raised after
    // it is gone.
    Event<int> one;
    Event<> other;
    std::string heard;
    const auto raise = [&] {
        heard.clear();
        one.Raise(1);
        other.Raise();
        return heard;
    };
    {
        Listeners listeners;
        listeners.Add(one, [&](int number) { heard += std::to_string(number); });
        listeners.Add(other, [&] { heard += "other"; });
        EXPECT_EQ(raise(), "1other");
        listeners.Disable();
        EXPECT_EQ(raise(), "");
        listeners.Enable();
        listeners.Remove(one);
        EXPECT_EQ(raise(), "other");
        // A listener added for one time is muted after its call but stays in the group. That is
        // why the count is still 2 and Enable can arm it again.
        const auto once = listeners.AddOnce(one, [&](int number) { heard += std::to_string(number); });
        EXPECT_EQ(raise(), "1other");
        EXPECT_EQ(raise(), "other");
        EXPECT_EQ(listeners.ListenerCount(), 2);
        listeners.Enable(once);
        EXPECT_EQ(raise(), "1other");
        listeners.Remove(once);
        EXPECT_FALSE(listeners.Contains(once));
    }
    // The end of the block destroyed the group, and its listeners left the events with it.
    EXPECT_EQ(raise(), "");

    CallbackMap<std::string, int> waiting;
    waiting.AddCallback("a", nullptr, [&](int number) { heard += Format("a{0}", number); });
    waiting.AddCallback("a", nullptr, [&](int number) { heard += Format("b{0}", number); });
    // Invoke tells whether somebody was waiting for the key. It calls them in the order they were
    // added and forgets them, so the second call for "a" finds nobody.
    EXPECT_FALSE(waiting.Invoke("b", 1));
    EXPECT_TRUE(waiting.Invoke("a", 2));
    EXPECT_FALSE(waiting.Invoke("a", 3));
    EXPECT_EQ(heard, "a2b2");
    EXPECT_TRUE(waiting.IsEmpty());

    int calls = 0;
    EventSync sync([&] {
        if (++calls == 1)
            throw Error("lost");
    });
    // Two calls before the world runs are merged into one, and it comes later, not inside Invoke.
    sync.Invoke();
    sync.Invoke();
    EXPECT_EQ(calls, 0);
    m_world.Run(0.1);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(Logged("lost"));
    sync.Invoke();
    m_world.Run(0.1);
    EXPECT_EQ(calls, 2) << "a failure doesn't mute it";
}

TEST_F(WorldTest, EventsAreFoundByTheirNames)
{
    const auto button = SceneObject::Make("Button")->Add<ui::Button>();
    int clicks = 0;
    Listeners listeners;
    listeners.Add(*button, "click", [&] { ++clicks; });
    // Settled by the first click. The second one must not resolve it again, as that would throw.
    const auto clicked = Promises::ToPromise(*button, "click");
    button->Click();
    button->Click();
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(StateOf(clicked), "resolved");
    listeners.Remove();
    button->Click();
    EXPECT_EQ(clicks, 2);
    // An unknown name gives a rejected promise with a message, not an exception at the call.
    EXPECT_EQ(StateOf(Promises::ToPromise(*button, "clack")), "Button has no event clack");
}

TEST_F(WorldTest, OtherThingsBecomePromises)
{
    std::function<void(int)> answer;
    // The function runs at once and hands out the callback that will resolve the promise. If it
    // throws instead, the promise is rejected with that error.
    const auto answered =
        Promises::ToPromise<int>([&](const std::function<void(int)>& done) { answer = done; });
    answer(5);
    EXPECT_EQ(StateOf(answered), "resolved");
    EXPECT_EQ(StateOf(Promises::ToPromise([](const auto&) { throw Error("refused"); })), "refused");
    EXPECT_EQ(StateOf(Promises::ToPromise(Result<int>{.value = 5})), "resolved");

    // Resolved in the third step from now, so two steps leave it pending.
    const auto later = Promises::OnEnterFrame(3);
    m_world.Step();
    m_world.Step();
    EXPECT_EQ(StateOf(later), "pending");
    m_world.Step();
    EXPECT_EQ(StateOf(later), "resolved");

    const Promise<> refused;
    // The condition is false, so the promise is rejected with the given text.
    Promises::TryResolve(refused, [] { return false; }, "closed");
    EXPECT_EQ(StateOf(refused), "closed");
}

}
