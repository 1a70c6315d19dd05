#pragma once

#include "engine/data/Json.h"
#include "engine/data/Random.h"

// Makes corrupted copies of a valid sample: replies whose members are missing, duplicated or of another type,
// markup with extreme numbers, and damaged texts.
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
    const Json m_reply; // missing if the sample is not JSON
    engine::data::Random m_random;
};
