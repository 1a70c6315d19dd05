/*
 * Finds out whether sound can be played, by opening a trial stream on the PulseAudio server or by
 * looking for playback devices in /dev/snd. Connecting to the server may block, so a detached
 * thread does it and sends its answer through a future that outlives the call. HasServerOutput
 * keeps that future between calls without a lock, so two threads must not call it at once.
 */
#include "engine/sound/Outputs.h"

#include <SDL_loadso.h>
#include <pulse/simple.h>

#include <algorithm>
#include <filesystem>
#include <future>
#include <system_error>
#include <thread>

namespace engine::sound {

namespace {

// SDL uses the same library, but a machine without sound need not have it.
bool CanPlayThroughServer()
{
    // Looked up once per process, so a library that is missing at the first call counts as missing
    // from then on.
    static void* const library = SDL_LoadObject("libpulse-simple.so.0");
    const auto find = [](const char* name) { return library ? SDL_LoadFunction(library, name) : nullptr; };
    static const auto open = reinterpret_cast<decltype(&pa_simple_new)>(find("pa_simple_new"));
    static const auto close = reinterpret_cast<decltype(&pa_simple_free)>(find("pa_simple_free"));
    if (!open || !close)
        return false;
    const pa_sample_spec format{PA_SAMPLE_S16LE, 44100, 2};
    pa_simple* const trial =
        open(nullptr, "Marrowfell", PA_STREAM_PLAYBACK, nullptr, "trial", &format, nullptr, nullptr, nullptr);
    if (trial)
        close(trial);
    return trial != nullptr;
}

}

std::optional<bool> HasServerOutput()
{
    using namespace std::chrono_literals;
    using Clock = std::chrono::steady_clock;
    struct Answer {
        bool hasOutput;
        Clock::time_point time;
    };
    static std::future<Answer> answer;
    const auto isAnswered = [](Clock::duration patience) {
        return answer.wait_for(patience) == std::future_status::ready;
    };
    if (answer.valid()) {
        // While a probe is unanswered no second one starts, so a hanging server ties up one thread
        // at most.
        if (!isAnswered(0s))
            return std::nullopt;
        // A yes that came 3 seconds ago is used at once. A no, or a yes from 12 seconds ago, leads
        // to a new probe.
        if (const Answer late = answer.get(); late.hasOutput && Clock::now() < late.time + 10s)
            return true;
    }
    try {
        std::promise<Answer> asked;
        answer = asked.get_future();
        std::thread([asked = std::move(asked)]() mutable {
            const bool hasOutput = CanPlayThroughServer();
            asked.set_value({hasOutput, Clock::now()});
        }).detach();
    } catch (const std::system_error&) {
        // The failed start has destroyed the promise, and the next call would get a future_error
        // from the old future.
        answer = {};
        return std::nullopt;
    }
    return isAnswered(500ms) ? std::optional(answer.get().hasOutput) : std::nullopt;
}

bool HasSoundCard()
{
    std::error_code missing;
    // If the folder can't be opened, this equals the end iterator, and the result is false.
    const std::filesystem::directory_iterator devices("/dev/snd", missing);
    return std::any_of(begin(devices), end(devices), [](const auto& device) {
        const std::string name = device.path().filename();
        return name.starts_with("pcm") && name.ends_with('p'); // for playback
    });
}

}
