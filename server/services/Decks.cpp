#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

constexpr const char* defaultDeck = "0";
const Addition otherDecks("otherDecks", {"oDks"});

bool Brings(const Json& goods, const Json& deck)
{
    return std::ranges::any_of(goods, [&](const Json& entry) {
        return entry["gTe"].Text() == "CD" && entry["id"].Text() == deck["id"].Text();
    });
}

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
    Json List(Player& player, const Json&)
    {
        return Success({{"cDINy", Owned(player)}, {"oDks", Others(player)}});
    }

    // The decks that the player can still win. The client knows those of the store.
    Json Others(const Player& player) const
    {
        const bool hasAlbums =
            std::ranges::any_of(m_world.services, [](const auto& each) { return each->Name() == "albums"; });
        Json others = Json::Array();
        for (const Json& deck : m_decks) {
            Json shown = deck;
            for (const auto& [level, goods] : m_levels.Members())
                if (std::stoi(level) > player.level && Brings(goods, deck))
                    shown.Set("lel", std::stoi(level));
            if (hasAlbums && Brings(m_albumPrize, deck))
                shown.Set("alm", 1);
            if ((shown.Has("lel") || shown.Has("alm")) && !FindOwned(player, deck["id"].Text()))
                others.Add(shown);
        }
        return others;
    }

    Json Prefer(Player& player, const Json& body)
    {
        const std::string id = body["id"].Text();
        if (id != defaultDeck && !FindOwned(player, id))
            return Refusal();
        Record(player).Set("preferred", id);
        return Success();
    }

    // In the order in which they were won.
    Json Owned(const Player& player) const
    {
        Json decks = Json::Array();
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
        return {};
    }

    Json Preferred(Player& player) const { return FindOwned(player, Record(player)["preferred"].Text()); }

    const Json m_decks = ReadData("decks.json");
    const Json m_levels = ReadData("levels.json")["extraGoods"];
    const Json m_albumPrize = ReadData("albums.json")["prizes"]["album"];
};

const Registered<Decks> registeredDecks;

}

}
