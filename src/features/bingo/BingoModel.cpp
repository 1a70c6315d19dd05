/*
 * Maps goods to the names of boosters and back through one table, finds the next card to collect,
 * and writes the change of a card into its record. ApplyTo indexes the lists of the card without
 * checking, so KeepOnly has to run on the update first, with the same card. A bomb's end is
 * compared with the clock at each call, so nothing has to switch it off.
 */
#include "features/bingo/BingoModel.h"

#include "engine/core/Clock.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::bingo {

namespace {

struct BoosterName {
    std::string_view type;
    int id;
    std::string_view name;
};

// GoodFake has two rows, so a type and an id are only unique together.
constexpr BoosterName boosterNames[] = {
    {GoodBingoBooster::goodsCode, GoodBingoBooster::boosterBlockBreakerId, BingoGoodsExtension::blockBreaker},
    {GoodBingoBooster::goodsCode, GoodBingoBooster::boosterMagnetId, BingoGoodsExtension::magnet},
    {GoodBingoBooster::goodsCode, GoodBingoBooster::boosterJokerId, BingoGoodsExtension::joker},
    {GoodBingoItem::goodsCode, 0, "bingoItem"},
    {GoodFake::goodsCode, 107, BingoGoodsExtension::crate},
    {GoodFake::goodsCode, 108, "daube"},
};

}

// --- goods

std::string BingoGoodsExtension::ResolveBooster(std::string_view type, int id)
{
    for (const BoosterName& booster : boosterNames)
        if (booster.type == type && booster.id == id)
            return std::string(booster.name);
    return {};
}

std::string BingoGoodsExtension::ResolveBooster(const TollgroveGoodsList& goods)
{
    return goods.IsEmpty() ? "" : ResolveBooster(goods.goods[0]->TypeCode(), goods.goods[0]->id);
}

int BingoGoodsExtension::ResolveBoosterData(std::string_view name)
{
    // The row for bingoItem has id 0 too, so a result of 0 doesn't tell it from an unknown name.
    const auto found = std::ranges::find(boosterNames, name, &BoosterName::name);
    return found == std::end(boosterNames) ? 0 : found->id;
}

std::string BingoGoodsExtension::ResolveGoodsAssetKey(const TollgroveGoodsList& goods)
{
    if (goods.IsEmpty())
        return {};
    // Fake goods with id 107 give "booster_crate"; an id without a row gives just "booster_".
    const bool isFake = goods.goods[0]->TypeCode() == GoodFake::goodsCode;
    return isFake ? "booster_" + ResolveBooster(goods) : goods.goods[0]->GoodName();
}

// --- the season

bool BombedTile::IsActive() const
{
    return Clock::UnixSeconds() < endDate;
}

std::optional<int> BingoProgressModel::NextCompletedTierIndex() const
{
    // The lowest index wins: with the states A, C, C the result is 1.
    const auto found = std::ranges::find(tiers, completed, &BingoTierModel::state);
    return found == tiers.end() ? std::nullopt : std::optional(int(found - tiers.begin()));
}

// --- changes of a card

void TierUpdateDataModel::KeepOnly(const BingoTierModel& tier)
{
    const auto isWrong = [&](int tile) {
        if (!tier.HasTile(tile))
            TollgroveLogger::ErrorFormat("bingo: card {0} has no tile {1}", tierIndex, tile);
        return !tier.HasTile(tile);
    };
    const auto isOnNoTile = [&](const BombedTile& bomb) { return isWrong(bomb.index); };
    std::erase_if(daubedTiles, isWrong);
    std::erase_if(meltedTiles, isWrong);
    std::erase_if(bombTiles, isOnNoTile);
    std::erase_if(explodedBombs, isOnNoTile);
    std::erase_if(crateTiles, [&](const auto& crate) { return isWrong(crate.first); });
}

// A new bomb or crate on a tile that was just daubed stays.
void TierUpdateDataModel::ApplyTo(BingoTierModel& tier) const
{
    tier.state = state;
    tier.currentBingos = currentBingos;
    // The loop over the daubed tiles clears crates and bombs, so the new ones are written after
    // it; the other way round they would be lost at once.
    for (const int tile : meltedTiles)
        tier.blockedTiles[size_t(tile)] = false;
    for (const int tile : daubedTiles) {
        tier.markedTiles[size_t(tile)] = true;
        tier.blockedTiles[size_t(tile)] = false; // a joker marks through ice
        // Only this end of the link is cut; the partner keeps its entry unless it is daubed too.
        tier.magnetizedTiles[size_t(tile)] = noTile;
        tier.cratedTiles[size_t(tile)] = {};
        tier.bombedTiles[size_t(tile)].reset();
    }
    for (const BombedTile& bomb : bombTiles)
        tier.bombedTiles[size_t(bomb.index)] = bomb;
    for (const auto& [tile, goods] : crateTiles)
        tier.cratedTiles[size_t(tile)] = goods;
}

}
