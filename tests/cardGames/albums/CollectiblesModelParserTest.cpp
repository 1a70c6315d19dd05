/*
 * Feeds short JSON replies to the parser and checks the models it makes of them. Most cases
 * concern what a reply may leave out, send as null or send in an unusual form. The album test goes
 * on to let time pass, since packs can expire after they have been read.
 */
#include "engine/WorldTest.h"

#include "cardGames/albums/CollectiblesModelParser.h"

#include "foundation/DateUtils.h"

using cardGames::CollectiblesModelParser;
using common::DateUtils;
using engine::data::Json;

class CollectiblesModelParserTest : public WorldTest {};

TEST_F(CollectiblesModelParserTest, ReadsTheListsOfAlbums)
{
    const Json reply =
        Json::Parse(R"({"aALt":[{"aId":5,"nOPs":3,"aBc":1,"aGs":{"gILt":[{"gTe":"C","quy":9}]}}],
                                       "rALt":[{"aId":4,"aBc":1}]})");
    const auto active = CollectiblesModelParser::ParseCollectiblesActiveAlbums(reply);
    ASSERT_EQ(active.size(), 1u);
    EXPECT_EQ(active[0]->id, 5);
    EXPECT_EQ(active[0]->NumberOfPacks(), 3);
    EXPECT_EQ(active[0]->albumGoods->CoinsValue(), 9);
    // Both albums have "aBc":1, but only the one from the active list is marked; the same value in
    // the reactivation list has no such effect.
    EXPECT_TRUE(active[0]->isAssignedByClientAlbum);
    EXPECT_FALSE(CollectiblesModelParser::ParseReactivationAlbums(reply).at(0)->isAssignedByClientAlbum);
    EXPECT_TRUE(CollectiblesModelParser::ParseReactivationAlbums({}).empty());
}

TEST_F(CollectiblesModelParserTest, ReadsAnAlbumAndCountsItsPacks)
{
    CollectiblesModelParser::Album album;
    // The parser fills an album that exists already. The reply carries no id, and the one set here
    // must survive.
    album.id = 5;
    std::vector<int> counts;
    // Listening starts before the parsing, so the first count recorded is the one the reply itself
    // causes.
    album.OnPacksAmountChanged.Add(&album, [&](int count) { counts.push_back(count); });
    // Of the four packs, three count at first: the wild card with 0 seconds left has expired
    // already. Those with 60 and 90 seconds go later, and the first pack is no wild card, so its 5
    // seconds do not remove it.
    CollectiblesModelParser::ParseCollectiblesAlbumData(Json::Parse(R"({"cDIl":3600,"sTe":"I",
        "cSDa":[{"sId":1,"cSGs":null,"cDa":[{"cId":7,"cOr":2,"rAy":3}]},{"sId":2}],
        "cPDa":[{"pId":1,"eSs":5},{"pId":2,"iJr":1,"eSs":60},{"pId":3,"iJr":1,"eSs":90,"iBo":2},
                {"pId":4,"iJr":1,"eSs":0}]})"),
                                                        album);
    EXPECT_EQ(album.id, 5);
    // The reply gives a length in seconds, which is turned into a point in time.
    EXPECT_EQ(album.cooldownEndDate, DateUtils::UnixTimestamp() + 3600);
    EXPECT_EQ(album.sets.at(0).setCards.at(0).counter, 2);
    // A null for the goods becomes an empty prize and not a null pointer.
    EXPECT_TRUE(album.sets[0].prizes->IsEmpty());
    // The third pack has "iBo":2, and 2 is not taken as a yes. "new":2 is read in the same way for
    // opened packs.
    EXPECT_FALSE(album.Packs().at(2).containsBingoItems);
    album.AddPacks(2); // that the player has won since
    EXPECT_EQ(album.NumberOfPacks(), 5);
    // 62 seconds pass the limit of 60 but not that of 90. The next 30 bring the total to 92, and
    // the count falls from 4 to 3.
    m_world.Run(62);
    EXPECT_EQ(album.NumberOfPacks(), 4) << "a wild card has expired";
    m_world.Run(30);
    EXPECT_EQ(counts, (std::vector{3, 5, 4, 3}));
}

TEST_F(CollectiblesModelParserTest, ReadsOpenedPacks)
{
    const auto pack =
        CollectiblesModelParser::ParseOpenPack(5, 1, Json::Parse(R"({"aSe":"I","ssLt":[{"sId":1,"sts":"C"}],
                              "ddLt":[{"cId":7,"new":1},{"cId":8,"new":2}],"pARs":[]})"));
    EXPECT_EQ(pack.albumId, 5);
    EXPECT_EQ(pack.setStates.at(0).setState, "C");
    EXPECT_TRUE(pack.collectiblesDrawingsData.at(0).isNew && !pack.collectiblesDrawingsData.at(1).isNew);
    // An empty list and null stay apart: the first gives rewards with nothing in them, the second
    // gives no rewards at all.
    EXPECT_TRUE(pack.additionalRewards && pack.additionalRewards->empty());
    EXPECT_FALSE(
        CollectiblesModelParser::ParseOpenPack(5, 1, Json::Parse(R"({"pARs":null})")).additionalRewards);
}

TEST_F(CollectiblesModelParserTest, ReadsOpenedGifts)
{
    const auto gift = CollectiblesModelParser::ParseOpenGift(
        5, Json::Parse(R"({"cBe":5000000000,"gLv":2,"gGs":{"gILt":[{"gTe":"C","quy":1}]},
                           "rGSL":[{"gILt":[]},{"gILt":[{"gTe":"C","quy":3}]}],"mGs":{"gILt":[{"gTe":"C","quy":9}]}})"));
    // The prize is read from "mGs" with its 9 coins, not from "gGs", which has 1.
    EXPECT_EQ(gift.giftGoodsPrize->CoinsValue(), 9);
    // The balance does not fit into 32 bits.
    EXPECT_EQ(gift.coinBalanceAfter, 5'000'000'000);
    EXPECT_EQ(gift.giftLevel, 2);
    // The empty goods before it keep their place, so the 3 coins are at index 1.
    EXPECT_EQ(gift.remainingGoods.at(1)->CoinsValue(), 3);
    const auto withoutBalance =
        CollectiblesModelParser::ParseOpenGift(5, Json::Parse(R"({"gGs":{"gILt":[]}})"));
    // A balance that was not sent is -1, which keeps it apart from a real balance of 0.
    EXPECT_EQ(withoutBalance.coinBalanceAfter, -1);
    EXPECT_TRUE(CollectiblesModelParser::ParseOpenGift(5, Json::Object()).receivedGoods->IsEmpty());
}

TEST_F(CollectiblesModelParserTest, ReadsWhatTablesBringForAlbums)
{
    const auto tables = CollectiblesModelParser::ParseCollectiblesLobbyFilterConfig(Json::Parse(
        R"({"tPLt":[{"gRs":["120",5],"rBt":5,"dFr":{"min":100}},{"gRs":[]},{"gRs":[5],"rBt":5},{"gRs":[5],"rBt":3}]})"));
    ASSERT_EQ(tables.size(), 3u) << "one without packs is left out";
    // The rarities come as texts or numbers in one list, and are read as numbers and sorted.
    EXPECT_EQ(tables[0].rarity, (std::vector{5, 120}));
    // "rBt":5 counts as a wild boost here, where the rarities include 120. With rarity 5 alone it
    // is a boost for stars, and "rBt":3 is not.
    EXPECT_TRUE(tables[0].hasWildBoost && !tables[0].hasStarsBoost);
    EXPECT_EQ(tables[0].rarityBoostType, 100);
    EXPECT_EQ(tables[0].tableFilterData->minBuyIn, 100);
    EXPECT_TRUE(!tables[1].hasWildBoost && tables[1].hasStarsBoost && !tables[2].hasStarsBoost);
}

TEST_F(CollectiblesModelParserTest, ReadsTheOlderLobbyConfiguration)
{
    const auto entries = CollectiblesModelParser::ParseCollectiblesLobbyConfig(
        Json::Parse(R"({"cclt":[{"dMRy":100,"mBt":5000000000,"tIs":[4,7]}]})"));
    ASSERT_EQ(entries.size(), 1u);
    EXPECT_EQ(std::pair(entries[0].minBet, entries[0].maxBet), std::pair(100L, 5'000'000'000L));
    EXPECT_EQ(entries[0].tableList, (std::vector{4, 7}));
}
