#include "features/framework/goods/GoodKinds.h"
#include "features/monopoly/MonopolyCommands.h"
#include "features/monopoly/MonopolyMessages.h"

namespace features::monopoly {

namespace {

CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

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

TEST(MonopolyParsersTest, ReadTheMessagesOfAGameServer)
{
    const auto coins = [](int amount) { return List({List({"C", amount})}); };
    const auto plan = MonopolyParser::ParsePlanCommand(
        MMessage("Q1", {0, 7, 100, 200, 9, List({List({"lounge"}), List({})}),
                        List({List({2, coins(500)}), List({})})}));
    EXPECT_EQ(plan.assetPaths.loungePath, "lounge");
    ASSERT_EQ(plan.goLegend.size(), 1U);
    EXPECT_EQ(GetGoodsCoinsValue(plan.goLegend[0].goods), 500);

    const auto progress = MonopolyParser::ParseProgressCommand(
        MMessage("Q4", {0,        "I",
                        "C",      6,
                        12,       1,
                        2,        coins(900),
                        List({}), 100,
                        100,      0,
                        5,        0,
                        4,        20,
                        25,       List({coins(1), coins(2)}),
                        30,       List({coins(3), List({List({"BF", 1, 55})})}),
                        1}));
    EXPECT_TRUE(progress.isTierCompleted());
    EXPECT_TRUE(progress.isGoBarFull());
    EXPECT_EQ(progress.bossRemainingHealth(), 0);
    EXPECT_EQ(progress.spinGoods.size(), 2U);
    EXPECT_EQ(progress.FindFirstTileOfType(eTileType::prison), 1);

    const auto roll = MonopolyParser::ParseMonopolyRollDiceCommand(
        MMessage("Q5", {0, 4, 9000, 11, coins(25), 60, 12, 27, 0, 5, 0, 8, 2}));
    EXPECT_EQ(std::pair(roll.newPlayerTile, roll.nextNewPlayerTile), std::pair(12, 27));
    EXPECT_EQ(GetGoodsCoinsValue(roll.goods), 25);
    EXPECT_EQ(
        GetGoodsCoinsValue(MonopolyParser::ParseCollectPrizeCommand(MMessage("Q6", {0, 1, 9, coins(7)}))), 7);
    EXPECT_EQ(MonopolyParser::ParseMonopolyGoCollectCommand(MMessage("Q7", {0, 3, List({}), 4})).goBalance,
              4);
    const auto award =
        MonopolyParser::ParseAwardItemsCommand(MMessage("Q2", {1, 2, 13, 4, 5, 6, 7, "g", 8, List({3, 14})}));
    EXPECT_EQ(award.goodsTrianglesPositions, (std::vector{3, 14}));
}

}

}
