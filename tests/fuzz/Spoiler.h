#pragma once

#include "engine/data/Json.h"
#include "engine/data/Random.h"

// Makes bad copies of a good sample: replies whose members are missing, told twice or something else,
// markup with strange numbers, and texts that were damaged on their way.
class Spoiler {
public:
    Spoiler(std::string sample, uint64_t seed);
    std::string Next();

private:
    using Json = engine::data::Json;

    Json Spoil(const Json& value, int oneIn);
    std::string SwapNumbers();
    std::string Damage();

    const std::string m_text;
    const Json m_reply; // missing when the sample is no JSON
    engine::data::Random m_random;
};
