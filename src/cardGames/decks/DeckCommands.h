#pragma once

#include "cardGames/comm/CardGamesCommands.h"

namespace cardGames {

// A deck that the player can still get, and the ways to it.
struct DeckToGet {
    std::shared_ptr<CardDeckModel> deck;
    int level = 0;             // whose prize it is, or 0
    bool isAlbumPrize = false; // for a full album
    bool isSold = false;       // in the store
};

// The command that lists the decks.
class DeckCommands : CardGamesCommands {
public:
    struct Inventory {
        std::vector<std::shared_ptr<CardDeckModel>> owned;
        std::vector<DeckToGet> others;
        bool hasAllOthers = false; // or else only those of the store
    };
    static Query<Inventory> GetInventory();
};

}
