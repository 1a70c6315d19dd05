#pragma once

#include <cstdint>
#include <iterator>
#include <string>
#include <utility>

namespace engine::data {

// A random number generator for effects and choices. A seed gives the same sequence on every machine.
class Random {
public:
    Random(); // with a seed from the system
    explicit Random(uint64_t seed) : m_state(seed) {}

    // Returns the generator that the whole game shares. Tests seed it: Random::Shared() = Random(7).
    static Random& Shared();

    // These return a number in a half-open range, which starts at 0 by default. An empty range gives its
    // start.
    int Next(int end) { return Next(0, end); }
    int Next(int begin, int end);
    // From 0 up to but not including 1.
    double Fraction() { return static_cast<double>(Bits() >> 11) / (1ull << 53); }
    float Between(float begin, float end) { return begin + (end - begin) * static_cast<float>(Fraction()); }
    template <class List>
    void Shuffle(List& list)
    {
        for (int i = 0; i < int(std::size(list)); ++i)
            std::swap(list[size_t(Next(0, i + 1))], list[size_t(i)]);
    }

private:
    uint64_t Bits();

    uint64_t m_state;
};

// Returns unpredictable bits, for ids.
uint64_t SystemRandom();

// Returns a random UUID, such as "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewUuid();

}
