/*
 * Derives a board tile's type from the class of its first good, and the way a character moves on
 * from that type. The result of GetTileType can be passed straight to GetMovementType, which
 * treats a type outside its short list as regular movement.
 */
#include "features/framework/goods/TileTypes.h"

#include "engine/data/Collections.h"
#include "features/framework/goods/GoodKinds.h"

#include <map>

namespace features::framework {

std::string TileTypes::GetTileType(const TollgroveGoodsList& goodList)
{
    // An empty list gives a null pointer. Each dynamic_cast below then yields null, so the tile
    // ends up as realGood.
    const TollgroveGood* good = goodList.IsEmpty() ? nullptr : goodList.goods.front().get();
    if (dynamic_cast<const GoodFake*>(good))
        return good->GoodName();
    if (dynamic_cast<const GoodBag*>(good))
        return std::string(goodChest);
    // A pack with a maxRarity of 0 is a randomPack, while one with 3 is a realGood like other
    // prizes.
    const auto* pack = dynamic_cast<const GoodCollectiblePack*>(good);
    return std::string(pack && pack->maxRarity == 0 ? randomPack : realGood);
}

std::string_view TileTypes::GetMovementType(std::string_view tileType)
{
    constexpr std::string_view movements[] = {banana, teleport, jumper, snake, ladder, oneWayTeleport};
    const auto found = std::ranges::find(movements, tileType);
    // Returns the matching constant and not the argument, so the view stays valid after the
    // caller's text is gone.
    return found != std::end(movements) ? *found : regularMovement;
}

std::string_view TileTypes::OfFakeGood(int id)
{
    static const std::map<int, std::string_view> types{
        {50, bossAttack}, {51, banana},     {52, teleport},        {54, doublePrize}, {55, prison},
        {56, spin},       {57, goTile},     {58, goItem},          {59, empty},       {113, snake},
        {114, ladder},    {115, diceMania}, {116, exclusiveStage}, {117, jumper},     {118, randomGood},
        {119, start},     {120, end},       {121, oneWayTeleport}};
    return engine::data::GetOrDefault(types, id);
}

}
