/*
 * Checks how older offer data is turned into the current store and spin offer models, including
 * packages without readable goods and wheels with too few prizes.
 */
#include "dormant/common/marketing/OlderOfferParser.h"

#include "common/marketing/IMSInteractionZone.h"
#include "support/TestModels.h"

using namespace common;

TEST(OlderOfferParser, ReadsTheOlderStore)
{
    // Tag "1" marks the most popular package and "2" the best value. Type "C" becomes coins, while
    // "G" leaves the package without a goods list, so readers must expect null there.
    const auto store = OlderOfferParser::ParseCashierMES(Json::Parse(
        R"({"aPh":"look","pks":[{"pId":"a","tag":"1","gTe":"C","quy":500},{"tag":"2","gTe":"G","quy":5}]})"));
    const auto &coins = *store->cashierPackages.at(0), &gems = *store->cashierPackages.at(1);
    EXPECT_EQ(store->customBundlePath, "look");
    EXPECT_TRUE(coins.mostPopular && !coins.bestValue && gems.bestValue && !gems.mostPopular);
    EXPECT_EQ(coins.goodsList->CoinsValue(), 500);
    EXPECT_FALSE(gems.goodsList);
}

TEST(OlderOfferParser, ASpinOfferHasAWheelOnlyWithTwelveGoods)
{
    IMSInteractionZone zone;
    EXPECT_EQ(OlderOfferParser::ParseSpinPo(zone).cost, 0);
    Json goods;
    // Adds one prize per call and keeps the earlier ones. The amount uses the count before adding,
    // so the prizes run 100, 101 and so on up to 111 for the twelfth.
    const auto withOneMore = [&] {
        goods.Add(Json::Object({{"quy", 100 + goods.Count()}}));
        zone.dynamicContent.content = {Json::Object({{"cot", 2}, {"gLt", goods}})};
        return OlderOfferParser::ParseSpinPo(zone);
    };
    for (int count = 1; count < 12; ++count)
        EXPECT_TRUE(withOneMore().wheel.empty()) << count;
    // This is the twelfth call, the first with enough goods for a wheel. The wheel has its own
    // order: place 1 holds 103, not 101. The featured amount is the twelfth prize, 111.
    const auto offer = withOneMore();
    EXPECT_EQ(offer.cost, 2);
    EXPECT_EQ(offer.wheel.at(1), 103);
    EXPECT_EQ(offer.featuredAmount, 111);
}
