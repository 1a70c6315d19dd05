/*
 * Condenses a goods list for display by joining like entries, while the list passed in stays
 * unchanged. MinimizeGoods starts from a copy and replaces its fake goods, packs and decks with
 * the results of three helpers, which keep the order of first appearance. Ad removals and boosters
 * are then folded into one entry each.
 */
#include "common/goods/IMSGoodsListUtils.h"

#include <numeric>

namespace common {

namespace {

std::vector<FakeGoods> MinimizeFakeGoods(const std::vector<FakeGoods>& source)
{
    std::vector<FakeGoods> result;
    for (const FakeGoods& goods : source) {
        const auto same = std::ranges::find(result, goods.id, &FakeGoods::id);
        // Quantities 2 and 3 of the same id end as one entry of 5, at the place of the first.
        if (same == result.end())
            result.push_back({goods.id, goods.quantity, nullptr, "", ""});
        else
            same->quantity += goods.quantity;
    }
    return result;
}

// Only the first pack of a rank is compared, so a pack of another size is always listed separately.
std::vector<PackModel> MinimizePacks(const std::vector<PackModel>& source)
{
    std::vector<PackModel> result;
    for (PackModel pack : source) {
        const auto same = std::ranges::find(result, pack.Rank(), &PackModel::Rank);
        if (same != result.end() && same->numCardInPack == pack.numCardInPack) {
            same->quantity += pack.quantity;
        } else {
            // A merged entry can stand for packs of several albums, so it carries the ids of none.
            pack.albumId = pack.packId = 0;
            result.push_back(pack);
        }
    }
    return result;
}

std::vector<CardDeckModel> MinimizeDecks(const std::vector<CardDeckModel>& source)
{
    std::vector<CardDeckModel> result;
    for (const CardDeckModel& deck : source) {
        // Decks have no quantity to add up here, so a repeated id is dropped.
        if (std::ranges::find(result, deck.id, &CardDeckModel::id) == result.end())
            result.push_back(deck);
    }
    return result;
}

}

IMSGoodsList IMSGoodsListUtils::MinimizeGoods(const IMSGoodsList& goodsList)
{
    IMSGoodsList result(goodsList);
    result.fakeGoods = MinimizeFakeGoods(goodsList.fakeGoods);
    result.packs = MinimizePacks(goodsList.packs);
    result.decks = MinimizeDecks(goodsList.decks);
    if (auto& ads = result.removeAds; !ads.empty())
        ads = {std::accumulate(ads.begin() + 1, ads.end(), ads.front())};
    // The first booster takes on the total duration, and its other fields stand for all. An empty
    // list is skipped because front() needs an element.
    if (auto& boosters = result.collectiblesBoosters; !boosters.empty()) {
        for (size_t i = 1; i < boosters.size(); ++i)
            boosters.front().duration += boosters[i].duration;
        boosters.resize(1);
    }
    result.topicalItems.clear();
    result.lootBoxes.clear();
    return result;
}

}
