/*
 * Judges by scores and round count whether a match is over and what a seat still needs, without
 * changing the match.
 */
#include "server/match/MatchState.h"

#include <algorithm>

namespace server {

std::optional<Seat> WinnerByScore(const MatchState& match)
{
    const Seat leader = match.scores[West] > match.scores[North] ? West : North;
    const bool hasPoints = match.table.targetPoints > 0 && match.scores[leader] >= match.table.targetPoints;
    const bool hasRounds = match.table.rounds > 0 && match.roundNumber >= match.table.rounds;
    // North leads on equal scores, so without this last test a tie would go to North.
    if ((hasPoints || hasRounds) && match.scores[West] != match.scores[North])
        return leader;
    return std::nullopt;
}

Standing StandingOf(const MatchState& match, Seat seat)
{
    const TableOffer& table = match.table;
    const bool isLastRound = table.rounds > 0 && match.roundNumber >= table.rounds;
    // At 40 against 55 the lead takes 16 points. With a target of 100 the answer is 60, but in the
    // last round 16.
    const int toLead = std::max(1, match.scores[Other(seat)] + 1 - match.scores[seat]);
    if (isLastRound)
        return {toLead, isLastRound};
    return {table.targetPoints > 0 ? std::max(toLead, table.targetPoints - match.scores[seat])
                                   : Standing::never};
}

Rules RulesOf(const TableOffer& table)
{
    return table.isRummy51 ? Rules::OfRummy51() : Rules::OfGin(table.variant, table.subVariant);
}

}
