#pragma once

#include "server/rules/Round.h"

// The rules that only Rummy 51 has.
namespace server::rummy51 {

constexpr int contract = 51;

int PenaltyOf(Card card);        // in the loser's hand
int PointsOf(const Cards& meld); // towards the contract

// Returns the position of the joker whose place in the meld the card may take.
std::optional<size_t> JokerPlaceFor(const Cards& meld, Card card);
// Returns the meld with the cards added, if that is allowed.
std::optional<Cards> WithAdded(const Cards& meld, const Cards& cards, Side side);

// These concern the player to move, who has drawn.
bool HasMetContract(const Round& round);
Verdict PlayOnTable(Round& round, const Move& move); // Meld, Add, Switch and Undo
Verdict MayEndTurn(const Round& round);
RoundResult ScoreGoingOut(const Round& round);

}
