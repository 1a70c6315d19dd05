#pragma once

#include "cardGames/cards/CardsList.h"
#include "rummy/rules/Variant.h"

#include "cardGames/services/CardGamesStateController.h"

namespace rummy {

// The values that the rummy games store for a player and a device.
class RummyStateController final : public CardGamesStateController {
    COMPONENT(RummyStateController)

public:
    static Ref<RummyStateController> Instance()
    {
        return StateController::Instance().As<RummyStateController>();
    }

    // The tab of the lobby that the player last saw, in lower case.
    std::string GetLastTabTitle() const;
    void SetLastTabTitle(const std::string& title);

    bool GetUseAlternativeCardFaces() const;
    void SetUseAlternativeCardFaces(bool use);

    // The card that the player last began to draw from the stock. After a lost connection it shows whether
    // the draw was completed. It is saved to disk at once.
    std::string GetLastSeenTopDeckCard() const; // its code, or empty
    void SetLastSeenTopDeckCard(Card card);
    void ResetLastSeenTopDeckCard();

    bool WasUndercutExplained() const { return IntOfPlayer("UndercutExplained") != 0; }
    void SetUndercutExplained() { SetOfPlayer("UndercutExplained", 1); }

    int GetVariantNumberOfGamesPlayed(Variant variant) const;
    void SetVariantNumberOfGamesPlayed(Variant variant); // increments the count
};

}
