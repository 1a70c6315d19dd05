#include "features/framework/goods/TileTypes.h"

#include "engine/data/Collections.h"
#include "features/framework/goods/GoodKinds.h"

#include <map>

namespace features::framework {

std::string TileTypes::GetTileType(const TollgroveGoodsList& goodList)
{
    const TollgroveGood* good = goodList.IsEmpty() ? nullptr : goodList.Goods.front().get();
    if (dynamic_cast<const GoodFake*>(good))
        return good->GoodName();
    if (dynamic_cast<const GoodBag*>(good))
        return std::string(GOOD_CHEST);
    const auto* pack = dynamic_cast<const GoodCollectiblePack*>(good);
    return std::string(pack && pack->MaxRarity == 0 ? RANDOM_PACK : REAL_GOOD);
}

std::string_view TileTypes::GetMovementType(std::string_view tileType)
{
    constexpr std::string_view movements[] = {BANANA, TELEPORT, JUMPER, SNAKE, LADDER, ONE_WAY_TELEPORT};
    const auto found = std::ranges::find(movements, tileType);
    return found != std::end(movements) ? *found : REGULAR_MOVEMENT;
}

std::string_view TileTypes::OfFakeGood(int id)
{
    static const std::map<int, std::string_view> types{
        {50, BOSS_ATTACK}, {51, BANANA},      {52, TELEPORT},         {54, DOUBLE_PRIZE}, {55, PRISON},
        {56, SPIN},        {57, GO_TILE},     {58, GO_ITEM},          {59, EMPTY},        {113, SNAKE},
        {114, LADDER},     {115, DICE_MANIA}, {116, EXCLUSIVE_STAGE}, {117, JUMPER},      {118, RANDOM_GOOD},
        {119, START},      {120, END},        {121, ONE_WAY_TELEPORT}};
    return engine::data::GetOrDefault(types, id);
}

}
