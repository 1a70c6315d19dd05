/*
 * Lists what gems can be spent on repeatedly, and measures what that yields by letting a simulated
 * player do it. All collects the mini game and the distinct exchanges of the campaigns. CoinsFor
 * opens one of them on a day when its feature runs, grants the gems, buys until nothing more can
 * be bought, and returns the growth in wealth.
 */
#include "tools/players/GemSale.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "tools/players/TypicalPlayer.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

constexpr int exchange = 90;              // the client's number for the action
constexpr int64_t monday = 1'800'230'400; // 18 January 2027

// The first noon from which the feature runs for a whole day.
int64_t OpeningOf(const std::string& feature)
{
    // A season that ends on Tuesday at noon still admits Monday noon, but one that ends an hour
    // earlier doesn't. The search has no limit, so the feature needs a season that spans two
    // noons. Without a feature the first noon will do.
    int64_t noon = monday + 12 * hour;
    if (!feature.empty())
        for (const Seasons seasons(ReadData(feature + ".json"));
             !seasons.IsRunning(noon) || seasons.At(noon).end < noon + day;)
            noon += day;
    return noon;
}

}

std::vector<GemSale> GemSale::All()
{
    std::vector<GemSale> sales{{.feature = "miniGame"}};
    const Campaigns campaigns;
    std::set<std::string> offers; // Several zones may have the same one.
    for (const auto& [name, campaign] : campaigns.All())
        for (const auto& [id, zone] : campaign["zones"].Members())
            if (zone["acn"]["id"].Int() == exchange && offers.insert(zone["dCt"].Write()).second)
                sales.push_back({campaign["feature"].Text(), name, id});
    return sales;
}

int64_t GemSale::CoinsFor(int64_t gems, uint64_t seed) const
{
    constexpr int64_t mostTurnover = 20;
    TypicalPlayer player({.level = 20, .coins = 0, .gems = 0}, OpeningOf(feature), seed,
                         {.waitsAtGates = false, .campaigns = {campaign.empty() ? "everyday" : campaign}});
    player.Visit(); // uses up what is free
    // Measured after the visit, so that what was free doesn't count as a gain from the gems.
    const int64_t before = player.Wealth();
    player.Grant(Json::Array({Json::Object({{"gTe", "G"}, {"quy", gems}})}));

    // The last entries are the largest, and the cheapest for what they give.
    constexpr size_t mostEntries = 3;
    int64_t spent = 0;
    // Makes one purchase at most: a climb if there is no zone, otherwise the first of the entries
    // 2, 1 and 0 that succeeds. Returns false when nothing could be bought, which ends the loop
    // below.
    const auto buy = [&] {
        const int64_t owned = player.Account().gems;
        bool hasBought = zone.empty() && player.ClimbForGems();
        for (size_t entry = mostEntries; entry-- > 0 && !zone.empty() && !hasBought;)
            hasBought = player.Exchange(campaign, zone, entry);
        // A purchase that brings in more gems than it costs counts as 0, and so can't lower the
        // sum.
        spent += std::max<int64_t>(0, owned - player.Account().gems);
        return hasBought;
    };
    while (buy()) {
        player.Visit();
        // Gems that are won back get spent again, so the sum may exceed the grant. For 1000 gems,
        // more than 20,000 spent is taken as a loop without end, and the error names the largest
        // source of gems.
        if (spent > mostTurnover * gems) {
            const auto& sources = player.diary.gems;
            const auto most =
                std::ranges::max_element(sources, {}, [](const auto& source) { return source.second; });
            throw engine::Error("The gems spent on \"" + Name() +
                                "\" come back without end, most of them from " + most->first);
        }
    }
    return player.Wealth() - before;
}

}
