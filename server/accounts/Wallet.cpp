/*
 * Moves coins, gems and other goods in and out of a player's account, all described by lists of
 * entries. Grant first turns doubles into coins, then sends each entry to a balance, to the taker
 * or to Keep, and returns what the client is to be told. Charge tries the whole list on a copy of
 * the player before it changes the real one. Goods that expire are stored with an absolute time,
 * "expires", and handed out with the seconds that remain, "tLt"; both conversions use the
 * Scheduler's clock.
 */
#include "server/accounts/Wallet.h"

#include "server/Files.h"
#include "server/net/Scheduler.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace server {

namespace {

constexpr int levelUpBonus = 3; // the client's number for this type of bonus
constexpr int mostExpiredGoods = 20;
// It limits single quantities as well as balances, so the sum of two is far from overflowing 64
// bits.
constexpr int64_t largestBalance = 1'000'000'000'000'000;

int64_t Quantity(const Json& entry)
{
    // Negative quantities become 0, so that a grant can't take anything and a charge can't give
    // anything.
    const bool isAdditionalCoins = entry["gTe"].Text() == "AC"; // its "quy" is a percentage
    return std::clamp<int64_t>(isAdditionalCoins ? entry[""].Long() : entry["quy"].Long(1), 0,
                               largestBalance);
}

// These tell the client what a purchase counts for, or what follows it. They are nothing to own.
bool IsMark(const Json& entry)
{
    const std::string type = entry["gTe"].Text();
    return type == "BC" || type == "BM";
}

bool IsVoucher(const Json& entry)
{
    return entry["gTe"].Text() == "V";
}

// Avatar items and card decks are of no use twice. The player's goods say since when ("since").
bool IsLook(const Json& entry)
{
    const std::string type = entry["gTe"].Text();
    return type == "I" || type == "CD";
}

// Without an id, goods are told apart by all that describes them: the packs of different rarities, and
// vouchers that last for different times.
std::string IdentityOf(const Json& entry)
{
    if (const Json& id = entry[IsVoucher(entry) ? "vId" : "id"])
        return id.Text();
    // The quantity and the expiry differ between stacks of the same good. Vouchers keep "tLt" in
    // the comparison, so one for an hour and one for a day are different goods.
    const Json plain = Json(entry).Remove("quy").Remove("expires");
    return (IsVoucher(entry) ? plain : Json(plain).Remove("tLt")).Write();
}

bool AreSameGood(const Json& first, const Json& second)
{
    return first["gTe"].Text() == second["gTe"].Text() && IdentityOf(first) == IdentityOf(second);
}

// Returns null for goods that have no balance of their own.
int64_t* BalanceFor(Player& player, const Json& entry)
{
    const std::string type = entry["gTe"].Text();
    return type == "C" || type == "AC" ? &player.coins : type == "G" ? &player.gems : nullptr;
}

}

// The Scheduler is held by reference and must outlive the Wallet.
Wallet::Wallet(const Scheduler& scheduler, Taker taker)
    : m_scheduler(scheduler),
      m_taker(std::move(taker)),
      m_levels(ReadData("levels.json")),
      m_decks(ReadData("decks.json"))
{
}

Json Wallet::Coins(int64_t amount)
{
    return Json::Array().Add(Json::Object({{"gTe", "C"}, {"quy", amount}}));
}

int64_t Wallet::BalanceInAnswer(const Player& player, const Json& reply)
{
    // If a purchase leaves 1500 coins, 500 of them from a completed stage, this returns 1000, and
    // the client adds the 500.
    int64_t balance = player.coins;
    for (const Json& challenge : reply["chs"])
        balance -= CoinsIn(challenge["rGs"]);
    return balance;
}

int64_t Wallet::CoinsIn(const Json& goods)
{
    int64_t coins = 0;
    for (const Json& entry : goods)
        coins += entry["gTe"].Text() == "C" ? entry["quy"].Long() : 0;
    // Unlike in Quantity, a missing "quy" counts as 0 here, and additional coins are left out.
    return coins;
}

Json Wallet::Sum(const Json& goods, const Json& more)
{
    std::vector<Json> sum(goods.begin(), goods.end());
    for (const Json& entry : more) {
        // The search covers entries that were just added, so doubles within the second list are
        // merged too. Owe relies on this when it starts from an empty list.
        const auto same = std::ranges::find_if(sum, std::bind_front(AreSameGood, entry));
        if (same == sum.end())
            sum.push_back(entry);
        else
            same->Set("quy", Quantity(*same) + Quantity(entry));
    }
    return Json::Array(sum);
}

Json Wallet::Grant(Player& player, const Json& goods) const
{
    Json granted = Json::Array();
    for (const Json& entry : WithoutDoubles(player, goods)) {
        // This counts entries, not amounts: 500 coins add 1, and an entry with quantity 0 adds
        // nothing.
        player.transfers += Quantity(entry) > 0;
        if (int64_t* balance = BalanceFor(player, entry)) {
            *balance = std::min(*balance + Quantity(entry), largestBalance);
            granted.Add(entry);
        } else if (IsMark(entry)) {
            // Marks are passed on to the client, but the player's goods do not change.
            granted.Add(entry);
        } else if (!m_taker(player, entry, granted)) {
            // A taker that returns true has dealt with the entry, including what is to be added to
            // the granted list.
            granted.Add(Keep(player, entry));
        }
    }
    return granted;
}

Json Wallet::WithoutDoubles(const Player& player, const Json& goods, int64_t ownedBefore) const
{
    Json suitable = Json::Array();
    int64_t coins = 0;
    for (const Json& entry : goods) {
        // With a season that starts at 1000, an item owned since 999 is shown as coins, and one
        // owned since 1000 as the item itself.
        const bool isDouble = IsLook(entry) && std::ranges::any_of(player.goods, [&](const Json& owned) {
                                  return AreSameGood(owned, entry) && owned["since"].Long() < ownedBefore;
                              });
        if (isDouble)
            coins += m_levels["coinsForDouble"].Long();
        else
            suitable.Add(entry);
    }
    // The client shows one amount of coins.
    return coins > 0 ? Sum(suitable, Coins(coins)) : suitable;
}

void Wallet::Owe(Player& player, const Json& goods)
{
    if (!goods.IsEmpty())
        player.owed.Add(Json::Object({{"id", NewId(player)}, {"gLt", Sum(Json::Array(), goods)}}));
}

Json Wallet::Describe(Json entry) const
{
    for (const Json& deck : m_decks)
        if (entry["gTe"].Text() == "CD" && entry["id"].Text() == deck["id"].Text())
            for (const auto& [key, value] : deck.Members())
                entry.Set(key, value);
    return entry;
}

Json Wallet::DescribeAll(const Json& data) const
{
    Json described = data.IsArray() ? Json::Array() : data;
    if (data.IsArray())
        for (const Json& item : data)
            described.Add(DescribeAll(item));
    // Inner values are described before the entry that holds them. The loop reads the original, so
    // that setting members in the result does not disturb it.
    for (const auto& [key, value] : data.Members())
        described.Set(key, DescribeAll(value));
    return Describe(described);
}

bool Wallet::Charge(Player& player, const Json& goods) const
{
    // With 500 coins, a list of twice 300 fails at its second entry, and the player still has 500.
    // Only the three members that Take can change are copied back.
    Player charged = player;
    if (!std::ranges::all_of(goods, [&](const Json& entry) { return Take(charged, entry); }))
        return false;
    for (const Json& entry : goods)
        player.transfers += Quantity(entry) > 0;
    player.coins = charged.coins;
    player.gems = charged.gems;
    player.goods = charged.goods;
    return true;
}

Json Wallet::Owned(const Player& player, std::string_view type, int64_t grace) const
{
    Json owned = Json::Array();
    for (Json entry : player.goods) {
        if (entry["gTe"].Text() != type || HasExpired(entry, grace))
            continue;
        // Goods that expire at 5000 have a "tLt" of 1000 at 4000. Within the grace it can be 0 or
        // negative.
        if (entry.Has("expires"))
            entry.Set("tLt", entry["expires"].Long() - m_scheduler.Seconds()).Remove("expires");
        owned.Add(entry.Remove("since"));
    }
    return owned;
}

Json Wallet::GrantExperience(Player& player, int xp) const
{
    const int oldLevel = player.level;
    int64_t coins = 0;
    Json extras = Json::Array();
    // One call can pass several levels. If level 1 took 100 and level 2 took 200, 350 points would
    // lead from level 1 to level 3 with 50 left. The experience per level must be above 0, or the
    // loop would not end.
    for (player.xp += xp; player.xp >= ExperienceOfLevel(player.level);)
        player.xp -= ExperienceOfLevel(player.level++);
    for (int level = oldLevel + 1; level <= player.level; ++level) {
        coins += level * m_levels["coinsPerLevel"].Long();
        for (const Json& entry : m_levels["extraGoods"][std::to_string(level)])
            extras.Add(entry);
    }
    if (player.level == oldLevel)
        return {};
    Json rewards = Coins(coins);
    for (const Json& entry : extras)
        rewards.Add(entry);
    return Json::Object({{"lel", player.level},
                         {"xTd", ExperienceOfLevel(player.level)},
                         {"bAd", Json::Object({{"bTe", levelUpBonus}, {"rGs", Grant(player, rewards)}})}});
}

int Wallet::ExperienceOfLevel(int level) const
{
    // The requirement grows with each level up to the steepest one and then stays the same.
    return std::clamp(level, 1, m_levels["steepestLevel"].Int()) * m_levels["experiencePerLevel"].Int();
}

Json Wallet::Keep(Player& player, Json entry) const
{
    // A voucher without an id gets a new one, so it is not merged with those the player has. Its
    // whole quantity shares that id.
    if (IsVoucher(entry) && !entry.Has("vId"))
        entry.Set("vId", NewId(player));
    entry.Set("quy", Quantity(entry));
    // From here on, "kept" is what the account stores, and "entry" is what the client is told.
    Json kept = entry;
    if (entry["tLt"].Long() > 0)
        kept.Set("expires", m_scheduler.Seconds() + entry["tLt"].Long()).Remove("tLt");

    if (IsLook(entry))
        kept.Set("since", m_scheduler.Seconds());

    // The machine's date may be wrong, so the last goods that have expired are kept too.
    auto expired =
        std::ranges::count_if(player.goods, [this](const Json& owned) { return HasExpired(owned); });
    // Expired goods are dropped from the front of the list, where the oldest are. Of 23, the
    // counter passes 23, 22 and 21 for the first three, which go, and the other 20 stay. A good of
    // the same kind is merged into the new entry, which brings its own expiry.
    Json goods = Json::Array();
    for (const Json& owned : player.goods) {
        if (AreSameGood(owned, entry))
            kept.Set("quy", Quantity(owned) + Quantity(entry));
        else if (!HasExpired(owned) || expired-- <= mostExpiredGoods)
            goods.Add(owned);
    }
    player.goods = goods.Add(kept);
    return Describe(entry);
}

std::string Wallet::NewId(Player& player)
{
    Json& record = player.records["wallet"];
    // The counter is saved with the player, so ids are unique for one player only and are not used
    // again after a restart.
    record.Set("lastVoucher", record["lastVoucher"].Int() + 1); // counts the ids of all kinds of goods
    return record["lastVoucher"].Text();
}

bool Wallet::Take(Player& player, const Json& entry) const
{
    // The balance may drop below 0 here, because Charge passes a copy and discards it on failure.
    if (int64_t* balance = BalanceFor(player, entry))
        return (*balance -= Quantity(entry)) >= 0;

    int64_t missing = Quantity(entry);
    Json goods = Json::Array();
    for (Json owned : player.goods) {
        // One stack has to cover the whole quantity; two smaller ones are not added up. After the
        // payment, "missing" is 0, so further stacks lose nothing.
        if (AreSameGood(owned, entry) && !HasExpired(owned, graceOfSearch) && Quantity(owned) >= missing)
            owned.Set("quy", Quantity(owned) - std::exchange(missing, 0));
        if (Quantity(owned) > 0)
            goods.Add(owned);
    }
    player.goods = goods;
    return missing == 0;
}

bool Wallet::HasExpired(const Json& entry, int64_t grace) const
{
    // What expires at 5000 is already gone at 5000, or with a grace of 60 at 5060.
    return entry.Has("expires") && entry["expires"].Long() + grace <= m_scheduler.Seconds();
}

}
