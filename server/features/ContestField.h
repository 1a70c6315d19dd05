#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <vector>

namespace server {

using engine::data::Json;

// One contest of the schedule. Times are in seconds since 1970.
struct ContestRun {
    int id = 0;
    int64_t start = 0;
    int64_t end = 0;
    int64_t final = 0; // when the last matches have been counted
    Json plan{};

    int64_t MinBuyIn() const { return plan["buyIns"][0].Long(); }
    int64_t MaxBuyIn() const { return plan["buyIns"][1].Long(); }
};

struct ContestScore {
    int player = 0; // negative for a bot
    int64_t points = 0;
    int64_t since = 0; // when a person reached them
};

// Returns the bots that have scored in the contest by then. They follow from the contest and the time alone:
// each comes when it likes, plays one match after the other at its stake, and leaves.
std::vector<ContestScore> ContestRivals(const ContestRun& contest, double winFactor, int64_t now);

}
