#pragma once

#include "rummy/rules/Variant.h"

#include "cardGames/models/World.h"

namespace rummy {

// A table offer of the lobby, with the rules of its matches.
class RummySitAndGoMatch : public SingleMatch {
public:
    enum class OptInType : std::int32_t { Disabled, ClientDefined, Enabled };

    enum class RoundKind : std::int32_t {
        Ordinary,
        Single, // the match has no other one
        Last,
        Extra // after a tie or a wall in the last one
    };

    std::int32_t TableID() const; // the id as a number, or 0
    RoundKind KindOfRound(std::int32_t round) const;

    // The variant whose rules hold. The sub-variant can turn regular gin into Gin Only.
    Variant PlayedVariant() const;
    // Whether each point costs the loser coins. At a stars table the stars decide, whatever the sub-variant.
    bool PaysForPoints() const { return IsCoinsForPoints(subVariant) && !IsStarsMatch(); }

    GameType gameType = GameType::Gin;
    Variant variant = Variant::Regular;
    SubVariant subVariant = SubVariant::Regular;
    WinType winType = WinType::Points;
    std::int32_t target = 0; // the points that win the match
    std::int32_t numOfRounds = 0;
    OptInType optIn = OptInType::Disabled;
};

}
