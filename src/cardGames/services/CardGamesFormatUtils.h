#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

class CardGamesFormatUtils {
public:
    // The codes from high to low, suit by suit, on request with commas between them.
    static std::string FormatHand(CardsList cards, bool withCommas = false);
};

}
