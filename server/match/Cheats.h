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

void ArrangeGin(MatchState& match, GinOutcome outcome, engine::data::Random& random);
// Gives the winner a hand that goes out in one turn.
void ArrangeHunt(MatchState& match, Seat winner, engine::data::Random& random);
// Gives the tester a hand that meets the contract.
void ArrangeContract(MatchState& match, engine::data::Random& random);
// Ends the round with a score that ends the match with this gap.
void EndWithGap(MatchState& match, Seat winner, int gap);

}
