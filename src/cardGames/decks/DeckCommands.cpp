/*
 * Builds the request for the deck inventory and turns its reply into two lists, the decks owned
 * and the decks still to get. The reply is parsed first, then the decks in the store's packages
 * are merged into the second list, so a deck that is both a prize and for sale stays one entry.
 */
#include "cardGames/decks/DeckCommands.h"

#include "cardGames/models/ModelManager.h"
#include "common/store/Cashier.h"
#include "foundation/Addition.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

const Addition otherDecks(
    "otherDecks", {"oDks"},
    "The decks that the player lacks and can win, beside the player's own. `lel` is the level that "
    "brings it, and with `alm` it is the prize for a full album.");

DeckToGet ParseDeckToGet(const Json& deck)
{
    return {CardGamesModelParser::ParseCardDeckModelData(deck), deck["lel"].Int(), deck["alm"].Int() == 1};
}

void AddDecksOfStore(DeckCommands::Inventory& inventory)
{
    const auto store = ModelManager::Instance()->cashier;
    if (!store)
        return;
    for (const auto& package : store->cashierPackages) {
        for (const CardDeckModel& deck : package->goodsList->decks) {
            const auto isThis = [&](const auto& known) { return known->id == deck.id; };
            // An owned deck is not offered again, even if a package contains it.
            if (std::ranges::any_of(inventory.owned, isThis))
                continue;
            auto known = std::ranges::find_if(inventory.others, isThis, &DeckToGet::deck);
            // insert may move the vector's elements, so the iterator it returns replaces the old
            // one. A prize of level 5 that is also sold keeps its level and gains isSold.
            if (known == inventory.others.end())
                known = inventory.others.insert(known, {std::make_shared<CardDeckModel>(deck)});
            known->isSold = true;
        }
    }
}

DeckCommands::Inventory ParseInventory(const Json& reply)
{
    DeckCommands::Inventory inventory{CardGamesModelParser::ParseCardDecksData(reply),
                                      ReadEach(otherDecks.In(reply)["oDks"], ParseDeckToGet),
                                      otherDecks.IsAnnounced()};
    AddDecksOfStore(inventory);
    return inventory;
}

}

Query<DeckCommands::Inventory> DeckCommands::GetInventory()
{
    return {Signed("getDeckInventory"), ParseInventory};
}

}
