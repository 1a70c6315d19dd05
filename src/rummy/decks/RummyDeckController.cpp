/*
 * Turns the images of a deck into the card art of the table. DefaultCards lists every name with
 * its shipped image, and SetManagerViewSprites goes through that list, swaps in the images of the
 * bundle and hands the result to TableGraphicsLoader. The same class keeps the deck selection
 * closed at moments when a change would disturb the match.
 */
#include "rummy/decks/RummyDeckController.h"

#include "common/base/Log.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "rummy/table/TableViews.h"

namespace rummy {

namespace {

bool IsBadTableState(const std::shared_ptr<RummyTable>& table)
{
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

SpritePointer Shipped(const std::string& name)
{
    return ui::Theme::Sprites().Find("card/" + name);
}

std::string FaceName(int index)
{
    return Format("Cards_{0}", index);
}

}

REGISTER_COMPONENT(RummyDeckController)

SpritePointer RummyDeckController::DefaultCardBack()
{
    return Shipped("back");
}

SpritePointer RummyDeckController::DefaultFullDeck()
{
    return Shipped("stock");
}

DeckController::CardImages RummyDeckController::DefaultCards() const
{
    CardImages images{{"Joker_1", Shipped("*J")},
                      {"Joker_2", Shipped("$J")},
                      {"Card_Back", DefaultCardBack()},
                      {"Deck_full", DefaultFullDeck()}};
    // The index runs through all ranks of one suit before the next, with '0' for the ten. So
    // Cards_0 is "2D", Cards_8 is "0D", Cards_12 is "AD", Cards_13 is "2C" and Cards_51 is "AS".
    // Changing either string would put wrong faces on the cards.
    int index = 0;
    for (const char suit : std::string_view("DCHS"))
        for (const char rank : std::string_view("234567890JQKA"))
            images[FaceName(index++)] = Shipped({rank, suit});
    return images;
}

bool RummyDeckController::SetManagerViewSprites(const CardImages& images)
{
    // The work is done on a local list, so a bundle that lacks an image leaves the current deck
    // and the table as they were.
    CardImages deck = DefaultCards();
    for (auto& [name, sprite] : deck) {
        const auto found = images.find(name);
        if (found != images.end()) {
            // However many pixels it has, it takes the size and margins of the shipped image.
            found->second->SetFrame(sprite->Frame());
            sprite = found->second;
        } else if (name != "Deck_full") {
            LogError("The bundle of the deck lacks the image " + name);
            return false;
        }
    }
    m_nameToCard = std::move(deck);
    m_loadedCards.clear();
    // The list is filled by index, so that a card's position in it equals the number in its name.
    for (int index = 0; index < numberOfCardsInDeck; ++index)
        m_loadedCards.push_back(m_nameToCard[FaceName(index)]);

    const auto table = TableGraphicsLoader::Instance();
    table->SetDeckImages(m_loadedCards);
    table->SetJokerImages({m_nameToCard["Joker_1"], m_nameToCard["Joker_2"]});
    table->SetCardBack(m_nameToCard["Card_Back"]);
    table->SetCardFullDeck(m_nameToCard["Deck_full"]);
    return true;
}

bool RummyDeckController::CanChangeDeck()
{
    const auto models = RummyModelManager::Instance();
    const auto hand = TableViews::Hand();
    // A missing model manager counts as no table, and a missing hand does not stand in the way.
    return !IsBadTableState(models ? models->GetTable() : nullptr) &&
           (!hand || hand->HandArrangementAllowed());
}

void RummyDeckController::ShowSelection(PopupManager::AddMode mode, const Deck& newDeck)
{
    if (newDeck || CanChangeDeck())
        DeckController::ShowSelection(mode, newDeck);
}

}
