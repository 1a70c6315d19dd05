#pragma once

#include "rummy/models/Cards.h"
#include "rummy/models/Variant.h"

namespace rummy::controllers {

// Small things that the program remembers from one start to the next.
class RummyStateController {
public:
    // The tab of the lobby that the player last saw, in lower case.
    static std::string GetLastTabTitle();
    static void SetLastTabTitle(const std::string& title);

    static bool GetUseAlternativeCardFaces();
    static void SetUseAlternativeCardFaces(bool use);
    static std::string GetLastUsedCardFaces();
    static void SetLastUsedCardFaces(const std::string& cardsStyleName);

    // The card that the player last began to draw from the stock. After a lost connection it tells
    // whether the draw was done. It is on disk at once.
    static std::string GetLastSeenTopDeckCard(); // its code, or nothing
    static void SetLastSeenTopDeckCard(Card card);
    static void ResetLastSeenTopDeckCard();

    static int GetVariantNumberOfGamesPlayed(models::Variant variant);
    static void SetVariantNumberOfGamesPlayed(models::Variant variant); // one more
};

}
