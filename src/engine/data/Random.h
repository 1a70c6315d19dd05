#pragma once

#include <cstdint>
#include <string>

namespace engine::data {

// Draws for the game's looks and choices. One seed always gives the same draws, on every machine.
class Random {
public:
    Random(); // with a seed from the system
    explicit Random(uint64_t seed) : m_state(seed) {}

    // The one that the whole game shares. Tests seed it: Random::Shared() = Random(7).
    static Random& Shared();

    // From 0, or from the first number, up to but not including the last. An empty range gives its beginning.
    int Next(int end) { return Next(0, end); }
    int Next(int begin, int end);
    // From 0 up to but not including 1.
    double Fraction() { return static_cast<double>(Bits() >> 11) / (1ull << 53); }
    float Between(float begin, float end) { return begin + (end - begin) * static_cast<float>(Fraction()); }

private:
    uint64_t Bits();

    uint64_t m_state;
};

// Bits that nobody can guess, for ids.
uint64_t SystemRandom();

// "0f8fad5b-d9cb-469f-a165-70867728950e", never the same twice.
std::string NewUuid();

}
