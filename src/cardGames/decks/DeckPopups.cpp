#include "cardGames/decks/CardDeckSelectionPopup.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/decks/NewDeckOpeningPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/content/RemoteAssetManager.h"

namespace cardGames {

using engine::content::BundlePointer;
using engine::content::BundleVersion;

void CardGamesPopupManager::ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck)
{
    Show<CardDeckSelectionPopup>(mode, {}, newDeck);
}

void CardGamesPopupManager::ShowNewCardDeckClaimPopup(const Deck& deck, Mode mode)
{
    ShowWaitingIndication(true, 0);
    const auto loaded = [this, deck, mode](const BundlePointer& bundle, const std::string&) {
        ShowWaitingIndication(false, 0);
        if (bundle)
            Show<NewDeckOpeningPopup>(mode, {}, deck, bundle);
        else
            ShowCardDeckSelectionPopup(AddMode::ShowAndRemove);
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), deck->BundleAddress, BundleVersion("-1"), this, loaded);
    if (const auto decks = DeckController::Instance())
        decks->RequestOwnedDecks();
}

}
