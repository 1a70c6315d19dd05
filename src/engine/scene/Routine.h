#pragma once

#include "engine/core/Ref.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Component;

// What a routine waits for: `co_await engine::Seconds(5);`
struct Wait {
    enum class Kind { Frames, GameTime, RealTime, EndOfFrame, Test };
    Kind kind;
    double amount = 0; // frames or seconds; for a predicate the time limit, negative for none
    std::function<bool()> test{};
};

inline Wait NextFrame()
{
    return {Wait::Kind::Frames, 1};
}
// Frames(0) continues at once, Seconds(0) in the next frame.
inline Wait Frames(int count)
{
    return {Wait::Kind::Frames, double(count)};
}
inline Wait Seconds(double seconds)
{
    return {Wait::Kind::GameTime, seconds};
}
inline Wait RealSeconds(double seconds)
{
    return {Wait::Kind::RealTime, seconds};
}
inline Wait EndOfFrame()
{
    return {Wait::Kind::EndOfFrame};
}

// Waits until the predicate is true, checking it at once and then every frame. With a limit, the wait also
// ends after that many seconds.
template <class Test>
Wait Until(Test&& test, double limit = -1)
{
    return {Wait::Kind::Test, limit, std::forward<Test>(test)};
}

// The scheduler's record of one coroutine. Coroutines run on the main thread.
class RoutineFrame : public std::enable_shared_from_this<RoutineFrame> {
public:
    RoutineFrame();
    ~RoutineFrame();

    void SetOwner(Component& component);
    void SetOwner(const Owner& owner);
    bool Begin(std::coroutine_handle<> handle); // false if its owner can't run it

    void Stop();
    bool IsEnded() const { return m_ended; }
    bool BelongsTo(const Component& component) const { return m_component == &component; }

    // The awaiters call these while the coroutine is suspended.
    void WaitFor(Wait wait);
    void WaitForOther(const std::shared_ptr<RoutineFrame>& other);
    void Suspend();   // until something else makes it ready
    void MakeReady(); // resumes it in the routine phase, after the current call has returned
    void End();       // at the last suspension point
    void TakeError(); // rethrows what the predicate of the last wait threw

private:
    friend class Scheduler;

    void Resume();
    void StopSuspended();

    std::coroutine_handle<> m_handle;
    Component* m_component = nullptr;
    const Owner* m_owner = nullptr;
    Life m_life; // the owner's
    std::vector<std::shared_ptr<RoutineFrame>> m_waiters;
    std::shared_ptr<RoutineFrame> m_waitsFor;
    std::exception_ptr m_waitError;
    bool m_executing = false;
    bool m_stopRequested = false;
    bool m_ended = false;
};
using RoutineFramePointer = std::shared_ptr<RoutineFrame>;

struct WaitAwaiter {
    RoutineFrame& frame;
    Wait wait;

    bool await_ready() const
    {
        return (wait.kind == Wait::Kind::Frames && wait.amount <= 0) ||
               (wait.kind == Wait::Kind::Test && wait.test());
    }
    void await_suspend(std::coroutine_handle<>) { frame.WaitFor(std::move(wait)); }
    void await_resume() const { frame.TakeError(); }
};

struct OtherAwaiter {
    RoutineFrame& frame;
    RoutineFramePointer other;

    bool await_ready() const { return !other || other->IsEnded(); }
    void await_suspend(std::coroutine_handle<>) { frame.WaitForOther(other); }
    void await_resume() const {}
};

// The common base of the promise types of Routine and Task.
class RoutinePromise {
public:
    RoutinePromise() = default;
    // `self` is the object whose member function the coroutine is, or the first parameter of a free
    // function.
    template <class Self, class... Rest>
    explicit RoutinePromise(Self& self, Rest&...)
    {
        static_assert(!std::is_pointer_v<Self>, "take the owner by reference, or the coroutine outlives it");
        if constexpr (std::derived_from<Self, Owner>)
            frame->SetOwner(const_cast<std::remove_const_t<Self>&>(self));
    }

    struct Start {
        RoutineFrame& frame;
        std::coroutine_handle<> handle;
        bool await_ready() const { return frame.Begin(handle); }
        void await_suspend(std::coroutine_handle<>) const { frame.End(); }
        void await_resume() const {}
    };
    struct Last {
        bool await_ready() const noexcept { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> handle) const noexcept
        {
            handle.promise().frame->End();
        }
        void await_resume() const noexcept {}
    };

    Last final_suspend() const noexcept { return {}; }
    WaitAwaiter await_transform(Wait wait) const { return {*frame, std::move(wait)}; }

    RoutineFramePointer frame = std::make_shared<RoutineFrame>();
};

// A coroutine that belongs to the component whose member function it is. It runs up to its first wait
// inside the starting call, and is cancelled when its object is hidden or destroyed. Without a component
// it lives as long as the scene in which it started.
//
// If the result of the call is discarded, the routine runs on by itself. A member or a container that stores
// the result owns the routine, as a smart pointer owns its target: it is stopped when the member is assigned
// again or destroyed, and when it is removed from the container.
class Routine {
public:
    class promise_type;

    Routine() = default;
    explicit Routine(RoutineFramePointer frame) : m_frame(std::move(frame)) {}
    Routine(Routine&& other) noexcept : m_frame(std::move(other.m_frame)), m_isStored(true) {}
    Routine& operator=(Routine&& other) noexcept
    {
        m_isStored = true;
        const RoutineFramePointer previous = std::exchange(m_frame, std::move(other.m_frame));
        if (previous && previous != m_frame)
            previous->Stop();
        return *this;
    }
    ~Routine()
    {
        if (m_isStored)
            Stop();
    }

    bool IsRunning() const { return m_frame && !m_frame->IsEnded(); }
    // Safe to call from anywhere. A routine that is executing ends at its next wait.
    void Stop()
    {
        if (m_frame)
            m_frame->Stop();
    }

private:
    RoutineFramePointer m_frame;
    bool m_isStored = false; // false in the result of a call, until it is moved somewhere
};

class Routine::promise_type : public RoutinePromise {
public:
    using RoutinePromise::await_transform;
    using RoutinePromise::RoutinePromise;

    Routine get_return_object() { return Routine(frame); }
    Start initial_suspend() { return {*frame, std::coroutine_handle<promise_type>::from_promise(*this)}; }
    void return_void() {}
    void unhandled_exception();
    OtherAwaiter await_transform(const Routine& other) const { return {*frame, other.m_frame}; }
    template <class Waited>
        requires requires(const Waited& waited, RoutineFrame& frame) { waited.AwaitIn(frame); }
    auto await_transform(const Waited& waited) const
    {
        return waited.AwaitIn(*frame);
    }
};

}
