/*
 * Finds goods sold for money that are worth less than what the store gives for the same price. The
 * appraiser reads the store's data when it is built and turns goods into coins. The functions that
 * walk the campaigns, the gift calendar and the piggy banks know nothing of values: they hand a
 * name, a price and goods to one callback, which compares the two sums and collects the names.
 */
#include "tools/players/MoneySales.h"

#include "server/Files.h"

#include <algorithm>
#include <filesystem>
#include <functional>

namespace server {

namespace {

constexpr double cent = 0.01;
constexpr int sellsPackages = 2; // the action of a zone that sells packages

// Values goods in the coins that the store would give for their price.
class Appraiser {
public:
    // What the store gives for so many dollars, in one purchase or in several.
    double StoreGives(double price) const
    {
        // Tries each package as the next purchase and recurses on what is left, so 6 dollars are
        // also tried as 5 + 1 or as six times 1. Below the cheapest price it gives 0. A package
        // has to cost more than a cent, or the rest would not shrink.
        double most = 0;
        for (const Json& package : m_packages)
            if (const double cost = package["cot"].Double(); cost <= price + cent)
                most = std::max(most, Value(package["gLt"], cost) + StoreGives(price + cent - cost));
        return most;
    }

    double Value(const Json& goods, double price) const
    {
        double sum = 0;
        for (const Json& good : goods)
            sum += ValueOfOne(good, price) * double(good["quy"].Long(1));
        return sum;
    }

private:
    double ValueOfOne(const Json& good, double price) const
    {
        const std::string type = good["gTe"].Text();
        if (type == "C")
            return 1;
        if (type == "V")
            return good["vae"].Double();
        if (type == "G")
            return CoinsForGem(price);
        if (type == "T")
            return m_gemsForClimb * CoinsForGem(price);
        if (type == "MR" || type == "PR")
            return m_gemsForRoll * CoinsForGem(price);
        if (type == "K")
            return CoinsForPack(good["cMRy"].Int());
        return type == "I" || type == "CD" ? m_coinsForLook : 0;
    }

    // The store sells gems at the same prices as its packages of coins, of which some bring gems too.
    double CoinsForGem(double price) const
    {
        // Stops at the dearest package within the price, so packages must go up in price and the
        // gem offers must follow the same order. With packages at 1, 5 and 10 dollars, 7 dollars
        // lead to the second.
        size_t package = 0;
        while (package + 1 < m_packages.Count() && m_packages[package + 1]["cot"].Double() <= price + cent)
            ++package;
        // A package and a gem offer of equal price are taken as equal in worth. If the package
        // holds 1000 coins and 10 gems and the offer 60 gems, a gem is worth 1000 / (60 - 10) = 20
        // coins. Gems are subtracted, not valued, since valuing them would lead back here without
        // end.
        double coins = 0;
        double gems = m_gems[package]["gLt"][0]["quy"].Double();
        for (const Json& good : m_packages[package]["gLt"])
            if (good["gTe"].Text() == "G")
                gems -= good["quy"].Double();
            else
                coins += Value(Json::Array({good}), price);
        return coins / gems;
    }

    // The offers of packs are the only price that they have.
    double CoinsForPack(int rarity) const
    {
        // The last offer of no higher rarity wins, so the offers must go up in rarity; a pack
        // below them all takes the price of the first. At 1000 coins a dollar, 3 dollars for 2
        // packs make 1500 coins a pack.
        double coins = 0;
        for (const Json& offer : m_packs)
            if (coins == 0 || offer["gLt"][0]["cMRy"].Int() <= rarity)
                coins = offer["cot"].Double() * m_coinsForLook / offer["gLt"][0]["quy"].Double();
        return coins;
    }

    static Json ContentOf(const char* campaign)
    {
        return ReadData("campaigns/" + std::string(campaign) + ".json")["zones"][campaign]["dCt"]["cot"];
    }

    const Json m_store = ReadData("store.json");
    const Json m_packages = m_store["bPe"]["pks"];
    const Json m_gems = m_store["iZMp"]["gems"]["dCt"]["cot"];
    const Json m_packs = ContentOf("album-packs");
    const double m_coinsForLook = m_packages[0]["gLt"][0]["quy"].Double(); // an avatar item costs a dollar
    const double m_gemsForClimb = ReadData("miniGame.json")["entryGems"].Double();
    const double m_gemsForRoll = ContentOf("village-dice")[0]["cGLt"][0]["quy"].Double() /
                                 ContentOf("village-dice")[0]["gLt"][0]["quy"].Double();
};

using Check = std::function<void(const std::string& name, double price, const Json& goods)>;

void CheckCampaigns(const Check& check)
{
    for (const auto& file : std::filesystem::directory_iterator(ServerFolder() + "/data/campaigns")) {
        const Json campaign = Json::Parse(ReadFile(file.path().string()));
        for (const auto& [id, zone] : campaign["zones"].Members()) {
            if (zone["acn"]["id"].Int() != sellsPackages)
                continue;
            for (const Json& entry : zone["dCt"]["cot"]) {
                const double price = entry["cot"].Double();
                // Each possible draw is checked by itself, so one poor draw is enough to list the
                // zone, and a zone can be listed more than once.
                for (const Json& draw : entry["gSLt"])
                    check(id, price, draw);
                if (entry["gds"])
                    check(id, price, Json::Array({Json::Object({{"gTe", "C"}, {"quy", entry["gds"]}})}));
                else if (!entry["gLt"].IsEmpty())
                    check(id, price, entry["gLt"]);
            }
        }
    }
}

void CheckGiftCalendar(const Check& check)
{
    const Json zones = ReadData("campaigns/calendar.json")["zones"];
    Json week = Json::Array();
    for (const Json& gift : zones["calendar-gifts"]["dCt"]["cot"])
        for (const Json& good : gift["gLt"])
            week.Add(good);
    check("the gift calendar", zones["calendar-offer"]["dCt"]["cot"][0]["cot"].Double(), week);
}

// Their price stays while they fill.
void CheckPiggyBanks(const Check& check)
{
    const Json piggy = ReadData("piggy.json");
    for (const Json& offer : piggy["offers"])
        check("the empty piggy bank from level " + offer["fromLevel"].Text(piggy["level"].Text()),
              offer["price"].Double(),
              Json::Array({Json::Object({{"gTe", "C"}, {"quy", offer["initialCoins"]}})}));
}

}

std::string PoorSales()
{
    const Appraiser appraiser;
    std::string poor;
    const Check check = [&](const std::string& name, double price, const Json& goods) {
        // Packs of cards have no other price than that of their offer.
        const bool isComparable =
            std::ranges::any_of(goods, [](const Json& good) { return good["gTe"].Text() != "K"; });
        // Goods that are all packs, or no goods at all, are passed over. The cent is a hundredth
        // of a coin here and absorbs rounding.
        if (isComparable && appraiser.Value(goods, price) < appraiser.StoreGives(price) - cent)
            poor += " " + name + ",";
    };
    CheckCampaigns(check);
    CheckGiftCalendar(check);
    CheckPiggyBanks(check);
    return poor;
}

}
