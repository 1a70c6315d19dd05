/*
 * Picks the court cards and aces for the popup of a new deck, and lets the in-game deck button
 * react only when the deck may be changed.
 */
#include "rummy/decks/RummyDeckViews.h"

#include "rummy/decks/RummyDeckController.h"

namespace rummy {

REGISTER_COMPONENT(RummyNewDeckOpeningPopup)

std::vector<std::string> RummyNewDeckOpeningPopup::RoyaltyCardsNames() const
{
    constexpr int ranks = 13;
    constexpr int jack = 9;
    std::vector<std::string> names;
    // The remainder is the rank within the suit, so 9 to 12 pass: cards 9 to 12, 22 to 25, 35 to
    // 38 and 48 to 51.
    for (int index = 0; index < 4 * ranks; ++index)
        if (index % ranks >= jack)
            names.push_back(Format("Cards_{0}", index));
    return names;
}

REGISTER_COMPONENT(RummyInGameDecksButton)

void RummyInGameDecksButton::OnClick()
{
    if (RummyDeckController::CanChangeDeck())
        InGameDecksButton::OnClick();
}

}
