#include "features/framework/goods/GoodKinds.h"
#include "features/monopoly/MonopolyCommands.h"

namespace features::monopoly {

namespace {

TEST(MonopolyParsersTest, TellTheTypeOfATile)
{
    const std::pair<const char*, eTileType> tiles[] = {
        {R"({"gTe": "BF", "id": 50, "quy": 1})", eTileType::attackBoss},
        {R"({"gTe": "BF", "id": 59, "quy": 1})", eTileType::empty},
        {R"({"gTe": "BF", "id": 58, "quy": 1})", eTileType::realGood},
        {R"({"gTe": "K", "cMRy": 0, "quy": 1})", eTileType::randomPack},
        {R"({"gTe": "K", "cMRy": 3, "quy": 1})", eTileType::realGood},
        {R"({"gTe": "??", "quy": 1})", eTileType::empty},
        {R"({"gTe": "C", "quy": 100})", eTileType::realGood},
    };
    Json board = Json::Array();
    for (const auto& tile : tiles)
        board.Add(Json::Object({{"monopolyTile", Json::Parse(tile.first)}}));
    const auto progress =
        MonopolyCommands::GetUserPlanProgress(1).Read(Json::Object({{"gBd", board}, {"pTLn", 90}}));
    for (size_t i = 0; i < std::size(tiles); ++i)
        EXPECT_EQ(progress.tiles.at(i).type, tiles[i].second) << tiles[i].first;
    EXPECT_EQ(progress.playerCurrentTile, 6);
    EXPECT_EQ(progress.Tile(-3).type, eTileType::attackBoss);
    EXPECT_THROW(MonopolyCommands::GetUserPlanProgress(1).Read(Json::Parse(R"({"gBd": []})")), Error);
}

TEST(MonopolyParsersTest, SortTheChestsByTheirRarity)
{
    const auto plan = MonopolyCommands::GetActivePlan(1).Read(
        Json::Parse(R"({"pId": 4, "chs": {"a": {"rarity": 3}, "b": {"rarity": 1}, "c": {"rarity": 2}}})"));
    EXPECT_EQ(plan.goLegend.at(0).chestRarity, 1);
    EXPECT_EQ(plan.goLegend.at(2).chestRarity, 3);
}

}

}
