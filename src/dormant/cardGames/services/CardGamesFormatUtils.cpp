/*
 * Turns a hand into text. The list is passed by value, so sorting it leaves the caller's order
 * alone.
 */
#include "dormant/cardGames/services/CardGamesFormatUtils.h"

namespace cardGames {

std::string CardGamesFormatUtils::FormatHand(CardsList cards, bool withCommas)
{
    cards.SortHighToLowSuitFirst();
    std::string text;
    for (const auto card : cards) {
        // Empty text marks the first card, which gets no comma.
        if (withCommas && !text.empty())
            text += ',';
        text += card.ToString();
    }
    return text;
}

}
