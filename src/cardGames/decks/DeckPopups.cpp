/*
 * Opens the deck selection and hands it the new deck, if there is one.
 */
#include "cardGames/decks/CardDeckSelectionPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck)
{
    Show<CardDeckSelectionPopup>(mode, {}, newDeck);
}

}
