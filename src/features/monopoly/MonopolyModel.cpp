#include "features/monopoly/MonopolyModel.h"

#include "features/framework/goods/GoodKinds.h"
#include "foundation/DateUtils.h"

namespace features::monopoly {

namespace {

constexpr std::pair<int, eTileType> marks[] = {
    {50, eTileType::attackBoss},  {51, eTileType::banana}, {52, eTileType::teleport},
    {54, eTileType::doublePrize}, {55, eTileType::prison}, {56, eTileType::wheel},
    {57, eTileType::go},          {59, eTileType::empty},
};

}

MonopolyTile MonopolyTile::Of(const TollgroveGoodsList& goods)
{
    if (goods.IsEmpty())
        return {};
    const auto& first = *goods.Goods.front();
    if (const auto* pack = dynamic_cast<const GoodCollectiblePack*>(&first); pack && pack->MaxRarity == 0)
        return {eTileType::randomPack, goods};
    const auto* mark = std::ranges::find(marks, first.ID, &std::pair<int, eTileType>::first);
    if (first.TypeCode() == GoodFake::CODE && mark != std::end(marks))
        return {mark->second, goods};
    return {eTileType::realGood, goods};
}

bool MonopolyProgressModel::isInPrison() const
{
    return DateUtils::UnixTimestamp() < prisonEndDate;
}

bool MonopolyProgressModel::isDoublePrizeActive() const
{
    return DateUtils::UnixTimestamp() < doublePrizeEndDate;
}

const MonopolyTile& MonopolyProgressModel::Tile(int tileId) const
{
    static const MonopolyTile none;
    return tiles.empty() ? none : tiles[size_t(std::clamp(tileId, 0, int(tiles.size()) - 1))];
}

int MonopolyProgressModel::FindFirstTileOfType(eTileType type) const
{
    const auto found = std::ranges::find(tiles, type, &MonopolyTile::type);
    return found == tiles.end() ? -1 : int(found - tiles.begin());
}

void MonopolyModel::SetProgress(const MonopolyProgressModel& progress)
{
    static_cast<MonopolyProgressModel&>(*this) = progress;
    onPlanChanged.Raise();
}

void MonopolyModel::SetDice(int amount)
{
    diceAmount = std::max(0, amount);
    onDicesAmountChanged.Raise();
}

void MonopolyModel::SetGems(int64_t amount)
{
    if (std::exchange(gemBalance, amount) != amount)
        onGemBalanceChange.Raise(amount);
}

void MonopolyModel::SetGoBalance(int amount)
{
    goBalance = amount;
    onGoBarFillChanged.Raise();
}

}
