#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// What the gin table tells about the player's own hand. The order of the cards is the player's, so only cards
// that stand together count as melds.
class HandHints {
public:
    // Whether no other order would leave less deadwood.
    static bool IsWellOrdered(const CardsList& hand);
    // Moves as few cards as it takes to make that so. `drawnCard` is the index of a card that has just joined
    // the hand: it moves before others do.
    static CardsList BringMeldsTogether(CardsList hand, std::optional<int> drawnCard = {});
    // Whether the player could knock if the melds of the hand stood together.
    static bool WouldSortingAllowKnock(const CardsList& hand);
};

}
