#pragma once

#include "rummy/models/CurrentGame.h"
#include "rummy/models/HandState.h"

namespace rummy::utils {

// Evaluates gin hands, to sort them, to hint and to lay them out. The server judges every move.
class RummyHandTools {
public:
    // What a card costs its holder when it is left over: Ace 1, or 11 in Rummy 51; pictures 10; jokers 15.
    static int GetCardValue(Card card);
    static int GetCardValue(Card::RankType rank, models::AceRankMeldMode aceRankMeldMode);
    static int CalcDeadwoodValue(const CardsList& cards);
    static Card GetHighestValueCard(const CardsList& cards); // the last one among equals
};

}
