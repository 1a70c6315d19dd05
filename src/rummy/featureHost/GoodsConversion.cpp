/*
 * Translates a feature's goods into the lists that the game shows and credits. Each kind of good
 * is picked out by its runtime class and appended to the matching list of the result, while
 * vouchers take a second step that merges alike groups. A last pass hands every good, converted or
 * not, to the result's count by code, id and quantity. Kinds without a converter here can reach
 * the result only through that pass.
 */
#include "rummy/featureHost/GoodsConversion.h"

#include "features/framework/goods/GoodKinds.h"
#include "rummy/featureHost/FeatureTables.h"

namespace rummy {

namespace {

// One voucher object is made for each unit, so this bounds the loop in ToVouchers: a quantity of
// 5000 gives 1000 vouchers.
constexpr int64_t mostVouchers = 1000; // of one good

// Narrows without wrapping: -3 becomes 0, and 3000000000 becomes 2147483647.
int32_t Clamped(int64_t quantity)
{
    return int32_t(std::clamp<int64_t>(quantity, 0, std::numeric_limits<int32_t>::max()));
}

// Gems have two codes in the features.
std::string_view CodeOf(const features::TollgroveGood& good)
{
    // All gems are counted under the one code, whichever of the two the good itself reports.
    // Otherwise the same balance would be split between two entries.
    return dynamic_cast<const features::GoodGem*>(&good) ? features::GoodGem::goodsCode : good.TypeCode();
}

// Converts the goods of one class, and of those derived from it.
template <class Good, class Entry, class Convert>
void ConvertKind(const features::TollgroveGoodsList& goods, std::vector<Entry>& entries, Convert convert)
{
    // Appends in the order of the source list and leaves entries that are there already. A good
    // that is an instance of several converted classes lands in the list of each.
    for (const auto& each : goods.goods)
        if (const auto* good = dynamic_cast<const Good*>(each.get()))
            entries.push_back(convert(*good));
}

PackModel ToPack(const features::GoodCollectiblePack& pack)
{
    return {.quantity = Clamped(pack.quantity),
            .numCardInPack = pack.numCardInPack,
            .maxRarity = pack.maxRarity,
            .maxRarityNumCards = pack.maxRarityNumCards,
            .albumId = pack.albumId,
            .packId = pack.packId,
            .numberOfBonusCards = pack.numberOfBonusCards,
            .rarityManiaBonus = pack.rarityManiaBonus,
            .isJoker = pack.isJoker};
}

CardDeckModel ToDeck(const features::GoodCardDeckSkin& deck)
{
    return {.id = std::to_string(deck.id),
            .bundleAddress = deck.bundleAddress,
            .goodsViewAddr = deck.goodsViewAddr,
            .inventoryViewAddr = deck.inventoryViewAddr,
            .inventoryTitleAddr = deck.inventoryTitleAddr,
            .backPlayerCards = deck.backPlayerCards,
            .name = deck.name};
}

VouchersGroup ToVouchers(const features::GoodVoucher& good)
{
    VouchersGroup group;
    group.vouchersValue = good.entryCost;
    group.voucherType = good.voucherType;
    group.tableFilterData =
        std::make_shared<RummyTableFilterData>(GetRummyTableFilterData(good.tableFilterData));
    // A quantity of zero or less adds no vouchers, but the group is still returned with its value,
    // type and table filter.
    for (int64_t i = 0; i < std::min(good.quantity, mostVouchers); ++i)
        group.AddVoucher({std::to_string(good.id), good.expiryDateTime, good.entryCost});
    return group;
}

// Merges each converted group into the first one like it, or else appends it. With goods A, B and
// another A, the result has two groups, and the first holds the vouchers of both A's.
void ConvertVouchers(const features::TollgroveGoodsList& goods, std::vector<VouchersGroup>& groups)
{
    std::vector<VouchersGroup> converted;
    ConvertKind<features::GoodVoucher>(goods, converted, ToVouchers);
    for (const VouchersGroup& vouchers : converted) {
        const auto alike = [&](const VouchersGroup& group) { return group.IsAlike(vouchers); };
        if (const auto group = std::ranges::find_if(groups, alike); group != groups.end())
            group->AddVouchersGroup(vouchers);
        else
            groups.push_back(vouchers);
    }
}

}

IMSGoodsList GetImsGoodsFromTollgrove(const features::TollgroveGoodsList& goods)
{
    using AdditionalCoins = common::AdditionalCoins;
    IMSGoodsList result;
    const auto quantity = [](const auto& good) { return good.quantity; };
    ConvertKind<features::GoodCoins>(goods, result.coins, quantity);
    ConvertKind<features::GoodAdditionalCoins>(goods, result.additionalCoins, [](const auto& good) {
        AdditionalCoins coins(AdditionalCoins::ACType::None, 0, 0, good.quantity);
        coins.SetIsValueSet(true);
        return coins;
    });
    ConvertKind<features::GoodAvatarItem>(goods, result.inventoryItems,
                                          [](const auto& item) { return item.id; });
    ConvertKind<features::GoodCardDeckSkin>(goods, result.decks, ToDeck);
    ConvertKind<features::GoodCollectiblePack>(goods, result.packs, ToPack);
    ConvertKind<features::GoodFake>(goods, result.fakeGoods, [](const auto& good) {
        return FakeGoods{std::to_string(good.id), Clamped(good.quantity), {}, {}, {}};
    });
    ConvertKind<features::GoodTopicalHeart>(goods, result.topicalHearts,
                                            [](const auto& good) { return Clamped(good.quantity); });
    ConvertKind<features::GoodAdsRemoval>(goods, result.removeAds, [](const auto& good) {
        // The sign is tested before clamping, because a negative quantity stands for a permanent
        // removal and Clamped would turn it into a duration of 0.
        return good.quantity < 0 ? RemoveAds{RemoveAds::permanentDuration}
                                 : RemoveAds{Clamped(good.quantity)};
    });
    ConvertVouchers(goods, result.vouchers);
    // The quantity goes in unclamped here, unlike in the lists above that hold 32-bit numbers.
    for (const auto& good : goods.goods)
        result.AddCounted(CodeOf(*good), good->id, good->quantity);
    return result;
}

}
