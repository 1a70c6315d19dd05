#pragma once

#include "server/match/MatchState.h"

// The coins, experience and statistics of matches. A buy-in is recorded in the account as its stake from the
// start of a match until it is settled, so that a server that was killed in between can give it back.
namespace server {

struct Player;
struct World;

// Returns 0 if the participant can pay the buy-in with coins or a voucher.
int64_t MissingCoins(World& world, const Participant& who, const TableOffer& table);
// Charges the buy-ins of a match and saves that. If it can't be saved, nothing is charged, and it returns
// false: a restart would take the match's prize away again. Throws if a participant cannot pay.
bool TakeStakes(World& world, const std::array<Participant, 2>& seats, const TableOffer& table, int match);
void RefundOpenStakes(World& world);     // of all players, after the server was killed
int64_t PaidCoins(const Player& player); // for the seat in a running match; 0 if a voucher has paid it

// What the loser pays beyond the buy-in, at tables with stars or coins for points.
struct ExtraLoss {
    int64_t coins = 0;
    double multiplier = 1;
    bool isCapped = false; // by the table or by the loser's balance, now or at the start
};
ExtraLoss ExtraLossOf(World& world, const MatchState& match, Seat loser, bool isForfeit);

void CountRound(World& world, const MatchState& match);
// Pays out a match that has a winner, and sets its gains. Returns the data that the client of each seat shows
// at its end.
std::array<Json, 2> Settle(World& world, MatchState& match, bool isForfeit);

}
