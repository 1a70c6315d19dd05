#pragma once

#include "cardGames/decks/DeckController.h"

namespace rummy {

// Turns a deck's images into the card art of the rummy table. A deck has "Cards_0" to "Cards_51" (diamonds,
// clubs, hearts, spades, each from 2 to the ace), "Joker_1", "Joker_2", "Card_Back" and, optionally,
// "Deck_full".
class RummyDeckController final : public DeckController {
    COMPONENT(RummyDeckController)

public:
    static Ref<RummyDeckController> Instance()
    {
        return DeckController::Instance().As<RummyDeckController>();
    }

    CardImages DefaultCards() const override;
    static SpritePointer DefaultCardBack();
    static SpritePointer DefaultFullDeck();

    // It is not shown where it would interrupt a match, unless there is a new deck.
    void ShowSelection(PopupManager::AddMode mode, const Deck& newDeck = {}) override;
    static bool CanChangeDeck();

private:
    bool SetManagerViewSprites(const CardImages& images) override;
};

}
