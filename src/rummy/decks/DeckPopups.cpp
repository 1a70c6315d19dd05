/*
 * Decides whether the popup for choosing a deck may open. A new deck opens it at any time;
 * otherwise the table must be out of its opening and closing states, and the hand must allow its
 * cards to be arranged.
 */
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/table/TableViews.h"

namespace rummy {

namespace {

bool IsBadTableState(const std::shared_ptr<RummyTable>& table)
{
    // Without a table there is no match to disturb.
    if (!table)
        return false;
    switch (table->State()) {
    case RummyGameState::Initial:
    case RummyGameState::Deal:
    case RummyGameState::EndRound:
    case RummyGameState::EndGame:
        return true;
    default:
        return false;
    }
}

}

bool RummyPopupManager::CanChangeDeck() const
{
    const auto models = RummyModelManager::Instance();
    const auto hand = TableViews::Hand();
    return !IsBadTableState(models ? models->GetTable() : nullptr) &&
           (!hand || hand->HandArrangementAllowed());
}

void RummyPopupManager::ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck)
{
    if (newDeck || CanChangeDeck())
        CardGamesPopupManager::ShowCardDeckSelectionPopup(mode, newDeck);
}

}
