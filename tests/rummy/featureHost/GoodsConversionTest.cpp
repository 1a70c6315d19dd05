/*
 * Checks that goods mean the same whichever way they are read. Each JSON text goes through
 * ModelParser, whose result is the expected one, and through TollgroveGoodsJsonParser followed by
 * GetImsGoodsFromTollgrove. The two results are then compared by types, amount, coins, hearts, ad
 * removals and vouchers.
 */
#include "rummy/featureHost/GoodsConversion.h"

#include "engine/WorldTest.h"

#include "common/models/ModelParser.h"
#include "features/framework/goods/GoodsParsers.h"
#include "support/TestModels.h"

namespace rummy {

using namespace engine;
using common::ModelParser;

class GoodsConversionTest : public WorldTest {
protected:
    GoodsConversionTest()
    {
        SceneObject::Make("Models")->Add<testModels::Models>()->SetUser(
            std::make_shared<testModels::Player>());
    }
};

// The same prize can come from the game's backend and from a feature's.
TEST_F(GoodsConversionTest, AFeatureReadsGoodsLikeTheGame)
{
    // Some types occur twice, with other fields or with a negative "quy", since one form could
    // agree while the other does not.
    for (const char* const text : {
             R"({"gTe":"C","quy":250})",
             R"({"gTe":"K","quy":2,"cQy":5,"cMRy":3,"qCMRy":1})",
             R"({"gTe":"V","vae":2500,"quy":3,"vTe":"C","vId":"7","tLt":604800})",
             R"({"gTe":"V","vae":2500,"quy":3,"vTe":"C","gMe":"G","gVt":["R"],"gSVt":["R"]})",
             R"({"gTe":"I","id":501,"quy":1})",
             R"({"gTe":"AR","id":1,"quy":60})",
             R"({"gTe":"AR","id":1,"quy":-1})",
             R"({"gTe":"PH","id":0,"quy":5})",
             R"({"gTe":"G","quy":250})",
             R"({"gTe":"T","id":0,"quy":12})",
             R"({"gTe":"PP","quy":150})",
             R"({"gTe":"MR","quy":20})",
             R"({"gTe":"BI","quy":30})",
             R"({"gTe":"BB","id":2,"quy":4})",
             R"({"gTe":"CB","id":3,"quy":90})",
             R"({"gTe":"PR","quy":8})",
             R"({"gTe":"BF","id":1,"quy":2})",
         }) {
        SCOPED_TRACE(text);
        // Both parsers take a list, so each text is wrapped in an array of one.
        const Json list = Json::Array({Json::Parse(text)});
        const auto expected = ModelParser::ParseGoodsList(list);
        const auto goods = GetImsGoodsFromTollgrove(features::TollgroveGoodsJsonParser::ParseGoodsList(list));
        EXPECT_EQ(goods.GetGoodsTypeList(), expected->GetGoodsTypeList());
        EXPECT_EQ(goods.GetAmount(), expected->GetAmount());
        EXPECT_EQ(goods.AllCoins(), expected->AllCoins());
        EXPECT_EQ(goods.topicalHearts, expected->topicalHearts);
        // The sizes are asserted, not just expected, because the next check reads element 0 of
        // both lists and only tests that the first is not empty.
        ASSERT_EQ(goods.removeAds.size(), expected->removeAds.size());
        if (!goods.removeAds.empty())
            EXPECT_EQ(goods.removeAds[0].duration, expected->removeAds[0].duration);
        ASSERT_EQ(goods.vouchers.size(), expected->vouchers.size());
        if (!goods.vouchers.empty())
            EXPECT_TRUE(goods.vouchers[0].IsAlike(expected->vouchers[0]));
    }
}

}
