#pragma once

#include "server/match/MatchState.h"

// Rearranges a match for a tester, who is the player to move. The outcome is then played by ordinary moves.
namespace server::cheats {

// The numbers are those of the wire.
enum class GinOutcome {
    WinRoundByGin = 1,
    WinRoundByKnock,
    WinMatchByGin,
    WinMatchByKnock,
    LoseRoundByGin,
    LoseRoundByKnock,
    LoseMatchByGin,
    LoseMatchByKnock,
    HitTheWall,
};

// What a Rummy 51 round is dealt again for. The numbers are those of the wire.
enum class Rummy51Deal {
    OwnContract = 1,
    OpponentsContract,
    OwnHunt, // goes out in one turn
    OpponentsHunt,
    OwnJokers, // both of them, with cards that meet the contract
    OpponentsJokers,
    Aces, // for a low run, a high run and a set
    HitTheWall,
};

void ArrangeGin(MatchState& match, GinOutcome outcome, engine::data::Random& random);
void ArrangeRummy51(MatchState& match, Rummy51Deal deal, engine::data::Random& random);
// Ends the round with a score that ends the match with this gap.
void EndWithGap(MatchState& match, Seat winner, int gap);

}
