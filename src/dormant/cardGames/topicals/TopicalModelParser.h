#pragma once

#include "dormant/cardGames/topicals/Topical.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the replies about the topical event in its older form.
class TopicalModelParser {
public:
    static void ParseTopicalProgressData(const Json& reply, Topical& topical);
    static void ParseTopicalCheckpointOnly(const Json& reply, Topical& topical);
};

}
