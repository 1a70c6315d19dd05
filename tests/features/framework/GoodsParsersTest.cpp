/*
 * Checks how lists of goods are read from JSON replies and from positional messages, how they are
 * stacked, and which tile type they lead to. Both parsers fill a TollgroveGoodsList, which Shown
 * turns into one line of text, so a case can compare a whole list at once. Entries of an unknown
 * kind are skipped, but a known kind with unreadable fields makes the whole list fail.
 */
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/goods/TileTypes.h"

namespace features {

namespace {

// Writes each good as code:name, x quantity, / id, in the order of the list, and then the two
// flags that belong to the list itself.
std::string Shown(const TollgroveGoodsList& goods)
{
    std::string text;
    for (const GoodPointer& good : goods.goods)
        text += Format("{0}:{1}x{2}/{3} ", good->TypeCode(), good->GoodName(), good->quantity, good->id);
    return text + (goods.mgap ? "+game" : "") + (goods.purchaseMission ? "+mission" : "");
}

TollgroveGoodsList FromJson(std::string_view goods)
{
    return TollgroveGoodsJsonParser::ParseGoodsList(Json::Parse(goods));
}

TEST(GoodsParsersTest, ReadsGoodsOfReplies)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"([])", ""},
        {R"([{"gTe":"C","quy":3000000000},{"gTe":"??","quy":5},7,{"gTe":"PR","id":2,"quy":3}])",
         "C:coinsx3000000000/-1 PR:pickerx3/2 "},
        {R"([{"gTe":"C","quy":1},{"gTe":"C","quy":2}])", "C:coinsx1/-1 C:coinsx2/-1 "},
        {R"([{"gTe":"AC","quy":9,"eDa":{"oc":1000,"ac":250}}])", "AC:additionalCoinsx1250/0 "},
        {R"([{"gTe":"CT","id":5,"quy":1,"ter":2},{"gTe":"CT","id":5,"quy":2,"ter":2},
             {"gTe":"CT","id":5,"quy":4,"ter":3}])",
         "CT:bagx3/5 CT:bagx4/5 "},
        {R"([{"gTe":"K","id":37,"quy":1,"cMRy":4,"iJr":1},{"gTe":"K","id":37,"quy":2,"cMRy":4,"iJr":1}])",
         "K:packJoker4x3/37 "},
        {R"([{"gTe":"CD","id":8,"cDNe":"\"Owl\""},{"gTe":"CD","id":8}])", "CD:cardDeckSkinx1/8 "},
        {R"([{"gTe":"BM","quy":1},{"gTe":"BC"}])", "BM:MGAPx1/-1 +game+mission"},
        {R"([{"gTe":"BB","id":2,"quy":1},{"gTe":"BB","id":4,"quy":1}])", "BB:booster_magnetx1/2 BB:x1/4 "},
        {R"([{"gTe":"BF","id":55,"quy":1},{"gTe":"BF","id":1,"quy":1}])", "BF:prisonx1/55 BF:x1/1 "},
        {R"([{"gTe":"V","id":3,"vId":9,"quy":2,"tLt":60},{"gTe":"V","vId":9,"quy":1,"tLt":60}])",
         "V:voucherx3/9 "},
    };
    for (const auto& [goods, shown] : cases)
        EXPECT_EQ(Shown(FromJson(goods)), shown) << goods;

    // A reward is never shown in part.
    for (const char* goods :
         {R"({})", R"([{"gTe":"C","quy":1},{"quy":1}])", R"([{"gTe":"G"}])", R"([{"gTe":"X","eDa":5}])"})
        EXPECT_THROW(FromJson(goods), Error) << goods;
}

TEST(GoodsParsersTest, ReadsGoodsOfMessages)
{
    const auto list = [](std::vector<Param> fields) { return CompositeParam(std::move(fields)); };
    const auto read = [&](std::vector<Param> goods) {
        return TollgroveGoodsParamsParser::ParseGoodsList(list(std::move(goods)));
    };

    // A message gives the quantity before the id, and coins without an id get 0 here, not the -1
    // of the JSON parser.
    EXPECT_EQ(Shown(read({list({"C", 100}), "x", list({"PR", 3, 2}), list({"BC"})})),
              "C:coinsx100/0 PR:pickerx3/2 +mission");
    EXPECT_EQ(Shown(read({list({"K", 2, 5, 4, 1, 7, 37, "", "", 1})})), "K:packJoker4x2/37 ");
    EXPECT_THROW(read({list({"CD", 1, 1})}), Error);

    const auto vouchers = read({list({"V", 1, 9, 500, list({"A", "B"}), "", list({"gin"})})});
    EXPECT_EQ(vouchers.GetGood<GoodVoucher>()->tableFilterData,
              (TableFilterData{.gameModeType = "gin", .variants = {"A", "B"}, .subVariants = {}}));
}

TEST(GoodsListTest, FindsExactKindsAndStacksEqualGoods)
{
    auto goods = FromJson(R"([{"gTe":"E","id":1,"quy":5},{"gTe":"C","quy":100},{"gTe":"C","quy":40}])");
    // GetGood wants the exact class, so it doesn't find the "E" good, although that one derives
    // from GoodGem, as the cast below shows.
    EXPECT_FALSE(goods.GetGood<GoodGem>());
    EXPECT_TRUE(dynamic_cast<GoodGem*>(goods.GetGoodsOfType("E").front().get()));
    // Counts the first stack of coins, 100, and not the 140 of both.
    EXPECT_EQ(GetGoodsCoinsValue(goods), 100);
    EXPECT_TRUE(HasGoodsOtherThanCoins(goods));

    // The first coin good has the id -1 and joins the first equal stack, 100 + 1. The second has
    // the id 0, equals none of them and is appended.
    goods.AccumulateGoods(FromJson(R"([{"gTe":"C","quy":1},{"gTe":"C","id":0,"quy":7}])"), true);
    EXPECT_EQ(Shown(goods), "E:gemsx5/1 C:coinsx101/-1 C:coinsx40/-1 C:coinsx7/0 ");
    goods.ClearGoodsOfType("C");
    EXPECT_EQ(Shown(goods), "E:gemsx5/1 ");
}

TEST(TileTypesTest, FollowFromTheFirstGood)
{
    // Only the first good decides: a prison behind a "G" good doesn't change the tile.
    const std::pair<const char*, std::string_view> cases[] = {
        {R"([])", "realGood"},
        {R"([{"gTe":"G","quy":1},{"gTe":"BF","id":55,"quy":1}])", "realGood"},
        {R"([{"gTe":"BF","id":51,"quy":1}])", "banana"},
        {R"([{"gTe":"CT","quy":1}])", "chest"},
        {R"([{"gTe":"K","quy":1}])", "randomPack"},
        {R"([{"gTe":"K","quy":1,"cMRy":2}])", "realGood"},
    };
    for (const auto& [goods, type] : cases)
        EXPECT_EQ(TileTypes::GetTileType(FromJson(goods)), type) << goods;
    EXPECT_EQ(TileTypes::GetMovementType(TileTypes::ladder), "ladder");
    EXPECT_EQ(TileTypes::GetMovementType(TileTypes::prison), "regular");
}

}

}
