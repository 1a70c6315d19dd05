#include "rummy/featureHost/GoodsConversion.h"

#include "common/goods/GoodsListView.h"
#include "features/framework/goods/GoodKinds.h"
#include "rummy/featureHost/FeatureTables.h"

namespace rummy {

namespace {

constexpr int64_t mostVouchers = 1000; // of one good

int32_t Clamped(int64_t quantity)
{
    return int32_t(std::clamp<int64_t>(quantity, 0, std::numeric_limits<int32_t>::max()));
}

// Gems have two codes in the features.
std::string_view CodeOf(const features::TollgroveGood& good)
{
    return dynamic_cast<const features::GoodGem*>(&good) ? features::GoodGem::CODE : good.TypeCode();
}

// Converts the goods of one class, and of those derived from it.
template <class Good, class Entry, class Convert>
void ConvertKind(const features::TollgroveGoodsList& goods, std::vector<Entry>& entries, Convert convert)
{
    for (const auto& each : goods.Goods)
        if (const auto* good = dynamic_cast<const Good*>(each.get()))
            entries.push_back(convert(*good));
}

PackModel ToPack(const features::GoodCollectiblePack& pack)
{
    return {.quantity = Clamped(pack.Quantity),
            .numCardInPack = pack.NumCardInPack,
            .maxRarity = pack.MaxRarity,
            .maxRarityNumCards = pack.MaxRarityNumCards,
            .albumId = pack.AlbumId,
            .packId = pack.PackId,
            .numberOfBonusCards = pack.NumberOfBonusCards,
            .rarityManiaBonus = pack.RarityManiaBonus,
            .isJoker = pack.IsJoker};
}

CardDeckModel ToDeck(const features::GoodCardDeckSkin& deck)
{
    return {.ID = std::to_string(deck.ID),
            .BundleAddress = deck.BundleAddress,
            .GoodsViewAddr = deck.GoodsViewAddr,
            .InventoryViewAddr = deck.InventoryViewAddr,
            .InventoryTitleAddr = deck.InventoryTitleAddr,
            .BackPlayerCards = deck.BackPlayerCards,
            .Name = deck.Name};
}

VouchersGroup ToVouchers(const features::GoodVoucher& good)
{
    VouchersGroup group;
    group.m_vouchersValue = good.EntryCost;
    group.m_voucherType = good.VoucherType;
    group.m_tableFilterData =
        std::make_shared<RummyTableFilterData>(GetRummyTableFilterData(good.TableFilterData));
    for (int64_t i = 0; i < std::min(good.Quantity, mostVouchers); ++i)
        group.AddVoucher({std::to_string(good.ID), good.ExpiryDateTime, good.EntryCost});
    return group;
}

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
    const auto quantity = [](const auto& good) { return good.Quantity; };
    ConvertKind<features::GoodCoins>(goods, result.m_coins, quantity);
    ConvertKind<features::GoodAdditionalCoins>(goods, result.m_additionalCoins, [](const auto& good) {
        AdditionalCoins coins(AdditionalCoins::ACType::None, 0, 0, good.Quantity);
        coins.SetIsValueSet(true);
        return coins;
    });
    ConvertKind<features::GoodAvatarItem>(goods, result.m_inventoryItems,
                                          [](const auto& item) { return item.ID; });
    ConvertKind<features::GoodCardDeckSkin>(goods, result.m_decks, ToDeck);
    ConvertKind<features::GoodCollectiblePack>(goods, result.m_packs, ToPack);
    ConvertKind<features::GoodFake>(goods, result.m_fakeGoods, [](const auto& good) {
        return FakeGoods{std::to_string(good.ID), Clamped(good.Quantity), {}, {}, {}};
    });
    ConvertVouchers(goods, result.m_vouchers);
    for (const auto& good : goods.Goods)
        result.AddCounted(CodeOf(*good), good->ID, good->Quantity);
    return result;
}

features::TollgroveGoodsList InUsualOrder(features::TollgroveGoodsList goods)
{
    const auto place = [order = GoodsListView::DefaultOrder()](const features::GoodPointer& good) {
        const auto kinds = GetImsGoodsFromTollgrove({.Goods = {good}}).GetGoodsTypeList();
        const auto own = std::ranges::find_if(kinds, [](const auto& kind) { return kind.second > 0; });
        const auto type = own == kinds.end() ? GoodsListType::CoinsGood : own->first;
        return std::ranges::find(order, type) - order.begin();
    };
    std::ranges::stable_sort(goods.Goods, {}, place);
    return goods;
}

}
