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
            bitsPerSecond = CheckedRate(LittleEndian(chunk, 4, 4)) * double(channels * bits);
        } else if (name == "data") {
            if (bitsPerSecond == 0)
                throw Error("The sound has no format.");
            return double(chunk.size()) * 8 / bitsPerSecond;
        }
        at += 8 + chunk.size() + chunk.size() % 2;
    }
}

// Decoders ignore the length that the file states, so the packets are counted. Each yields at most half of
// the large block size. A page is 27 bytes, a table of segment lengths, and the segments; a length below 255
// ends a packet.
double DurationOfOgg(std::string_view file)
{
    constexpr size_t pageHeader = 27;
    constexpr size_t identification = pageHeader + 1;
    constexpr size_t beginsStream = 2;
    if (Bytes(file, identification, 7) != "\1vorbis")
        throw Error("The sound is not Vorbis.");
    const double rate = CheckedRate(LittleEndian(file, identification + 12, 4));
    const int largeBlock = 1 << (LittleEndian(file, identification + 28, 1) >> 4);

    double packets = 0;
    for (size_t at = 0; at < file.size();) {
        if (Bytes(file, at, 4) != "OggS" || (at > 0 && LittleEndian(file, at + 5, 1) & beginsStream))
            throw Error("The sound is not a single Ogg stream.");
        const std::string_view lengths = Bytes(file, at + pageHeader, LittleEndian(file, at + 26, 1));
        at += pageHeader + lengths.size();
        for (const char length : lengths) {
            at += uint8_t(length);
            packets += uint8_t(length) < 255;
        }
    }
    return packets * largeBlock / 2 / rate;
}

}

double LongestDuration(std::string_view file)
{
    if (file.starts_with("RIFF") && Bytes(file, 8, 4) == "WAVE")
        return DurationOfWav(file);
    if (file.starts_with("OggS"))
        return DurationOfOgg(file);
    throw Error("This is neither a WAV nor an Ogg Vorbis sound.");
}

}
