/*
 * Runs small pieces of JSON through the parsers for goods, vouchers, offers, the store, bonuses,
 * tooltips and loot boxes, and checks the fields of the results. Most tests are tables of input
 * and expected values, with the input as the message on failure. They pin down the defaults for
 * members that are absent or null, the limits put on numbers, and which faults throw and which are
 * only logged.
 */
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "common/goods/TooltipGoodsData.h"
#include "common/marketing/IMSInteractionZone.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"

using namespace common;
using common::ModelParser;
using engine::data::DateTime;
using engine::data::Json;
using engine::data::TimeSpan;

class ModelParserTest : public WorldTest {
protected:
    // Returns the parsed list; an error thrown by the parser passes through to the caller, which
    // ErrorText relies on further down.
    static auto Goods(std::string_view entries) { return ModelParser::ParseGoodsList(Json::Parse(entries)); }
};

TEST_F(ModelParserTest, ReadsCoins)
{
    using Amounts = std::vector<int64_t>;
    // Quantities may be text or numbers and may exceed 32 bits, as 5000000000 does. An "oc" in the
    // extra data replaces the quantity, so 1 becomes 100, and "ac" adds an entry of additional
    // coins unless it is 0. Extra data that is null changes nothing.
    const struct {
        const char* entries;
        Amounts coins, crossedCoins, additionalCoins;
    } cases[] = {
        {R"([])", {}, {}, {}},
        {R"([{"gTe":"C","quy":"5000000000"}, {"gTe":"C","quy":7}])", {5'000'000'000, 7}, {}, {}},
        {R"([{"gTe":"C","quy":500,"cQuy":1000}])", {500}, {1000}, {}},
        {R"([{"gTe":"C","quy":1,"eDa":{"oc":100,"ac":400}}])", {100}, {}, {400}},
        {R"([{"gTe":"C","quy":1,"eDa":{"oc":100,"ac":0}}])", {100}, {}, {}},
        {R"([{"gTe":"C","quy":1,"eDa":null}])", {1}, {}, {}},
    };
    for (const auto& [entries, coins, crossedCoins, additionalCoins] : cases) {
        const auto goods = Goods(entries);
        EXPECT_EQ(goods->coins, coins) << entries;
        EXPECT_EQ(goods->crossedCoins, crossedCoins) << entries;
        // There is one factor for each coin amount, even though none of the entries writes one, so
        // both lists can be walked with the same index.
        EXPECT_EQ(goods->factors.size(), coins.size()) << entries;
        Amounts additional;
        for (const auto& more : goods->additionalCoins)
            additional.push_back(more.value);
        EXPECT_EQ(additional, additionalCoins) << entries;
    }
}

TEST_F(ModelParserTest, ReadsEachKindOfGoods)
{
    // One entry or more for each kind, so that a kind landing in the wrong list shows up. Numbers
    // differ between entries to tell an id from a quantity: the gems, for example, have id 10 and
    // quantity 11.
    const auto goods = Goods(R"([
        {"gTe":"AC","id":1,"quy":50}, {"gTe":"AC","id":2,"quy":70},
        {"gTe":"K","quy":2,"cQy":4,"cMRy":5,"qCMRy":1,"iJr":1}, {"gTe":"K","id":0}, {"gTe":"K","id":9},
        {"gTe":"I","id":"101"}, {"gTe":"PH","quy":3}, {"gTe":"BF","id":"hat","quy":1}, {"gTe":"BC"},
        {"gTe":"BM"}, {"gTe":"BB","id":1,"quy":2}, {"gTe":"BI","id":3,"quy":4}, {"gTe":"MR","quy":5},
        {"gTe":"AR","quy":-1}, {"gTe":"PR","quy":6}, {"gTe":"PP","id":7,"quy":8},
        {"gTe":"CB","id":9,"quy":600}, {"gTe":"G","id":10,"quy":11}, {"gTe":"T","id":12,"quy":13},
        {"gTe":"CD","id":"5","cDNe":"\"Night\"","cDASs":{"bue":"\"decks/5\"","gVw":"g","iny":"i"}},
        {"gTe":"c","quy":1}, {}])");

    // Of the two "AC" entries only the one with id 1 adds coins, and its quantity of 50 is read as
    // a percentage.
    ASSERT_EQ(goods->additionalCoins.size(), 1u);
    EXPECT_EQ(goods->additionalCoins[0].percentage, 50);
    std::string packs; // pack and album
    for (const auto& pack : goods->packs)
        packs += std::to_string(pack.packId) + "/" + std::to_string(pack.albumId) + " ";
    // Without an id the pack is 0 in album 1, a written id of 0 gives album 0, and id 9 is again
    // in album 1.
    EXPECT_EQ(packs, "0/1 0/0 9/1 ");
    EXPECT_TRUE(goods->packs[0].isJoker);
    EXPECT_EQ(goods->packs[0].numCardInPack, 4);
    // The id is written as text and comes out as a number.
    EXPECT_EQ(goods->inventoryItems, std::vector{101});
    EXPECT_EQ(goods->topicalHearts, std::vector{3});
    EXPECT_EQ(goods->fakeGoods.at(0).id, "hat");
    EXPECT_TRUE(goods->purchaseMission && goods->mgap);
    EXPECT_EQ(goods->bingoBoosters.at(0).amount, 2);
    EXPECT_EQ(goods->bingoItems.at(0).amount, 4);
    EXPECT_EQ(goods->monopolyRolls.at(0).amount, 5);
    // A quantity of -1 stands for ads that are removed for good.
    EXPECT_EQ(goods->removeAds.at(0).duration, RemoveAds::permanentDuration);
    EXPECT_EQ(goods->pickers.at(0).amount, 6);
    EXPECT_EQ(goods->crowns.at(0).amount, 8);
    // For this kind the quantity is a duration, not an amount.
    EXPECT_EQ(goods->collectiblesBoosters.at(0).duration, 600);
    EXPECT_EQ(goods->gems.at(0).id, 10);
    EXPECT_EQ(goods->tickets.at(0).id, 12);
    // The address is written with quotes inside the JSON text, and those inner quotes are taken
    // off. The name "Night" goes the same way.
    EXPECT_EQ(goods->decks.at(0).bundleAddress, "decks/5");
    EXPECT_EQ(goods->decks.at(0).name, "Night");
    // Kinds are case-sensitive: "c" is not the "C" of coins. It is logged and skipped, and the
    // rest of the list is still read.
    EXPECT_TRUE(Logged("Unknown kind of goods: c"));

    // An entry that is no object is worse than an unknown kind: it throws, and the good entry
    // before it is lost too.
    EXPECT_EQ(ErrorText([] { Goods(R"([{"gTe":"BM"}, 5])"); }), "an entry of a goods list that is no object");
}

TEST_F(ModelParserTest, JoinsOrSplitsListsOfGoods)
{
    const auto offer =
        Json::Parse(R"({"gSLt":[[{"gTe":"C","quy":100}],[{"gTe":"C","quy":200},{"gTe":"PH","quy":1}]]})");
    // Takes the list of lists itself and pours all of it into one result, so 100 and 200 stand
    // side by side.
    EXPECT_EQ(ModelParser::ParseNewGoodsList(offer["gSLt"])->coins, (std::vector<int64_t>{100, 200}));
    // Takes the whole offer and gives one result for each inner list, in the same order.
    const auto lists = ModelParser::ParseMultipleGoodsLists(offer);
    ASSERT_EQ(lists.size(), 2u);
    EXPECT_EQ(lists[1]->coins, std::vector<int64_t>{200});
    EXPECT_EQ(lists[1]->topicalHearts, std::vector{1});
    EXPECT_EQ(ErrorText([] { ModelParser::ParseMultipleGoodsLists(Json::Parse(R"({"gSLt":[{}]})")); }),
              "goods that are no list");
}

TEST_F(ModelParserTest, ReadsVouchers)
{
    const auto now = DateTime::LocalNow();
    // One entry with a quantity becomes that many vouchers. A lifetime of 86400 seconds is 1 day,
    // while 0 or no lifetime gives 36525 days. "vId" wins over "id" when both are there, and a
    // quantity of 2000000000 is cut to 10'000.
    const struct {
        const char* voucher;
        std::string id;
        int count;
        double days;
    } cases[] = {
        {R"({"id":"a","vae":500,"quy":3,"tLt":86400})", "a", 3, 1},
        {R"({"id":"a","vId":"b","vae":500,"quy":1,"tLt":0})", "b", 1, 36525},
        {R"({"vae":500,"quy":2000000000})", "", 10'000, 36525},
    };
    for (const auto& [voucher, id, count, days] : cases) {
        const auto group = ModelParser::ParseVouchersGroup(Json::Parse(voucher));
        ASSERT_EQ(group.Count(), count) << voucher;
        EXPECT_EQ(group.vouchersValue, 500) << voucher;
        EXPECT_EQ(group.vouchers.back().id, id) << voucher;
        // The parser reads the clock after "now" was taken, so this equality needs a clock that
        // does not move in between.
        EXPECT_EQ(group.vouchers.back().expireTime - now, TimeSpan::FromDays(days)) << voucher;
    }
    // Without a written value the group has -1, which tells it from a group worth 0.
    const auto none = ModelParser::ParseVouchersGroup(Json::Parse(R"({"quy":-1,"vTe":"P","iSl":1})"));
    EXPECT_EQ(none.vouchersValue, -1);
    EXPECT_EQ(none.voucherType, "P");
    EXPECT_TRUE(none.tableFilterData->specialOnly);
}

TEST_F(ModelParserTest, ReadsTheStore)
{
    // Null gives no store at all, while an object with nothing useful in it gives a store with
    // defaults.
    EXPECT_FALSE(OfferParser::ParseCashier(nullptr));
    const auto empty = OfferParser::ParseCashier(Json::Parse(R"({"vLt":{}})"));
    EXPECT_EQ(empty->intervalTimer, -1);
    // An empty "vLt" counts as no view limit.
    EXPECT_FALSE(empty->viewLimit || empty->trackImpressions || empty->trackClicks);

    const auto store = OfferParser::ParseCashier(Json::Parse(R"({"ver":"7","oPId":2,"iTv":2.5,"trg":{"iEe":1},
        "vLt":{"exs":1999999999.7,"iVe":1}, "pks":[
        {"pId":"p1","cot":4.99,"aSd":"store.p1","tag":"B","aVe":{"vae":"p1","pId":"12"},
         "gLt":[{"gTe":"C","quy":50000}]},
        {"pId":"p2","tag":"C"}]})"));
    EXPECT_EQ(store->intervalTimer, 2.5f);
    EXPECT_TRUE(store->trackImpressions && !store->trackClicks);
    // The fraction is cut off, not rounded: 1999999999.7 would otherwise become 2000000000.
    EXPECT_EQ(store->viewLimit->expires, 1999999999);
    // The names refer to the packages inside the store and copy nothing, so the store has to
    // outlive them.
    const auto& [first, second] = std::tie(store->cashierPackages.at(0), store->cashierPackages.at(1));
    EXPECT_EQ(first->price, "4.99");
    EXPECT_TRUE(first->bestValue && !first->mostPopular);
    // The plan id is text here and a number in other data; both are read.
    EXPECT_EQ(first->imsActionValue->planId, 12);
    EXPECT_EQ(first->goodsList->CoinsValue(), 50000);
    EXPECT_TRUE(!second->bestValue && second->mostPopular && !second->imsActionValue);
}

TEST_F(ModelParserTest, KnowsTheFormerPriceOfAnOffer)
{
    // Without a written former price it is worked out from the discount: 8 / (1 - 0.20) = 10. A
    // written "cCot" of 12 wins over that. At 100 percent the division would be by zero, so the
    // price stays at -1, which means none.
    const struct {
        const char* offer;
        float crossedCost, percentOff;
    } cases[] = {
        {R"({"cot":8})", -1, -1},
        {R"({"cot":8,"cDit":20})", 10, 20},
        {R"({"cot":8,"cDit":20,"cCot":"12"})", 12, 20},
        {R"({"cot":8,"cDit":100})", -1, 100},
    };
    for (const auto& [offer, crossedCost, percentOff] : cases) {
        const auto content = OfferParser::ParsePODynamicContent(Json::Parse(offer));
        EXPECT_FLOAT_EQ(content.crossedCost, crossedCost) << offer;
        EXPECT_FLOAT_EQ(content.percentOff, percentOff) << offer;
    }
    // A "gSLt" that is present wins over "gLt" even when it is empty, so the 5 coins are not read.
    const auto content =
        OfferParser::ParsePODynamicContent(Json::Parse(R"({"gSLt":[],"gLt":[{"gTe":"C","quy":5}]})"));
    EXPECT_TRUE(content.imsGoodsList->IsEmpty());
}

TEST_F(ModelParserTest, ReadsWhatAClaimBrought)
{
    // The 3000000000 in "cGs" is added to the 100 coins of the goods, giving one amount and not
    // two. The sum does not fit into 32 bits.
    const auto bonus = ModelParser::ParseBonusAwarded(
        Json::Parse(R"({"rGs":[{"gTe":"C","quy":100}],"cGs":3000000000,"bTe":12})"));
    EXPECT_EQ(bonus.type, Bonus::BonusTypes::Daily);
    EXPECT_EQ(bonus.goodsList->coins, std::vector<int64_t>{3'000'000'100});
}

TEST_F(ModelParserTest, ReadsTheTextsOfTooltips)
{
    // The first entry has no type and is known by its id alone. The empty one becomes Invalid and
    // keeps its place, so six entries give six texts in the same order.
    const auto texts = TooltipGoodsData::Parse(Json::Parse(
        R"({"goods":[{"id":"G","header":"Gem"},{"id":"V","type":"P"},{"id":"CB","type":"wild_boost"},
                     {"id":"KW","type":"Pack"},{"id":"1","type":"FakeGoods"},{}]})"));
    std::vector<GoodsListType> types;
    for (const auto& text : texts)
        types.push_back(text.goodsType);
    EXPECT_EQ(types, (std::vector{GoodsListType::MiniGameGems, GoodsListType::Vouchers,
                                  GoodsListType::CollectiblesBooster, GoodsListType::Packs,
                                  GoodsListType::FakeGoods, GoodsListType::Invalid}));
    EXPECT_EQ(texts[0].header, "Gem");
}

TEST_F(ModelParserTest, NullCountsAsAbsent)
{
    // Unlike the empty list above, a null "gSLt" lets "gLt" be read. The null "cCot" likewise
    // leaves the price to the discount: 8 at 20 percent off was 10.
    const auto offer = OfferParser::ParsePODynamicContent(Json::Parse(
        R"({"gSLt":null,"gLt":[{"gTe":"C","quy":5,"cQuy":null}],"cot":8,"cCot":null,"cDit":20})"));
    EXPECT_EQ(offer.crossedCost, 10);
    EXPECT_EQ(offer.imsGoodsList->CoinsValue(), 5);
    EXPECT_TRUE(offer.imsGoodsList->crossedCoins.empty());
    EXPECT_EQ(OfferParser::ParseCashier(Json::Parse(R"({"iTv":null})"))->intervalTimer, -1);
}

TEST_F(ModelParserTest, ReadsLootBoxes)
{
    // The bundle address has quotes within its text and the image address has none; both come out
    // bare, so joining them gives "ab".
    const auto box =
        ModelParser::ParseLootBox(Json::Parse(R"({"cId":1,"cAId":2,"cBPh":"a","cGVw":"\"b\""})"));
    EXPECT_EQ(std::tuple(box.id, box.chestAssetId, box.boxImageAddr + box.bundleAddr),
              std::tuple(1, 2, "ab"));
}
