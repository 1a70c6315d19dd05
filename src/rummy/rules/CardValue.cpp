/*
 * Values single cards by the game and adds them up. A King, an Ace and a 5 make 16 in gin and 26
 * in Contract.
 */
#include "rummy/rules/CardValue.h"

#include <algorithm>

namespace rummy {

int GetCardValue(Card card, GameType game)
{
    if (card.IsJoker())
        return 15;
    // Pellwick takes the 1 too, since only Contract is singled out.
    if (card.rank == Card::Ace)
        return game == GameType::Contract ? 11 : 1;
    return std::min<int>(card.rank, 10);
}

int CalcDeadwood(const CardsList& cards, GameType game)
{
    int deadwood = 0;
    for (const Card card : cards)
        deadwood += GetCardValue(card, game);
    return deadwood;
}

}
