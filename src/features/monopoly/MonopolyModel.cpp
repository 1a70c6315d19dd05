/*
 * Classifies the board's tiles by their goods and keeps the state that the views follow. Progress
 * is replaced as a whole by SetProgress, while the other setters change single values; each raises
 * its event after the values are stored.
 */
#include "features/monopoly/MonopolyModel.h"

#include "features/framework/goods/GoodKinds.h"
#include "foundation/DateUtils.h"

namespace features::monopoly {

namespace {

// Marks are matched by id. A fake good whose id is missing here, such as 53, counts as a RealGood
// tile.
constexpr std::pair<int, TileType> marks[] = {
    {50, TileType::AttackBoss}, {51, TileType::Banana}, {52, TileType::Teleport}, {54, TileType::DoublePrize},
    {55, TileType::Prison},     {56, TileType::Wheel},  {57, TileType::Go},       {59, TileType::Empty},
};

}

MonopolyTile MonopolyTile::Of(const TollgroveGoodsList& goods)
{
    if (goods.IsEmpty())
        return {};
    const auto& first = *goods.goods.front();
    if (const auto* pack = dynamic_cast<const GoodCollectiblePack*>(&first); pack && pack->maxRarity == 0)
        return {TileType::RandomPack, goods};
    const auto* mark = std::ranges::find(marks, first.id, &std::pair<int, TileType>::first);
    // The id alone isn't enough, because a real good may have the same number. A fake good with id
    // 55 is a prison, any other kind with id 55 a RealGood.
    if (first.TypeCode() == GoodFake::goodsCode && mark != std::end(marks))
        return {mark->second, goods};
    return {TileType::RealGood, goods};
}

bool MonopolyProgressModel::IsInPrison() const
{
    return DateUtils::UnixTimestamp() < prisonEndDate;
}

bool MonopolyProgressModel::IsDoublePrizeActive() const
{
    return DateUtils::UnixTimestamp() < doublePrizeEndDate;
}

const MonopolyTile& MonopolyProgressModel::Tile(int tileId) const
{
    // Static, so that the returned reference stays valid when the board is empty. Otherwise ids
    // outside the board give its nearest end: -3 gives the first tile.
    static const MonopolyTile none;
    return tiles.empty() ? none : tiles[size_t(std::clamp(tileId, 0, int(tiles.size()) - 1))];
}

int MonopolyProgressModel::FindFirstTileOfType(TileType type) const
{
    const auto found = std::ranges::find(tiles, type, &MonopolyTile::type);
    return found == tiles.end() ? -1 : int(found - tiles.begin());
}

void MonopolyModel::SetProgress(const MonopolyProgressModel& progress)
{
    static_cast<MonopolyProgressModel&>(*this) = progress;
    OnPlanChanged.Raise();
}

void MonopolyModel::CompletePlan()
{
    tierState = awarded;
    planState = completed;
    OnPlanChanged.Raise();
}

void MonopolyModel::SetDice(int amount, int onTheirWay)
{
    diceAmount = std::max(0, amount);
    // Uses the amount just stored as its limit, so the order matters: SetDice(5, 8) leaves 5 on
    // their way, and SetDice(-1, 2) leaves 0 of both.
    diceOnTheirWay = std::clamp(onTheirWay, 0, diceAmount);
    OnDicesAmountChanged.Raise();
}

void MonopolyModel::SetGems(int64_t amount)
{
    gemBalance = amount;
    OnGemBalanceChange.Raise(amount); // The header may show another one.
}

void MonopolyModel::SetGoBalance(int amount)
{
    goBalance = amount;
    OnGoBarFillChanged.Raise();
}

}
