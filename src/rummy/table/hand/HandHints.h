#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// What the gin table tells about the player's own hand. The order of the cards is the player's, so only cards
// that stand together count as melds.
class HandHints {
public:
    // Whether no other order would leave less deadwood.
    static bool IsWellOrdered(const CardsList& hand);
    // Moves the card with that index, and no other, to where it leaves the least deadwood.
    static CardsList PlaceDrawnCard(const CardsList& hand, int drawnCard);
    static CardsList GatherMelds(const CardsList& hand); // A well ordered hand stays as it is.
    // Whether the player could knock if the melds of the hand stood together.
    static bool WouldSortingAllowKnock(const CardsList& hand);
};

}
