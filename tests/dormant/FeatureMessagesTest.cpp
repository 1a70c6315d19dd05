// The feature games over the game socket, which no server offers.
#include "dormant/features/bingo/BingoMessages.h"
#include "dormant/features/monopoly/MonopolyMessages.h"
#include "dormant/features/picker/PickerMessages.h"
#include "dormant/features/race/RaceMessages.h"
#include "features/bingo/BingoRestParser.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/monopoly/MonopolyCommands.h"
#include "features/picker/PickerCommands.h"
#include "features/race/RaceRestComms.h"

namespace features {

namespace {

// Builds a nested parameter, so that the messages below can be written in the shape they have on
// the wire. An empty list stands for an entry without content.
CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

}

namespace bingo {

TEST(BingoMessages, AreRead)
{
    // One good is type, quantity and id, in this order; the parsers expect lists of them.
    const auto good = [&](const char* type, int quantity, int id) { return List({type, quantity, id}); };
    const auto gems = List({good("G", 7, 0)});
    // Tile 2, the pattern of tiles 1 and 3, then 30 seconds left, which the parser turns into an
    // end date by adding the current time.
    const auto bomb = List({2, List({1, 3}), 30, 1});
    // The card has four tiles. Marked tile 9 lies beyond them and must be ignored, and the bomb
    // entry "x" is malformed, yet neither may stop the rest from being read.
    const auto card =
        List({"I", 1, 3, List({5, 6, 7, 8}), List({0, 9}), List({}), List({1}), List({List({List({0, 3})})}),
              List({bomb, List({"x"})}), List({List({1, gems})}), gems});
    const auto mini = List({List({4, 5}), List({1}), List({good("BB", 1, 3)})});

    const auto progress = BingoParser::ParseProgressCommand(
        MMessage("H2", {0, "I", 20, 9, 1, 5, 2, List({card}), List({mini, List({}), mini}), 3, 24,
                        List({good("BB", 2, 2), good("BF", 1, 107)}), List({good("BB", 4, 1)})}));
    const BingoTierModel& tier = progress.tiers.at(0);
    EXPECT_EQ(tier.markedTiles, (std::vector{true, false, false, false}));
    // The pair 0 and 3 is stored in both directions: tile 0 points to 3 and tile 3 to 0, while the
    // others hold noTile.
    EXPECT_EQ(tier.magnetizedTiles, (std::vector{3, noTile, noTile, 0}));
    EXPECT_EQ(tier.bombedTiles.at(2)->endDate, Clock::UnixSeconds() + 30);
    EXPECT_EQ(tier.cratedTiles.at(1).goods.size(), 1u);
    // Mini tiers are keyed by their place in the message. The empty middle entry is left out
    // without moving its successor, so two remain and the last keeps key 2.
    EXPECT_EQ(progress.miniTiers.size(), 2u);
    EXPECT_TRUE(progress.miniTiers.at(2).markedTiles[1]);
    // The message contains neither "magnet" nor "crate"; the parser translates its codes into
    // these names.
    EXPECT_EQ(progress.duplicationBar.currentBooster, "magnet");
    EXPECT_EQ(progress.duplicationBar.nextBooster, "crate");
    EXPECT_TRUE(progress.completedFtue);

    const auto update =
        List({"C", 3, List({0}), List({1}), List({bomb}), List({List({3, gems})}), List({}), List({bomb})});
    const auto draw = BingoParser::ParseDrawBallCommand(
        MMessage("H3", {0, 8, List({5, 70}), List({update}), List({List({List({1})})}),
                        List({List({}), mini}), 1, 4, 24}));
    EXPECT_EQ(draw.tierUpdates.at(0).state, "C");
    EXPECT_EQ(draw.tierUpdates[0].explodedBombs.at(0).pattern, (std::vector{1, 3}));
    EXPECT_TRUE(draw.tierUpdates[0].crateTiles.contains(3));
    EXPECT_EQ(draw.miniTierUpdates, (std::vector<std::vector<int>>{{1}}));
    // The new mini tier keeps its place here too: entry 0 is empty, so the one that was sent has
    // key 1.
    EXPECT_TRUE(draw.newMiniTiers.contains(1));
    EXPECT_FALSE(draw.boostersInventory);

    // A magnet joins exactly two tiles, hence the array of fixed size.
    EXPECT_EQ(BingoParser::ParseUseMagnetBoosterCommand(MMessage("H7", {0, 2, List({7, 11}), 1})).tileIndexes,
              (std::array{7, 11}));
    // The tier index 2 stands beside the update in the message, not inside it, so the parser has
    // to copy it into the update's data.
    EXPECT_EQ(BingoParser::ParseUseJokerBoosterCommand(MMessage("H8", {0, 2, 0, update, 5}))
                  .tierUpdateData.tierIndex,
              2);
    // This message names no tier, and noTile serves as the mark for that.
    EXPECT_EQ(BingoParser::ParseBingoPlanCollectionCommand(MMessage("H5", {0, gems})).tierIndex, noTile);
}

}

namespace monopoly {

TEST(MonopolyMessages, AreRead)
{
    const auto coins = [](int amount) { return List({List({"C", amount})}); };
    // The numbers in these messages mostly differ from one another, so that a field read from the
    // wrong position shows up. Keep them distinct when you change a message.
    const auto plan = MonopolyParser::ParsePlanCommand(
        MMessage("Q1", {0, 7, 100, 200, 9, List({List({"lounge"}), List({})}),
                        List({List({2, coins(500)}), List({})})}));
    EXPECT_EQ(plan.assetPaths.loungePath, "lounge");
    // The empty second entry of the legend is dropped. ASSERT stops the test here, as the next
    // line would index an empty vector otherwise.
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
    EXPECT_TRUE(progress.IsTierCompleted());
    EXPECT_TRUE(progress.IsGoBarFull());
    EXPECT_EQ(progress.BossRemainingHealth(), 0);
    EXPECT_EQ(progress.spinGoods.size(), 2U);
    // Tiles count from 0. The only "BF" good of the message stands second in its list, which fits
    // the expected index 1.
    EXPECT_EQ(progress.FindFirstTileOfType(TileType::Prison), 1);

    const auto roll = MonopolyParser::ParseMonopolyRollDiceCommand(
        MMessage("Q5", {0, 4, 9000, 11, coins(25), 60, 12, 27, 0, 5, 0, 8, 2}));
    EXPECT_EQ(std::pair(roll.newPlayerTile, roll.nextNewPlayerTile), std::pair(12, 27));
    EXPECT_EQ(GetGoodsCoinsValue(roll.goods), 25);
    EXPECT_EQ(GetGoodsCoinsValue(
                  MonopolyParser::ParseCollectPrizeCommand(MMessage("Q6", {0, 1, 9, coins(7)})).goods),
              7);
    EXPECT_EQ(MonopolyParser::ParseMonopolyGoCollectCommand(MMessage("Q7", {0, 3, List({}), 4})).goBalance,
              4);
    const auto award =
        MonopolyParser::ParseAwardItemsCommand(MMessage("Q2", {1, 2, 13, 4, 5, 6, 7, "g", 8, List({3, 14})}));
    EXPECT_EQ(award.goodsTrianglesPositions, (std::vector{3, 14}));
}

}

namespace picker {

TEST(PickerMessages, AreRead)
{
    const auto coins = [](int amount) { return List({List({"C", amount})}); };
    // The second entry is no list and must be skipped, so one jackpot remains, with 1 of 4 items
    // collected.
    const auto miniJackpots = List({List({32, 1, 4, coins(70)}), "?"});

    // 50 stands between the end date 200 and the postview date 300 and must not be taken for
    // either.
    const auto plan = PickerParser::ParsePlanCommand(
        MMessage("P1", {0, 7, 100, 200, 50, 300, List({List({"lounge"}), List({})})}));
    EXPECT_EQ(plan.dates.endDate, 200);
    EXPECT_EQ(plan.dates.postviewDate, 300);
    EXPECT_EQ(plan.assetPaths.loungePath, "lounge");

    const auto award = PickerParser::ParseAwardCommand(MMessage("P2", {7, 0, 16, 2, 10, 6, 0, "match"}));
    EXPECT_EQ(std::tuple(award.awardedItemsAmount, award.stageThreshold, award.gameItemsBalance),
              std::tuple(2, 10, 6));
    // The same message without its closing text must be refused; filling in a default would hide a
    // message that was cut short.
    EXPECT_THROW(PickerParser::ParseAwardCommand(MMessage("P2", {7, 0, 16, 2, 10, 6, 0})), Error);

    const auto progress = PickerParser::ParseProgressCommand(
        MMessage("P4", {0, "I", "C", 10, 6, 14, 5, 2, "session", List({3, 0}), 9, 4, miniJackpots, coins(900),
                        List({})}));
    // The number of tiers, 9, comes before the current tier, 4, which is easy to swap.
    EXPECT_EQ(
        std::tuple(progress.tierState, progress.pickersAmount, progress.currentTier, progress.tiersAmount),
        std::tuple("C", 14, 4, 9));
    EXPECT_EQ(progress.boxesState, (std::vector{3, 0}));
    ASSERT_EQ(progress.miniJackpots.size(), 1U);
    EXPECT_EQ(std::pair(progress.miniJackpots[0].currentItems, progress.miniJackpots[0].totalItems),
              std::pair(1, 4));

    const auto box = PickerParser::ParseOpenBoxCommand(
        MMessage("P6", {0, 0, 13, miniJackpots, List({}), List({0, 0}), coins(500)}));
    EXPECT_EQ(box.totalPickers, 13);
    EXPECT_EQ(GetGoodsCoinsValue(box.awardedGoods), 500);
    // The jackpots in the message carry goods of their own, but those are prizes still to be won
    // and must not appear as awarded.
    EXPECT_TRUE(box.miniJackpotAwardedGoods.IsEmpty());
    EXPECT_EQ(
        GetGoodsCoinsValue(PickerParser::ParseCollectPrizeCommand(MMessage("P7", {0, 0, 0, coins(8)})).goods),
        8);
    // Unlike most of the messages here, this one starts directly with its amount and has no
    // leading 0.
    EXPECT_EQ(PickerParser::ParseNotifyAwardedPickersCommand(MMessage("P5", {3, "session"})).amount, 3);
}

}

namespace race {

TEST(RaceMessages, AreRead)
{
    // The race takes its lounge path from the second text of the first list, "b". The second list
    // is empty, which leaves the ingame path empty as well.
    const auto plan = RaceParser::ParsePlanCommand(
        MMessage("R1", {0, 7, 100, 200, "I", 1, List({List({"a", "b"}), List({})})}));
    EXPECT_EQ(
        Format("{0} {1} {2} {3}", plan.planId, plan.raceEndDate, plan.lastEntryDate, plan.paths.loungePath),
        "7 200 0 b");
    EXPECT_EQ(plan.paths.ingamePath, "");

    const auto racer = List({"Amara", "", "{}", 4, 2, 1, List({List({"C", 500})})});
    const auto progress =
        RaceParser::ParseProgressCommand(MMessage("R4", {0, "C", 7, 300, List({racer, List({}), racer}), 5}));
    // Racers close up, unlike the mini tiers in bingo: the empty entry vanishes and the third one
    // moves to index 1.
    EXPECT_EQ(progress.racersData.size(), 2U);
    EXPECT_EQ(progress.racersData[1].balance, 4);
    EXPECT_EQ(GetGoodsCoinsValue(progress.racersData[1].goods), 500);

    const auto collection =
        RaceParser::ParseCollectCommand(MMessage("R6", {0, 9000, List({List({"C", 25})})}));
    EXPECT_EQ(collection.coinBalance, 9000);
    EXPECT_EQ(GetGoodsCoinsValue(collection.goods), 25);
    // The amount is the last value, 8; the 7 occurs twice before it and would reveal a wrong
    // position.
    EXPECT_EQ(
        RaceParser::ParseAwardCommand(MMessage("R2", {1, 2, 7, 4, 5, 6, 7, "g", 8})).awardedGameItemsAmount,
        8);
}

}

}
