#include "engine/data/Random.h"

#include "engine/data/Crypto.h"

#include <random>

namespace engine::data {

Random::Random() : Random(SystemRandom()) {}

Random& Random::Shared()
{
    static Random random;
    return random;
}

int Random::Next(int begin, int end)
{
    if (end <= begin)
        return begin;
    uint64_t size = static_cast<int64_t>(end) - begin;
    return static_cast<int>(begin + static_cast<int64_t>(Bits() % size));
}

// SplitMix64: the standard library's engines are either weak or 2.5 KB large, and its distributions differ
// between machines.
uint64_t Random::Bits()
{
    uint64_t bits = m_state += 0x9E3779B97F4A7C15;
    bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
    return bits ^ (bits >> 31);
}

uint64_t SystemRandom()
{
    std::random_device source;
    return static_cast<uint64_t>(source()) << 32 | source();
}

std::string NewUuid()
{
    std::string bytes;
    for (uint64_t half : {SystemRandom(), SystemRandom()})
        bytes.append(reinterpret_cast<const char*>(&half), sizeof(half));
    // Set the version and variant bits of a random UUID.
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    std::string text = ToHex(bytes);
    for (size_t hyphen : {8, 13, 18, 23})
        text.insert(hyphen, 1, '-');
    return text;
}

}
