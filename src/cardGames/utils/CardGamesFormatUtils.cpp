/*
 * Writes a hand as text from a sorted copy of the cards, so the caller's order stays as it was.
 */
#include "cardGames/utils/CardGamesFormatUtils.h"

namespace cardGames::utils {

std::string CardGamesFormatUtils::FormatHand(models::CardsList cards, bool withCommas)
{
    cards.SortHighToLowSuitFirst();
    std::string text;
    for (const auto card : cards) {
        // An empty text marks the first card, so no comma leads or trails.
        if (withCommas && !text.empty())
            text += ',';
        text += card.ToString();
    }
    return text;
}

}
