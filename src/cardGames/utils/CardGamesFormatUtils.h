#pragma once

#include "cardGames/models/CardsList.h"

namespace cardGames::utils {

class CardGamesFormatUtils {
public:
    // The codes from high to low, suit by suit, on request with commas between them.
    static std::string FormatHand(models::CardsList cards, bool withCommas = false);
};

}
