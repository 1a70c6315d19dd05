/*
 * Words the reason for a match's end from the reader's side: the same Quit names the opponent to
 * the winner and the player to the loser.
 */
#include "cardGames/match/EndingKind.h"

namespace cardGames {

std::string ReasonOf(EndingKind ending, bool isWon)
{
    switch (ending) {
    case EndingKind::Quit:
        return isWon ? "Your opponent left the table" : "You left the table";
    case EndingKind::Absence:
        return isWon ? "Your opponent did not come back" : "You were offline for a minute";
    case EndingKind::Time:
        return isWon ? "Your opponent's time ran out" : "Your time ran out";
    case EndingKind::Inactivity:
        return isWon ? "Your opponent stopped playing" : "You were away, or out of time";
    // Nobody has won here, so isWon plays no part.
    case EndingKind::CalledOff:
        return "The match was called off";
    case EndingKind::Played:
        break;
    }
    // Reached by Played and by numbers outside the enum.
    return "The match is over";
}

}
