#pragma once

#include "rummy/models/Variant.h"

#include "cardGames/models/World.h"

namespace rummy::models {

// A kind of table that the lobby offers, with the rules of its matches.
class RummySitAndGoMatch : public cardGames::models::SingleMatch {
public:
    enum class OptInType : std::int32_t { Disabled, ClientDefined, Enabled };

    std::int32_t TableID() const; // the id as a number, or 0

    models::GameType GameType = models::GameType::Gin;
    models::Variant Variant = models::Variant::Regular;
    models::SubVariant SubVariant = models::SubVariant::Regular;
    models::WinType WinType = models::WinType::Points;
    std::int32_t Target = 0; // the points that win the match
    std::int32_t NumOfRounds = 0;
    OptInType OptIn = OptInType::Disabled;
};

}
