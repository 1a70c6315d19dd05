/*
 * Checks how server replies become bingo models and how an update changes a card. Wrong entries
 * inside a list are left out one by one, so that the rest of the card stays usable. Tiles are
 * numbered from 0 to 24, and each test mixes valid indexes with ones outside that range.
 */
#include "features/bingo/BingoRestParser.h"

#include "engine/WorldTest.h"

namespace features::bingo {

class BingoRestParserTest : public WorldTest {
protected:
    // A card of 25 tiles with these members.
    static Json Progress(const std::string& members)
    {
        // This part ends with a comma, so the members must not be empty or begin with one.
        const std::string card =
            R"({"tSe":"I","tTs":[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23,24,25],)";
        return Json::Parse(R"({"pSe":"I","trs":[)" + card + members + "}]}");
    }
};

TEST_F(BingoRestParserTest, LeavesOutOnlyTheEntriesThatAreWrong)
{
    // Of the daubed tiles 0, 25, 12 and -1 only 0 and 12 are on the card. Bombs with the index "x"
    // or 40 are dropped as well.
    const BingoProgressModel progress = BingoRestParser::ParseProgressCommand(Progress(
        R"("dTs":[0,25,12,-1],"bTs":[],"sTs":[99],"mTs":[{"teIdxs":[3,17]},{"teIdxs":[4]},{"teIdxs":[5,25]}],
           "bmTs":[{"tIdx":7,"bPTIdxs":[6],"expTISs":60,"bCId":2},{"tIdx":"x"},{"tIdx":40,"expTISs":9}],
           "cTs":[{"tIdx":1,"gLt":[{"gTe":"C","quy":5}]},{"tIdx":25,"gLt":[]}])"));
    const BingoTierModel& tier = progress.tiers.at(0);
    EXPECT_EQ(std::ranges::count(tier.markedTiles, true), 2);
    EXPECT_TRUE(tier.markedTiles[0] && tier.markedTiles[12]);
    // Magnets link two tiles, each of which stores the other. A lone 4 and the pair of 5 and 25
    // are refused whole, so 23 of 25 tiles stay unlinked.
    EXPECT_EQ(std::pair(tier.magnetizedTiles[3], tier.magnetizedTiles[17]), std::pair(17, 3));
    EXPECT_EQ(std::ranges::count(tier.magnetizedTiles, noTile), 23);
    // The reply gives the seconds left, which are turned into a point in time.
    EXPECT_EQ(tier.bombedTiles[7]->endDate, Clock::UnixSeconds() + 60);
    EXPECT_EQ(tier.cratedTiles[1].goods.size(), 1u);
    EXPECT_TRUE(progress.completedFtue);
    // A wrong entry is forgiven, but a card without its other lists is an error.
    EXPECT_THROW(BingoRestParser::ParseProgressCommand(Progress(R"("dTs":[])")), Error);
}

TEST_F(BingoRestParserTest, KeepsThePositionsOfMiniTiersAndKnownBoosters)
{
    const BingoProgressModel progress = BingoRestParser::ParseProgressCommand(Json::Parse(
        R"({"mTrs":[{"tTs":[1],"dTs":[]},{},{"tTs":[2],"dTs":[0]}],"dBTd":9,"dbTd":5,
            "dBBS":[{"gTe":"BB","id":2,"quy":3},{"gTe":"BB","id":3,"quy":1}],
            "iBs":[{"gTe":"BB","id":1,"quy":4},{"gTe":"BB","id":8,"quy":1},{"gTe":"XX","id":8,"quy":1}]})"));
    // The empty second entry is skipped without moving the third, which is still found at 2.
    EXPECT_EQ(progress.miniTiers.size(), 2u);
    EXPECT_TRUE(progress.miniTiers.at(2).markedTiles[0]);
    // Two keys differ only in case: progress takes its threshold from "dBTd", while a drawn ball
    // takes it from "dbTd".
    EXPECT_EQ(progress.duplicationBar.threshold, 9);
    EXPECT_EQ(progress.duplicationBar.currentBooster, "magnet");
    EXPECT_EQ(progress.duplicationBar.nextBooster, "joker");
    // Only id 1 of type BB is kept; the unknown id 8 and the type XX are dropped.
    EXPECT_EQ(progress.boostersInventory, (BoostersInventory{{"blockBreaker", 4}}));

    const auto draw = BingoRestParser::ParseDrawBallCommand(Json::Parse(R"({"bIBae":1,"dBs":[7],"dbTd":5})"));
    // The reply holds no inventory, which must stay distinct from an empty one.
    EXPECT_EQ(draw.duplicationBar.threshold, 5);
    EXPECT_FALSE(draw.boostersInventory) << "the player keeps his boosters";
}

TEST_F(BingoRestParserTest, AnUpdateDropsWhatTheCardDoesNotHaveAndKeepsANewBomb)
{
    BingoTierModel tier =
        BingoRestParser::ParseProgressCommand(
            Progress(R"("dTs":[],"bTs":[2],"sTs":[],"mTs":[{"teIdxs":[3,4]}],"bmTs":[],"cTs":[])"))
            .tiers.at(0);
    TierUpdateDataModel update{.state = "I",
                               .daubedTiles = {2, 3, 99, -5},
                               .meltedTiles = {2, 25},
                               .bombTiles = {{.index = 3}, {.index = 77}}};
    update.crateTiles[50];
    // KeepOnly has to run first: it removes 99, -5, 25, 77 and 50, which would otherwise reach
    // ApplyTo as tiles outside the card.
    update.KeepOnly(tier);
    update.ApplyTo(tier);
    EXPECT_TRUE(tier.markedTiles[2] && !tier.blockedTiles[2]);
    // Tile 3 is daubed, which ends its link to tile 4, but it keeps the bomb that arrives in the
    // same update.
    EXPECT_EQ(tier.magnetizedTiles[3], noTile);
    EXPECT_TRUE(tier.bombedTiles[3]);
    EXPECT_EQ(std::ranges::count(tier.markedTiles, true), 2);
}

}
