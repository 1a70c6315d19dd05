#include "server/match/MatchState.h"

#include <algorithm>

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

Standing StandingOf(const MatchState& match, Seat seat)
{
    const TableOffer& table = match.table;
    const bool isLastRound = table.rounds > 0 && match.roundNumber >= table.rounds;
    const auto pointsToWin = [&](Seat winner) {
        const int toLead = std::max(1, match.scores[Other(winner)] + 1 - match.scores[winner]);
        if (isLastRound)
            return toLead;
        return table.targetPoints > 0 ? std::max(toLead, table.targetPoints - match.scores[winner])
                                      : Standing::never;
    };
    return {pointsToWin(seat), pointsToWin(Other(seat)), isLastRound};
}

Rules RulesOf(const TableOffer& table)
{
    return table.isRummy51 ? Rules::OfRummy51() : Rules::OfGin(table.variant, table.subVariant);
}

}
