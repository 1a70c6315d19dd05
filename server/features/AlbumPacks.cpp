/*
 * Decides which packs a match brings, what rarity each card of a pack has, and which card of the
 * album that becomes. DrawMatchPacks picks the table for the buy-in and draws the packs with their
 * turns; Keep and Take move packs into and out of the wallet, where they are goods of the type
 * "K". For an opened pack, BestRarityOf and RarityUpTo give a rarity, and Draw turns it into a
 * card index. Chances and sizes come from the data, and running boosters change them.
 */
#include "server/features/AlbumPacks.h"

#include "server/features/Seasons.h"
#include "server/services/Service.h"

namespace server {

namespace {

constexpr int firstWildCard = 101; // is what the client calls a wild card of four stars among a table's packs
constexpr int firstPackTurn = 4;   // at the earliest: who quits at once has not earned one

}

Json AlbumPacks::Completed(Json pack) const
{
    // A wild card gets a lifetime in place of a number of cards. For other packs the number
    // follows from the rarity, plus the bonus cards in "nCb", so "nCb" must be set before this is
    // called.
    if (pack["iJr"].Int() == 1)
        return pack.Set("tLt", m_data["wildCard"]["hours"].Long() * hour);
    return pack.Set("cQy", m_data["cardsInPack"][pack["cMRy"].Text()].Int() + pack["nCb"].Int())
        .Set("qCMRy", 1);
}

Json AlbumPacks::AllCompleted(const Json& goods) const
{
    Json completed = Json::Array();
    for (const Json& entry : goods)
        completed.Add(entry["gTe"].Text() == "K" ? Completed(entry) : entry);
    return completed;
}

void AlbumPacks::Keep(Player& player, const Json& pack) const
{
    m_world.wallet.Keep(player, Json(pack).Set("quy", 1));
}

Json AlbumPacks::Take(Player& player, int id, bool isWildCard) const
{
    // Charge comes last in the condition, so an id of the wrong kind costs the player nothing, and
    // a pack is returned only once it has been paid for.
    for (const Json& pack : m_world.wallet.Owned(player, "K"))
        if (pack["id"].Int() == id && (pack["iJr"].Int() == 1) == isWildCard &&
            m_world.wallet.Charge(player, Json::Array({Json::Object({{"gTe", "K"}, {"id", pack["id"]}})})))
            return pack;
    return {};
}

int AlbumPacks::RarityOf(const Album& album, size_t card) const
{
    const Json& parts = m_data["rarities"];
    // Multiplying before dividing spreads the parts evenly over the sets. With 4 parts and 15
    // sets, card 47 lies in set 4, and 4 * 4 / 15 gives part 1, whose entry 7 is the rarity. Set 3
    // still gives part 0.
    const size_t part = card / Album::cardsInSet * parts.Count() / album.sets.size();
    return parts[part][card % Album::cardsInSet].Int();
}

bool AlbumPacks::Happens(int percent) const
{
    return m_world.random.Next(100) < percent;
}

int AlbumPacks::Choose(const Json& chances, int highest) const
{
    int sum = 0;
    // Only keys up to the highest count, so the chances need not add up to 100. With 50, 30 and 20
    // for the keys 1 to 3 and a highest of 2, the sum is 80; a draw of 60 leaves 10 after the
    // first key and falls below zero at the second, which is returned.
    for (const auto& [key, chance] : chances.Members())
        sum += std::stoi(key) <= highest ? chance.Int() : 0;
    int left = m_world.random.Next(sum);
    for (const auto& [key, chance] : chances.Members())
        if (std::stoi(key) <= highest && (left -= chance.Int()) < 0)
            return std::stoi(key);
    return highest;
}

int AlbumPacks::RarityUpTo(int highest) const
{
    return Choose(m_data["chancesOfRarity"], highest);
}

int AlbumPacks::BestRarityOf(const Json& pack) const
{
    const int best = pack["cMRy"].Int();
    // Only packs of the rarity just below an ace can hold one. The pack's own "aces" goes before
    // the data's percentage.
    return best == ace - 1 && Happens(pack["aces"].Int(m_data["percentOfAces"].Int())) ? ace : best;
}

size_t AlbumPacks::Draw(const Album& album, int rarity) const
{
    std::vector<size_t> all;
    std::vector<size_t> missing;
    for (size_t card = 0; card < album.cards.size(); ++card) {
        if (RarityOf(album, card) != rarity)
            continue;
        all.push_back(card);
        if (!album.Has(card))
            missing.push_back(card);
    }
    // The descent ends at 1 at the latest: the first set always belongs to the first part, whose
    // list must contain a 1.
    if (all.empty()) // An album of few sets has no aces.
        return Draw(album, rarity - 1);
    const bool prefersMissing = Happens(m_data["percentOfMissingCards"].Int());
    const auto& from = prefersMissing && !missing.empty() ? missing : all;
    return from[size_t(m_world.random.Next(int(from.size())))];
}

Json AlbumPacks::DescribeTables(const Player& player) const
{
    Json tables = Json::Array();
    for (const Json& table : m_data["tables"]) {
        Json rarities = Json::Array();
        for (const auto& [rarity, chance] : table["packs"].Members())
            rarities.Add(std::stoi(rarity));
        if (m_boosters.IsOn(player, "wild"))
            rarities.Add(firstWildCard);
        tables.Add(Json::Object({{"dFr", Json::Object({{"min", table["min"]}, {"max", table["max"]}})},
                                 {"gRs", rarities},
                                 {"nGp", GuaranteedPacks(player, table)},
                                 {"hCb", int(m_boosters.IsOn(player, "cards"))},
                                 {"rMb", int(m_boosters.IsOn(player, "rarity"))},
                                 {"rBt", m_boosters.IsOn(player, "ace") ? Json(ace) : table["boost"]}}));
    }
    return tables;
}

int AlbumPacks::GuaranteedPacks(const Player& player, const Json& table) const
{
    return table["guaranteed"].Int() + int(m_boosters.IsOn(player, "guaranteed"));
}

Json AlbumPacks::DrawMatchPacks(Player& player, int64_t buyIn) const
{
    Json packs = Json::Array();
    // The first table whose maximum covers the buy-in is taken, so the data must list them by
    // rising maximum. A buy-in above the last one brings no packs.
    const auto table =
        std::ranges::find_if(m_data["tables"], [&](const Json& each) { return buyIn <= each["max"].Long(); });
    if (table == m_data["tables"].end())
        return packs;
    const Service* bingo = m_world.Feature("bingo");
    const bool bringsBalls = bingo && bingo->IsOpenTo(player);
    int left = GuaranteedPacks(player, *table);
    // The percentage counts only where no pack is guaranteed, and then brings a single one.
    left += left == 0 && Happens((*table)["percent"].Int());
    // The first pack appears at turn 4 or 5 and each further one a turn or two later, for example
    // at 4, 6 and 7, so no two share a turn.
    for (int turn = firstPackTurn + m_world.random.Next(2); left > 0;
         --left, turn += 1 + m_world.random.Next(2)) {
        const bool isWildCard =
            m_boosters.IsOn(player, "wild") && Happens(m_data["percentOfWildCards"].Int());
        const int rarity = isWildCard ? lowestWildCard : Choose((*table)["packs"]);
        // The booster lifts a drawn 3 to 4 and notes the step in "rMb", while "shownAs" and the
        // balls below still go by the 3. It stops short of aces.
        const int mania = !isWildCard && m_boosters.IsOn(player, "rarity") && rarity < ace - 1;
        Json pack = Json::Object({{"gTe", "K"}, {"cMRy", rarity + mania}, {"rMb", mania}});
        if (isWildCard)
            pack.Set("iJr", 1);
        else if (m_boosters.IsOn(player, "cards"))
            pack.Set("nCb", m_data["bonusCards"]);
        if (m_boosters.IsOn(player, "ace"))
            pack.Set("aces", 100);
        if (!isWildCard && bringsBalls && Happens(m_data["bingo"]["percent"].Int()))
            pack.Set("balls", m_data["bingo"]["balls"][std::to_string(rarity)]);
        packs.Add(Completed(pack)
                      .Set("id", std::stoi(Wallet::NewId(player)))
                      .Set("shownAs", isWildCard ? firstWildCard : rarity)
                      .Set("turn", turn));
    }
    return packs;
}

}
