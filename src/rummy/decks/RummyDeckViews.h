// What the deck views have to know of rummy.
#pragma once

#include "cardGames/decks/InGameDecksButton.h"
#include "cardGames/decks/NewDeckOpeningPopup.h"

namespace rummy {

// Shows the jack, queen, king and ace of each suit.
class RummyNewDeckOpeningPopup final : public NewDeckOpeningPopup {
    COMPONENT(RummyNewDeckOpeningPopup)

private:
    std::string CardBackName() const override { return "Card_Back"; }
    std::vector<std::string> RoyaltyCardsNames() const override;
};

// Stays closed while cards are being dealt, moved or counted.
class RummyInGameDecksButton final : public InGameDecksButton {
    COMPONENT(RummyInGameDecksButton)

public:
    void OnClick() override;
};

}
