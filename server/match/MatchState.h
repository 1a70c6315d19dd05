#pragma once

#include "server/bots/Bot.h"
#include "server/match/Rooms.h"
#include "server/net/Clock.h"
#include "server/net/TcpServer.h"

namespace server {

// A person or a bot at a table.
struct Participant {
    int player = 0;              // negative for a bot
    ConnectionId connection = 0; // 0 for a bot and for a player who is away
    bool wantsVoucher = false;
    int level = 1;
    Json avatar{};
    Json deck{}; // the members "id", "back" and "inventory"

    bool IsBot() const { return player < 0; }
    std::string Name() const { return avatar["n"].Text(); }
};

// What a test or a tutorial fixes about a match.
struct MatchSetup {
    std::optional<Seat> seat{}; // of the player who asked first; by default N against a bot, otherwise W
    std::optional<Seat> firstMover{};
    std::vector<FixedCards> deals{};     // one for each round from the first, repeated rounds included
    std::vector<std::string> botMoves{}; // such as "{{1}}" and "{{3,5H}}"; then the bot plays by itself
    std::array<int, 2> scores{};         // at the start
    std::optional<std::chrono::seconds> turnTime{};
    bool waitsForPerson = false; // no bot sits down
    bool botAcceptsRematch = true;
};

struct MatchState {
    int id = 0;
    TableOffer table{};
    std::array<Participant, 2> seats{};
    Round round{};
    int roundNumber = 0; // counts those too in which the stock ran out, as the client does
    // How often the turn has passed to each seat in this match. The first turn of a round is not counted.
    std::array<int, 2> turnsReceived{};
    std::array<int, 2> scores{};
    std::optional<Seat> winner{};   // set when the match is over
    std::array<int64_t, 2> gains{}; // the coins paid out less those paid in, once the match is settled

    std::chrono::seconds turnTime{};
    std::array<Duration, 2> timeBanks{};   // spent when a turn takes longer than the turn time
    std::array<int64_t, 2> coinsAtStart{}; // after the buy-ins

    std::string Name() const { return std::to_string(id); } // in messages
    bool IsOver() const { return winner.has_value(); }
    Phase CurrentPhase() const { return IsOver() ? Phase::GameOver : round.phase; }
};

constexpr std::chrono::seconds timeBank{60};

// Returns the winner if the score ends the match. A tie is played off.
std::optional<Seat> WinnerByScore(const MatchState& match);
Standing StandingOf(const MatchState& match, Seat seat); // while the round is played
Rules RulesOf(const TableOffer& table);

}
