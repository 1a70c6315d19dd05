#pragma once

#include "engine/core/Task.h"

#include <chrono>
#include <concepts>
#include <future>

namespace engine {

// The real program calls this once. Until then the work is done inside the call, because tests and scripts
// have to be repeatable.
void StartBackground();
bool IsBackgroundStarted();

// Whether any of this work is unfinished. Frames that are stepped faster than the clock have to wait for it.
bool IsBackgroundBusy();

// Counts one piece of work on the main thread, from its start until its result has arrived.
class BackgroundWork {
public:
    BackgroundWork();
    ~BackgroundWork();
    BackgroundWork(const BackgroundWork&) = delete;
    BackgroundWork& operator=(const BackgroundWork&) = delete;
};

// Does work that would take too much of a frame, such as decoding images, on another thread. The result, or
// the error that the work has thrown, arrives in a later frame. The work must not touch the scene or the
// console, and it owns everything that it uses, since the caller may end before it.
//
//     const auto decoding = InBackground(*this, [bytes] { return render::ReadImage(bytes); });
//     const render::Pixels pixels = co_await decoding;
template <std::invocable Work>
Task<std::invoke_result_t<Work>> InBackground(const Owner&, Work work)
{
    if (!IsBackgroundStarted())
        co_return work();
    const BackgroundWork counted;
    auto result = std::async(std::launch::async, std::move(work));
    const auto isReady = [&result] {
        return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    co_await Until(isReady);
    co_return result.get();
}

}
