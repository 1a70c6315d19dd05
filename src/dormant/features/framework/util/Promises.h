#pragma once

#include "dormant/features/framework/util/Frames.h"
#include "dormant/features/framework/util/Listeners.h"

namespace features::framework {

// Makes promises of other things, and combines them.
class Promises {
public:
    // The promise gets what the function returns, or the error that it throws.
    template <class Function>
    static auto Try(Function function)
    {
        const Promise<> now;
        now.Resolve();
        return now.Then(nullptr, std::move(function));
    }
    template <class T = void>
    static Promise<T> Reject(const std::string& message)
    {
        const Promise<T> rejected;
        rejected.Reject(std::make_exception_ptr(Error(message)));
        return rejected;
    }

    // Resolves when the event is raised next.
    static Promise<> ToPromise(Event<>& event)
    {
        const Promise<> promise;
        Events::AddOnce(event, [promise] { promise.Resolve(); });
        return promise;
    }

    // The same for an event that templates know by this name. Rejects if the component has none.
    static Promise<> ToPromise(Component& dispatcher, std::string_view event);
    static Promise<> ToPromise(const motion::Tween& tween); // resolves also if it is stopped
    // Resolves when the operation calls back, perhaps with a value.
    static Promise<> ToPromise(const std::function<void(std::function<void()>)>& operation);
    template <class T>
    static Promise<T> ToPromise(const std::function<void(std::function<void(T)>)>& operation)
    {
        const Promise<T> promise;
        Settle(promise, [&] { operation([promise](T value) { promise.Resolve(std::move(value)); }); });
        return promise;
    }
    template <class T>
    static Promise<T> ToPromise(const Result<T>& result)
    {
        const Promise<T> promise;
        promise.Settle(result);
        return promise;
    }
    // Leaves out the value.
    template <class T>
    static Promise<> WithoutValue(const Promise<T>& promise)
    {
        return promise.Then(nullptr, [](const T&) {});
    }
    // These resolve so many frames later, before and after the objects' frame hooks.
    static Promise<> OnEnterFrame(int numFrames);
    static Promise<> OnEndOfFrame(int numFrames);

    // Resolves a pending promise if the predicate holds, and otherwise rejects it.
    static void TryResolve(const Promise<>& promise, const std::function<bool()>& predicate,
                           const std::string& message);

    // Runs the steps one after the other, whether they succeed or not.
    static Promise<> LooseSequence(const std::vector<std::function<Promise<>()>>& steps);

    // Rejects with a RejectedException if the promise is not settled in time. 0 seconds are no limit.
    template <class T>
    static Promise<T> SetTimeout(const Promise<T>& promise, double timeoutSeconds,
                                 const std::string& rejectedMessage = "Promise Has Expired")
    {
        if (timeoutSeconds <= 0)
            return promise;
        const auto expire = [rejectedMessage]() -> Promise<T> { throw RejectedException(rejectedMessage); };
        return Promise<T>::Race({promise, Timer::Delay(timeoutSeconds).Then(nullptr, expire)});
    }

private:
    // Rejects the promise with what the operation throws.
    template <class T>
    static void Settle(const Promise<T>& promise, const std::function<void()>& operation)
    {
        try {
            operation();
        } catch (...) {
            promise.Reject(std::current_exception());
        }
    }
};

}
