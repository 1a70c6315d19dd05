/*
 * Carries a result that arrives later to the coroutines that wait for it. Copies of a Completion
 * share one State, so one copy can settle what another waits for. The promise of a Task settles
 * its Completion when the coroutine returns or throws, and as cancelled when it is destroyed
 * before that. Settling only marks the waiting frames ready; each takes the value or the rethrown
 * error when it resumes. A wait with a limit checks the state through a condition instead of
 * joining the waiters.
 */
#pragma once

#include "engine/scene/Routine.h"

#include <memory>
#include <optional>
#include <string>
#include <variant>

namespace engine {

// A wait ran out of time.
class TimeoutError : public Error {
public:
    TimeoutError() : Error("timed out") {}
};

// A wait was cancelled, or the awaited task ended without a result.
class CancelledError : public Error {
public:
    CancelledError() : Error("cancelled") {}
};

// Cancels the waits that were given a copy of it.
class CancelSource {
public:
    void Cancel() { *m_cancelled = true; }
    bool IsCancelled() const { return *m_cancelled; }

private:
    // Copies share this flag, so a Cancel on one is seen through all of them. Nothing sets it back
    // to false.
    std::shared_ptr<bool> m_cancelled = std::make_shared<bool>(false);
};

void ReportSecondAnswer();
void ReportUnseenFailure(const std::exception_ptr& error);

// A result that arrives later. It is settled once; a second result is logged and ignored. Waiters resume in
// the routine phase of a frame, never inside the call that settles it.
template <class T = void>
class Completion {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    struct State {
        std::optional<Value> value;
        std::exception_ptr error;
        std::vector<RoutineFramePointer> waiters;
        // Whether somebody has taken the result. It is mutable because Take is const.
        mutable bool seen = false;

        // Runs when the last handle, waiter or condition lets go of the state. Nobody can take the
        // error after that, so one that was never seen is reported here.
        ~State()
        {
            if (error && !seen)
                ReportUnseenFailure(error);
        }
        bool IsSettled() const { return value || error; }
        void Settle()
        {
            // The list is swapped for an empty one first, so the loop walks a vector that nothing
            // else can change.
            for (const auto& waiter : std::exchange(waiters, {}))
                waiter->MakeReady();
        }
        T Take() const
        {
            seen = true;
            if (error)
                std::rethrow_exception(error);
            // Returns a copy and leaves the value in place, because several waiters may take the
            // same result.
            if constexpr (!std::is_void_v<T>)
                return *value;
        }
    };

    struct Awaiter {
        RoutineFrame& frame;
        std::shared_ptr<State> state;

        bool await_ready() const { return state->IsSettled(); }
        void await_suspend(std::coroutine_handle<>)
        {
            // The list shares ownership of the frame, so the frame exists at least until the state
            // is settled or destroyed.
            state->waiters.push_back(frame.shared_from_this());
            frame.Suspend();
        }
        T await_resume() const { return state->Take(); }
    };

    struct Limited {
        struct Awaiter {
            RoutineFrame& frame;
            std::shared_ptr<State> state;
            double seconds;
            CancelSource cancel;

            bool await_ready() const { return state->IsSettled() || cancel.IsCancelled(); }
            void await_suspend(std::coroutine_handle<>)
            {
                // The condition holds its own copies of the state and the cancel flag, so it does
                // not depend on the lifetime of this awaiter.
                const auto over = [state = state, cancel = cancel] {
                    return state->IsSettled() || cancel.IsCancelled();
                };
                frame.WaitFor(Until(over, seconds));
            }
            T await_resume() const
            {
                // The order decides when several things happen before the frame resumes: a result
                // wins over a cancellation, and a cancellation over the time limit.
                if (state->IsSettled())
                    return state->Take();
                if (cancel.IsCancelled())
                    throw CancelledError();
                throw TimeoutError();
            }
        };
        std::shared_ptr<State> state;
        double seconds;
        CancelSource cancel;
        Awaiter AwaitIn(RoutineFrame& frame) const { return {frame, state, seconds, cancel}; }
    };

public:
    template <class... Answer>
    void Set(Answer&&... answer) const
    {
        if (m_state->IsSettled())
            return ReportSecondAnswer();
        m_state->value.emplace(std::forward<Answer>(answer)...);
        m_state->Settle();
    }
    void Fail(std::exception_ptr error) const
    {
        if (m_state->IsSettled())
            return ReportSecondAnswer();
        m_state->error = std::move(error);
        m_state->Settle();
    }
    void Fail(const std::string& what) const { Fail(std::make_exception_ptr(Error(what))); }
    void Abandon() const
    {
        if (!m_state->IsSettled()) {
            // Marking the state as seen keeps the destructor from reporting a plain cancellation
            // as a failure. Waiters still get the CancelledError.
            m_state->seen = true;
            Fail(std::make_exception_ptr(CancelledError()));
        }
    }
    bool IsSettled() const { return m_state->IsSettled(); }

    Awaiter AwaitIn(RoutineFrame& frame) const { return {frame, m_state}; }
    // `co_await answer.Within(15);` throws a TimeoutError in the frame at 15 s of game time.
    Limited Within(double seconds, CancelSource cancel = {}) const { return {m_state, seconds, cancel}; }

private:
    std::shared_ptr<State> m_state = std::make_shared<State>();
};

// A coroutine with a result. It runs at once up to its first wait, and the caller may discard it. As a
// member function of an Owner it ends with that owner, whether the owner is shown or not.
template <class T = void>
class Task {
    // The language does not let one promise type have both return_value and return_void, so there
    // are two bases and T picks one.
    template <class Result>
    class Returns : public RoutinePromise {
    public:
        Returns() = default;
        // A promise constructor is offered the coroutine's arguments, with the object first for a
        // member function. A free coroutine whose first parameter is an Owner is therefore tied to
        // that owner as well.
        template <class Self, class... Rest>
        explicit Returns(Self& self, Rest&...)
        {
            if constexpr (std::derived_from<Self, Owner>)
                frame->SetOwner(static_cast<const Owner&>(self));
        }
        template <class Answer>
        void return_value(Answer&& answer)
        {
            result.Set(std::forward<Answer>(answer));
        }
        Completion<Result> result;
    };
    class ReturnsNothing : public RoutinePromise {
    public:
        ReturnsNothing() = default;
        template <class Self, class... Rest>
        explicit ReturnsNothing(Self& self, Rest&...)
        {
            if constexpr (std::derived_from<Self, Owner>)
                frame->SetOwner(static_cast<const Owner&>(self));
        }
        void return_void() { result.Set(); }
        Completion<void> result;
    };
    using Base = std::conditional_t<std::is_void_v<T>, ReturnsNothing, Returns<T>>;

public:
    class promise_type : public Base {
    public:
        using Base::Base;
        using RoutinePromise::await_transform;
        // After a normal end the result is settled and this does nothing. If the coroutine is
        // destroyed earlier, its waiters get a CancelledError instead of waiting forever.
        ~promise_type() { this->result.Abandon(); }

        Task get_return_object() { return Task(this->result, this->frame); }
        RoutinePromise::Start initial_suspend()
        {
            return {*this->frame, std::coroutine_handle<promise_type>::from_promise(*this)};
        }
        void unhandled_exception() { this->result.Fail(std::current_exception()); }
        // Accepts whatever has an AwaitIn, such as a Completion, a limited wait or another Task,
        // and hands it the frame of this coroutine, which is the one that has to sleep.
        template <class Waited>
            requires requires(const Waited& waited, RoutineFrame& frame) { waited.AwaitIn(frame); }
        auto await_transform(const Waited& waited) const
        {
            return waited.AwaitIn(*this->frame);
        }
    };

    bool IsDone() const { return m_result.IsSettled(); }
    void Stop() { m_frame->Stop(); }

    auto AwaitIn(RoutineFrame& frame) const { return m_result.AwaitIn(frame); }
    auto Within(double seconds, CancelSource cancel = {}) const { return m_result.Within(seconds, cancel); }

private:
    Task(Completion<T> result, RoutineFramePointer frame)
        : m_result(std::move(result)), m_frame(std::move(frame))
    {
    }

    Completion<T> m_result;
    RoutineFramePointer m_frame;
};

}
