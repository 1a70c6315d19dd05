#include "engine/sound/Outputs.h"

#include <SDL_loadso.h>
#include <pulse/simple.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <future>
#include <system_error>
#include <thread>

namespace engine::sound {

namespace {

// SDL uses the same library, but a machine without sound need not have it.
bool CanPlayThroughServer()
{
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

// A server that hangs lets the library wait for half a minute. It counts as missing for that time.
bool HasServerOutput(std::chrono::milliseconds patience)
{
    static std::atomic<bool> isAsking = false;
    if (isAsking.exchange(true))
        return false;
    std::promise<bool> asked;
    std::future<bool> answer = asked.get_future();
    try {
        std::thread([asked = std::move(asked)]() mutable {
            const bool canPlay = CanPlayThroughServer();
            isAsking = false;
            asked.set_value(canPlay);
        }).detach();
    } catch (const std::system_error&) {
        isAsking = false;
        return false;
    }
    return answer.wait_for(patience) == std::future_status::ready && answer.get();
}

bool HasSoundCard()
{
    std::error_code missing;
    const std::filesystem::directory_iterator devices("/dev/snd", missing);
    return std::any_of(begin(devices), end(devices), [](const auto& device) {
        const std::string name = device.path().filename();
        return name.starts_with("pcm") && name.ends_with('p'); // for playback
    });
}

}
