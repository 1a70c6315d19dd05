#include "engine/sound/SoundHeader.h"

#include "engine/core/Error.h"

#include <cstdint>

namespace engine::sound {

namespace {

std::string_view Bytes(std::string_view file, size_t at, size_t count)
{
    if (at > file.size() || count > file.size() - at)
        throw Error("The sound is cut off.");
    return file.substr(at, count);
}

size_t LittleEndian(std::string_view file, size_t at, size_t count)
{
    size_t value = 0;
    int shift = 0;
    for (const char byte : Bytes(file, at, count)) {
        value |= size_t(uint8_t(byte)) << shift;
        shift += 8;
    }
    return value;
}

double CheckedRate(size_t rate)
{
    if (rate < 8000 || rate > 192'000)
        throw Error("The sound has a sample rate of " + std::to_string(rate) + " Hz.");
    return double(rate);
}

// After 12 bytes come chunks: a name, four bytes of length, and the content, padded to an even length.
double DurationOfWav(std::string_view file)
{
    double bitsPerSecond = 0;
    for (size_t at = 12;;) {
        const std::string_view name = Bytes(file, at, 4);
        const std::string_view chunk = Bytes(file, at + 8, LittleEndian(file, at + 4, 4));
        if (name == "fmt " && bitsPerSecond == 0) {
            const size_t channels = LittleEndian(chunk, 2, 2), bits = LittleEndian(chunk, 14, 2);
            // The decoder takes the number of samples from both, and makes four bytes of each. With other
            // sizes of samples it copes, and some programs write such files.
            if (bits == 24 && LittleEndian(chunk, 12, 2) != channels * 3)
                throw Error("The sound has a wrong frame size.");
            bitsPerSecond = CheckedRate(LittleEndian(chunk, 4, 4)) * double(channels * bits);
        } else if (name == "data") {
            if (bitsPerSecond == 0)
                throw Error("The sound has no format.");
            return double(chunk.size()) * 8 / bitsPerSecond;
        }
        at += 8 + chunk.size() + chunk.size() % 2;
    }
}

}

double LongestDuration(std::string_view file)
{
    if (file.starts_with("RIFF") && Bytes(file, 8, 4) == "WAVE")
        return DurationOfWav(file);
    throw Error("This is no WAV sound.");
}

}
