/*
 * Lists a player's decks and keeps the player's choice. Only the id of the chosen deck is stored;
 * the decks themselves are worked out from the wallet at each request. Login and DescribeDeck both
 * go through Preferred, which finds the stored id among the owned decks.
 */
#include "server/services/Service.h"

namespace server {

namespace {

// Prefer accepts this id without ownership. Unless an owned deck has the same id, Preferred then
// finds nothing, and neither the login nor DescribeDeck adds a deck.
constexpr const char* defaultDeck = "0";

// The card decks that a player has won, and the one that the player has chosen.
class Decks : public Service {
public:
    explicit Decks(World& world) : Service(world, "decks")
    {
        Add("/api/getDeckInventory", Needs::Signature, &Decks::List);
        Add("/api/setPreferredDeck", Needs::Signature, &Decks::Prefer);
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        if (const Json deck = Preferred(player))
            reply.Set("pCDk", deck);
    }

    void DescribeDeck(Player& player, Json& shown) override
    {
        if (const Json deck = Preferred(player))
            shown.Set("id", deck["id"])
                .Set("back", deck["cDASs"]["cDOBSe"])
                .Set("inventory", deck["cDASs"]["iny"]);
    }

private:
    Json List(Player& player, const Json&) { return Success({{"cDINy", Owned(player)}}); }

    Json Prefer(Player& player, const Json& body)
    {
        const std::string id = body["id"].Text();
        // A refusal leaves the earlier choice in place.
        if (id != defaultDeck && !FindOwned(player, id))
            return Refusal();
        Record(player).Set("preferred", id);
        return Success();
    }

    // In the order in which they were won.
    Json Owned(const Player& player) const
    {
        Json decks = Json::Array();
        // Goods whose description lacks "cDASs" are left out, so they can be neither listed nor
        // chosen.
        for (const Json& good : m_world.wallet.Owned(player, "CD"))
            if (const Json deck = m_world.wallet.Describe(good); deck.Has("cDASs"))
                decks.Add(deck);
        return decks;
    }

    Json FindOwned(const Player& player, const std::string& id) const
    {
        for (const Json& deck : Owned(player))
            if (deck["id"].Text() == id)
                return deck;
        // The missing value counts as false, which is what the callers test.
        return {};
    }

    Json Preferred(Player& player) const { return FindOwned(player, Record(player)["preferred"].Text()); }
};

const Registered<Decks> registeredDecks;

}

}
