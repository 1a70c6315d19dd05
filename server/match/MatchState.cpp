#include "server/match/MatchState.h"

namespace server {

std::optional<Seat> WinnerByScore(const MatchState& match)
{
    const Seat leader = match.scores[West] > match.scores[North] ? West : North;
    const bool hasPoints = match.table.targetPoints > 0 && match.scores[leader] >= match.table.targetPoints;
    const bool hasRounds = match.table.rounds > 0 && match.roundNumber >= match.table.rounds;
    if ((hasPoints || hasRounds) && match.scores[West] != match.scores[North])
        return leader;
    return std::nullopt;
}

Rules RulesOf(const TableOffer& table)
{
    return table.isRummy51 ? Rules::OfRummy51() : Rules::OfGin(table.variant, table.subVariant);
}

}
