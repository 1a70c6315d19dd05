#pragma once

#include "server/match/MatchState.h"
#include "server/net/Message.h"

// Translates between a match and the messages of the game socket. Lists with one value for each seat start
// with W. Each message that takes a viewer shows only what that seat may see.
namespace server::messages {

// JSON travels as Base64 of gzip. Avatars and statistics instead have their braces and commas replaced.
std::string Packed(const Json& json);
std::string Escaped(const Json& json);
Json Unescaped(std::string text);

// Reads the second value of a client's C4, such as {{3,KS}}. Returns nullopt if it is malformed.
std::optional<Move> ReadMove(const Message::Field& moves);
// Reads the melds that the client reports with a discard, such as {{AS2S3S}}. Unreadable ones are left out.
std::vector<Cards> ReadMelds(const Message::Field& melds);

Message GameCreated(const MatchState& match);
struct FirstRound {
    std::array<Card, 2> highCards;
    Json startData;
    int gamesPlayed;
};
Message FirstRoundStarted(const MatchState& match, Seat viewer, const FirstRound& first);
Message RoundStarted(const MatchState& match, Seat viewer);

// The match shows the state after the move. A knock is followed by the defender's cards.
std::vector<Message> MovePlayed(const MatchState& match, Seat viewer, Seat mover, const Move& move);
Message MoveRefused(const MatchState& match, Verdict verdict);

// The end data is needed only when the match is over.
Message RoundEnded(const MatchState& match, Seat viewer, std::chrono::seconds pause, const Json& roundData,
                   const Json& endData);
Message Quit(const MatchState& match, const Json& endData);
Message OpponentLeft(const MatchState& match, const Json& endData);
Message TimeRanOut(const MatchState& match, const Json& endData);

Message PresenceChanged(const MatchState& match, Seat seat); // whether the player is connected
Message TimeBankRuns(const MatchState& match);

struct SnapshotExtras {
    Duration turnTimeLeft;
    std::array<Duration, 2> timeBanks;
    int gamesPlayed;
    Json startData;
    Json roundData;
};
Message Snapshot(const MatchState& match, Seat viewer, const SnapshotExtras& extras);
// The answer to a cheat that has dealt new cards.
Message CardsReplaced(const std::string& code, const MatchState& match, Seat viewer);

}
