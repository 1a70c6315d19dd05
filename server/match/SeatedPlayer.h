#pragma once

#include "server/accounts/Player.h"
#include "server/match/MatchState.h"
#include "server/net/Message.h"

#include <functional>

namespace server {

// A player with a seat in a match, as the services see it.
struct SeatedPlayer {
    Player& player;
    const MatchState& match;
    Seat seat;
    // Sends a message of the game socket to this player alone: who.send({"P5", Message::Of(3)}).
    std::function<void(const Message&)> send;

    const TableOffer& Table() const { return match.table; }
    const Participant& Opponent() const { return match.seats[Other(seat)]; }
    bool HasWon() const { return match.winner == seat; }
    int StarsWon() const
    {
        return HasWon() && Table().HasStars()
                   ? Table().StarsFor(match.scores[seat] - match.scores[Other(seat)])
                   : 0;
    }
    // "Coins won", as the results count them.
    int64_t CoinsWon() const { return HasWon() ? match.gains[seat] : 0; }
};

}
