/*
 * Each conversion creates a pending promise, hands a copy to a callback and returns it; the copies
 * share one state, so settling the copy settles what the caller holds. Conversions that run
 * foreign code go through Settle, which turns an exception into a rejection. LooseSequence chains
 * steps with ContinueWith.
 */
#include "dormant/features/framework/util/Promises.h"

namespace features::framework {

Promise<> Promises::ToPromise(Component& dispatcher, std::string_view event)
{
    const Promise<> promise;
    Settle(promise, [&] {
        // The check lets later raises of the same event pass, as a second Resolve would throw.
        EventAccess::Resolve(dispatcher, event).bind(dispatcher, nullptr, [promise](const auto&) {
            if (promise.IsPending())
                promise.Resolve();
        });
    });
    return promise;
}

Promise<> Promises::ToPromise(const motion::Tween& tween)
{
    const Promise<> promise;
    Frames::WaitWhile([tween] { return tween.IsRunning(); }, [promise] { promise.Resolve(); });
    return promise;
}

// The operation may call back before it returns, and the promise is then settled already. It must
// call back at most once, because a second Resolve throws.
Promise<> Promises::ToPromise(const std::function<void(std::function<void()>)>& operation)
{
    const Promise<> promise;
    Settle(promise, [&] { operation([promise] { promise.Resolve(); }); });
    return promise;
}

Promise<> Promises::OnEnterFrame(int numFrames)
{
    const Promise<> promise;
    Frames::OnEnterFrame(numFrames, [promise] { promise.Resolve(); });
    return promise;
}

Promise<> Promises::OnEndOfFrame(int numFrames)
{
    const Promise<> promise;
    Frames::OnEndOfFrame(numFrames, [promise] { promise.Resolve(); });
    return promise;
}

void Promises::TryResolve(const Promise<>& promise, const std::function<bool()>& predicate,
                          const std::string& message)
{
    if (promise.IsPending() && predicate())
        promise.Resolve();
    else
        promise.Reject(std::make_exception_ptr(Error(message)));
}

Promise<> Promises::LooseSequence(const std::vector<std::function<Promise<>()>>& steps)
{
    const Promise<> all;
    Promise<> previous;
    // The chain starts from a settled promise, so the first step runs inside this call. Without
    // steps the result is resolved on return.
    previous.Resolve();
    for (size_t i = 0; i < steps.size(); ++i) {
        // Maps a step's own progress to the whole: with 4 steps, the second one half done gives (1
        // + 0.5) / 4 = 0.375.
        const auto report = [all, i, count = float(steps.size())](float done) {
            all.ReportProgress((float(i) + done) / count);
        };
        // ContinueWith rather than Then, because Then would skip the remaining steps after an
        // error.
        previous = previous.ContinueWith(nullptr, [report, step = steps[i]](const auto&) {
            report(0);
            const Promise<> running = step();
            running.OnProgress().Add(nullptr, report);
            return running;
        });
    }
    previous.ToCallback(nullptr, [all](const auto&) { all.Resolve(); });
    return all;
}

}
