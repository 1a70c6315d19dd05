#pragma once

#include "features/framework/util/Frames.h"
#include "features/framework/util/Listeners.h"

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
};

}
