#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

class CardGamesFormatUtils {
public:
    // Returns the cards' codes from high to low, suit by suit, optionally separated by commas.
    static std::string FormatHand(CardsList cards, bool withCommas = false);
};

}
