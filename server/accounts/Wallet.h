#pragma once

#include "server/accounts/Player.h"

#include <functional>
#include <limits>
#include <string_view>

namespace server {

class Scheduler;

// Grants and charges everything that a player can own. Goods are lists in the client's format:
//
//     [{"gTe": "C", "quy": 500}, {"gTe": "I", "id": 501}, {"gTe": "V", "vae": 250, "quy": 2, "tLt": 86400}]
//
// "gTe" is the type: C coins, G gems, V vouchers, I avatar items, CD decks, and so on. "quy" is the quantity,
// 1 if it is missing. Goods with "tLt" expire after so many seconds. A voucher pays a buy-in of "vae" coins.
// Additional coins, type AC, are a share of earlier winnings. Their amount is the member with the empty name.
class Wallet {
public:
    // Is offered each granted entry except coins and gems (Service::TakeGoods).
    using Taker = std::function<bool(Player&, const Json& entry, Json& granted)>;

    Wallet(const Scheduler& scheduler, Taker taker);

    static Json Coins(int64_t amount); // as a goods list
    static int64_t CoinsIn(const Json& goods);
    // The balance that the answer to a purchase names. It lacks the coins of the missions' stages that the
    // purchase has completed, because the client adds them.
    static int64_t BalanceInAnswer(const Player& player, const Json& reply);
    // Adds goods to a list that no player owns yet, each to those of its kind.
    static Json Sum(const Json& goods, const Json& more);

    // Returns the list as the client has to be told it: new vouchers have their ids, and decks are described.
    // Avatar items and decks that the player owns already are paid in coins.
    Json Grant(Player& player, const Json& goods) const;
    // Returns the list with those coins in it, for everything that shows the goods beforehand. A prize that
    // has been collected is shown as it was then, if `ownedBefore` is the start of its season.
    Json WithoutDoubles(const Player& player, const Json& goods,
                        int64_t ownedBefore = std::numeric_limits<int64_t>::max()) const;
    // Keeps goods that the player has earned without a request that could bring them. The next login offers
    // them as a bonus of their own (Bonuses.cpp).
    static void Owe(Player& player, const Json& goods);
    // Adds the entry to the player's possessions, and returns it as the client has to be told it. Goods of
    // one type are kept apart by "id", vouchers by "vId", and those without an id by their other members.
    Json Keep(Player& player, Json entry) const;
    static std::string NewId(Player& player); // that no other of the player's goods has got from here
    // Adds to a deck's entry its name and addresses (data/decks.json), without which the client cannot show
    // it.
    Json Describe(Json entry) const;
    Json DescribeAll(const Json& data) const; // every entry of goods in it, however deep
    // Takes all of the goods, or returns false and takes nothing.
    [[nodiscard]] bool Charge(Player& player, const Json& goods) const;
    // Returns the player's goods of a type other than coins and gems. Vouchers come with their remaining
    // time. The grace, in seconds, adds those that have expired in this time.
    Json Owned(const Player& player, std::string_view type, int64_t grace = 0) const;
    // A voucher that was valid when its player chose the table pays for the match that is found for it.
    static constexpr int64_t graceOfSearch = 60;

    // Returns the level-up for the client, or a missing value. The rewards of new levels are granted.
    Json GrantExperience(Player& player, int xp) const;
    int ExperienceOfLevel(int level) const; // what it takes to leave the level

private:
    bool Take(Player& player, const Json& entry) const;
    bool HasExpired(const Json& entry, int64_t grace = 0) const;

    const Scheduler& m_scheduler;
    Taker m_taker;
    Json m_levels;
    Json m_decks;
};

}
