/*
 * Feeds replies straight to the readers of the monopoly commands, without sending anything. The
 * tests fix how tiles, wheel slices and chests are told apart and in which order they end up.
 */
#include "features/framework/goods/GoodKinds.h"
#include "features/monopoly/MonopolyCommands.h"

namespace features::monopoly {

namespace {

TEST(MonopolyParsersTest, TellTheTypeOfATile)
{
    // The type code alone does not decide: for "BF" the id does, and for "K" a cMRy of 0 makes a
    // random pack while 3 makes a real good.
    const std::pair<const char*, TileType> tiles[] = {
        {R"({"gTe": "BF", "id": 50, "quy": 1})", TileType::AttackBoss},
        {R"({"gTe": "BF", "id": 59, "quy": 1})", TileType::Empty},
        {R"({"gTe": "BF", "id": 58, "quy": 1})", TileType::RealGood},
        {R"({"gTe": "K", "cMRy": 0, "quy": 1})", TileType::RandomPack},
        {R"({"gTe": "K", "cMRy": 3, "quy": 1})", TileType::RealGood},
        {R"({"gTe": "??", "quy": 1})", TileType::Empty},
        {R"({"gTe": "C", "quy": 100})", TileType::RealGood},
    };
    Json board = Json::Array();
    for (const auto& tile : tiles)
        board.Add(Json::Object({{"monopolyTile", Json::Parse(tile.first)}}));
    const auto progress =
        MonopolyCommands::GetUserPlanProgress(1).read(Json::Object({{"gBd", board}, {"pTLn", 90}}));
    for (size_t i = 0; i < std::size(tiles); ++i)
        EXPECT_EQ(progress.tiles.at(i).type, tiles[i].second) << tiles[i].first;
    // Positions outside the board end at its borders. With seven tiles, 90 gives the last index,
    // 6, and -3 gives the first tile. Counting round the board would give index 4 for -3, a
    // RealGood.
    EXPECT_EQ(progress.playerCurrentTile, 6);
    EXPECT_EQ(progress.Tile(-3).type, TileType::AttackBoss);
}

TEST(MonopolyParsersTest, GiveEachSliceOfTheWheelItsPlace)
{
    const Json slices = Json::Parse(R"([{"gTe": "K", "cMRy": 1, "quy": 1}, {"gTe": "C", "quy": 100},
                                        {"gTe": "??"}, {"gTe": "K", "cMRy": 1, "quy": 1},
                                        {"gTe": "G", "quy": 5}])");
    const auto progress = MonopolyCommands::GetUserPlanProgress(1).read(Json::Object({{"sGs", slices}}));
    std::string kinds;
    for (const TollgroveGoodsList& slice : progress.spinGoods)
        kinds.append(slice.IsEmpty() ? "-" : slice.goods.front()->TypeCode());
    // The unknown slice stays as an empty one and the two equal packs are not merged, since the
    // index is the place on the wheel.
    EXPECT_EQ(kinds, "KC-KG");
}

TEST(MonopolyParsersTest, SortTheChestsByTheirRarity)
{
    const auto plan = MonopolyCommands::GetActivePlan(1).read(
        Json::Parse(R"({"pId": 4, "chs": {"a": {"rarity": 3}, "b": {"rarity": 1}, "c": {"rarity": 2}}})"));
    // The keys a, b, c carry the rarities 3, 1, 2, so the order by key would fail here.
    EXPECT_EQ(plan.goLegend.at(0).chestRarity, 1);
    EXPECT_EQ(plan.goLegend.at(2).chestRarity, 3);
}

}

}
