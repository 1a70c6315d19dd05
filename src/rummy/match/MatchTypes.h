#pragma once

#include "engine/core/Enum.h"

#include <string>

// What the game server's match messages consist of. The numbers of the enumerations are those of the wire.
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
ENUM_NAMES(Move, Pass, Draw, Pickup, Discard, Meld, Add, Knock, Done, DrawDiscard, PickDiscard, Switch, Undo)

// A Rummy 51 meld on the table.
struct TableMeld {
    std::string id; // begins with the owner's seat letter
    std::string cards;
    bool canUndo = false;
};

// How far the player's match is, as the client knows it.
enum class MatchProgress {
    None,      // The player has asked for no table, or is leaving it.
    Searching, // for an opponent
    Dealing,   // An opponent is found, and the table is not shown yet.
    Playing,   // until the match is decided, also between rounds
    Away,      // The game is in the background, or has just come back.
    Fetching,  // The table's state has been asked for.
    LastHand,  // The match is decided, and the table still shows how.
    Results,
    Rematch, // An agreed rematch has been created, but not dealt.
};
ENUM_NAMES(MatchProgress, None, Searching, Dealing, Playing, Away, Fetching, LastHand, Results, Rematch)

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
