#pragma once

#include "engine/core/Event.h"

#include <optional>
#include <variant>

namespace features::framework {

// The outcome of an operation: its value, or the error that prevented it.
template <class T = void>
struct Result {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    std::optional<Value> value{};
    std::exception_ptr error{};

    bool IsSuccess() const { return value.has_value(); }
};

// A result that arrives later. Unlike a Task it calls its handlers inside the call that settles it, or at
// once if it was settled before. A handler is dropped with its owner, which may be null.
//
//     Timer::Delay(2).Then(this, [this] { Open(); });
template <class T = void>
class Promise {
public:
    using Outcome = Result<T>;
    using Value = typename Outcome::Value;

    // Each throws an Error if the promise has been settled.
    void Resolve(Value value = {}) const { Settle({.value = std::move(value)}); }
    void Reject(std::exception_ptr error) const { Settle({.error = std::move(error)}); }
    void Settle(Outcome outcome) const
    {
        if (!IsPending())
            throw Error("The promise has already been settled.");
        m_state->outcome = std::move(outcome);
        m_state->Settled.Raise(*m_state->outcome);
    }
    bool IsPending() const { return !m_state->outcome; }

    void ReportProgress(float progress) const { m_state->Progressed.Raise(progress); } // from 0 to 1
    Event<float>& OnProgress() const { return m_state->Progressed; }

    void ToCallback(const Owner* owner, std::function<void(const Outcome&)> callback) const
    {
        if (IsPending())
            m_state->Settled.Add(owner, std::move(callback));
        else
            callback(*m_state->outcome);
    }

    // Runs the function when this promise is settled in either way. The returned promise gets what the
    // function returns, also if that is another promise, or the error that it throws.
    template <class Function>
    auto ContinueWith(const Owner* owner, Function function) const
    {
        using Returned = std::invoke_result_t<Function, const Outcome&>;
        const Promise<typename Content<Returned>::Type> next;
        ToCallback(owner, [function = std::move(function), next](const Outcome& outcome) {
            Result<Returned> returned;
            try {
                if constexpr (std::is_void_v<Returned>) {
                    function(outcome);
                    returned.value.emplace();
                } else {
                    returned.value = function(outcome);
                }
            } catch (...) {
                return next.Reject(std::current_exception());
            }
            if constexpr (std::is_same_v<Returned, std::remove_const_t<decltype(next)>>)
                returned.value->ToCallback(nullptr, [next](const auto& last) { next.Settle(last); });
            else
                next.Settle(std::move(returned));
        });
        return next;
    }

    // Runs the function with the value. An error goes on to the returned promise.
    template <class Function>
    auto Then(const Owner* owner, Function function) const
    {
        return ContinueWith(owner, [function = std::move(function)](const Outcome& outcome) {
            if (outcome.error)
                std::rethrow_exception(outcome.error);
            if constexpr (std::is_invocable_v<Function>)
                return function();
            else
                return function(*outcome.value);
        });
    }
    // Runs the function with the error, and continues with the promise that it returns.
    Promise Catch(const Owner* owner, std::function<Promise(std::exception_ptr)> onRejected) const
    {
        return ContinueWith(owner,
                            [self = *this, onRejected = std::move(onRejected)](const Outcome& outcome) {
                                return outcome.error ? onRejected(outcome.error) : self;
                            });
    }

    // Ends like the first of them that is settled.
    static Promise Race(const std::vector<Promise>& promises)
    {
        const Promise first;
        for (const Promise& each : promises)
            each.ToCallback(nullptr, [first](const Outcome& outcome) {
                if (first.IsPending())
                    first.Settle(outcome);
            });
        return first;
    }

private:
    template <class Returned>
    struct Content {
        using Type = Returned;
    };
    template <class U>
    struct Content<Promise<U>> {
        using Type = U;
    };
    struct State {
        std::optional<Outcome> outcome;
        Event<const Outcome&> Settled;
        Event<float> Progressed;
    };

    std::shared_ptr<State> m_state = std::make_shared<State>();
};

// Cancels an operation that returns a promise.
class PromiseToken {
public:
    void OnCancel(const Owner* owner, std::function<void(const std::string&)> onCancel)
    {
        m_onCancel.Assign(owner, std::move(onCancel));
    }
    void Cancel(const std::string& reason)
    {
        if (!m_reason)
            m_onCancel.Raise(m_reason.emplace(reason));
    }
    const std::optional<std::string>& Reason() const { return m_reason; }
    bool IsCancelled() const { return m_reason.has_value(); }

private:
    std::optional<std::string> m_reason;
    Event<const std::string&> m_onCancel;
};

class CancelException : public Error {
    using Error::Error;
};
class RejectedException : public Error { // a time-out
    using Error::Error;
};

}
