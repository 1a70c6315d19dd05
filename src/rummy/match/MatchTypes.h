#pragma once

#include "engine/core/Enum.h"

// The enumerations of the game server's match messages. Their numbers are those of the wire.
namespace rummy {

// The server's phase of a round. The table's own, finer state is RummyGameState.
enum class GameState : int { Deal, Pass, Play, BetweenRounds, GameOver };
ENUM_NAMES(GameState, Deal, Pass, Play, BetweenRounds, GameOver)

enum class Move : int {
    Pass,
    Draw,   // from the stock
    Pickup, // from the discard pile
    Discard,
    Meld,
    Add, // to a meld on the table
    Knock,
    Done, // the defender's lay-offs
    DrawDiscard,
    PickDiscard,
    Switch = 13, // a card for a meld's joker
    Undo,
};

// How far the player's match has come, as the client knows it.
enum class MatchStage { None, OpponentFound, Running };

// The outcomes that a tester can ask for. They travel as 1 to 9.
enum class EndRoundResult : int {
    WinRoundGin,
    WinRoundKnock,
    WinGameGin,
    WinGameKnock,
    LoseRoundGin,
    LoseRoundKnock,
    LoseGameGin,
    LoseGameKnock,
    HitTheWall,
};
ENUM_NAMES(EndRoundResult, WinRoundGin, WinRoundKnock, WinGameGin, WinGameKnock, LoseRoundGin, LoseRoundKnock,
           LoseGameGin, LoseGameKnock, HitTheWall)

// The hands that a tester can ask for at Rummy 51.
enum class Rummy51Deal : int {
    OwnContract = 1,
    OpponentsContract,
    OwnHunt,
    OpponentsHunt,
    OwnJokers,
    OpponentsJokers,
    Aces,
    HitTheWall,
};
ENUM_NAMES(Rummy51Deal, OwnContract, OpponentsContract, OwnHunt, OpponentsHunt, OwnJokers, OpponentsJokers,
           Aces, HitTheWall)

}
