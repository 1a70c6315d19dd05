/*
 * Connects code outside of components to frames, real time and presses. The ticker raises
 * OnStageClick from its frame, AppTools passes that event on, and WaitForDoubleTap listens to it.
 * Timer::Delay wraps a delay in a promise.
 */
#include "dormant/features/framework/util/Frames.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"

namespace features::framework {

REGISTER_COMPONENT(Ticker)

void Ticker::OnFrame()
{
    const auto input = ui::Input::Instance();
    if (input && input->WentDown())
        OnStageClick.Raise();
    engine::Ticker::OnFrame();
}

Promise<> Timer::Delay(double interval, PromiseToken* token)
{
    const Promise<> promise;
    const auto isOver = [promise] { return !promise.IsPending(); };
    const double start = Clock::RealNow();
    Tick([=] { promise.ReportProgress(float((Clock::RealNow() - start) / interval)); }, isOver, interval);
    // Once the promise is settled, isOver tells both the progress and this delay to stop, so a
    // cancelled wait doesn't resolve later.
    Delay(interval, [promise] { promise.Resolve(); }, isOver);
    if (token)
        token->OnCancel(nullptr, [promise](const std::string& reason) {
            // A token may be cancelled after the delay has ended, and the promise must not be
            // settled twice.
            if (promise.IsPending())
                promise.Reject(std::make_exception_ptr(CancelException(reason)));
        });
    return promise;
}

Event<>& AppTools::OnScreenSizeChange()
{
    return engine::Screen::OnResized();
}

Event<>& AppTools::OnStageClick()
{
    // Lets callers subscribe without a null check when there is no ticker. Nothing raises this
    // event.
    static Event<> never;
    const auto ticker = Frames::Get();
    return ticker ? ticker->OnStageClick : never;
}

Task<bool> AppTools::WaitForDoubleTap(double maxLifeTime)
{
    constexpr double doubleClickTime = ui::Input::doubleClickTime;
    // Owns the subscription, which must not outlive the local variables that press refers to.
    const Owner listener;
    // Starts one interval before 0, so that a first press at time 0 doesn't count as the second.
    double last = -doubleClickTime;
    bool isDouble = false;
    const auto press = [&] {
        isDouble = isDouble || Clock::Now() - last < doubleClickTime;
        last = Clock::Now();
    };
    OnStageClick().Add(&listener, press);
    const auto isOver = [&isDouble] { return isDouble; };
    co_await Until(isOver, maxLifeTime);
    co_return isDouble;
}

}
