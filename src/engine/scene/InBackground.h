#pragma once

#include "engine/core/Background.h"
#include "engine/scene/Task.h"

#include <chrono>
#include <concepts>
#include <future>

namespace engine {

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
