/*
 * Checks the picker feature from the reply to the model. The first tests read goods and replies
 * without a server, and they fix which gaps are filled in and which make the reader throw. The
 * later ones drive the model directly and watch the multiplier, the counter and the time span of a
 * plan.
 */
#include "features/framework/goods/GoodKinds.h"
#include "features/picker/PickerCommands.h"
#include "foundation/DateUtils.h"

namespace features::picker {

namespace {

TollgroveGoodsList Fakes(std::vector<int> ids)
{
    TollgroveGoodsList goods;
    // Real coins come first, so the lookups have to pass over goods that are not fakes.
    goods.AddGood(std::make_shared<GoodCoins>(5, 0));
    for (const int id : ids)
        goods.AddGood(std::make_shared<GoodFake>(3, id));
    return goods;
}

TEST(PickerParsersTest, TellWhatABoxHeld)
{
    using Goods = PickerGoodsExtension;
    // Both ends of the range of gems: 34 is still one, 35 no longer.
    for (const int gem : {30, 34}) {
        EXPECT_EQ(Goods::GetGemId(Fakes({gem})), gem);
        EXPECT_EQ(Goods::GetGemQuantity(Fakes({gem})), 3);
    }
    EXPECT_EQ(Goods::GetGemId(Fakes({35})), -1);
    EXPECT_EQ(Goods::GetGemId(Fakes({})), -1);
    EXPECT_TRUE(Goods::IsJackpotItem(Fakes({35})));
    EXPECT_TRUE(Goods::IsDisqualifyItem(Fakes({36})));
    EXPECT_TRUE(Goods::IsEmptyItem(Fakes({37, 35}))) << "only the first one counts";
    EXPECT_FALSE(Goods::IsJackpotItem(Fakes({37, 35})));
}

TEST(PickerParsersTest, ReadTheRepliesOfTheService)
{
    const Json reply = Json::Parse(R"({
        "sts": "S", "eMe": "a text", "cTOId": 4, "nTs": 10, "iCd": 6, "iThd": 10, "nPAd": 2, "pBe": 14, "pMr": 5,
        "pSe": "I", "tSe": "C", "bSe": [3, 0, -1], "pPs": [{"gTe": "C", "quy": 9}],
        "mJs": [{"typ": 31, "thd": 4, "cld": 7, "gLt": [{"gTe": "PR", "quy": 5}]}]})");
    const auto progress = PickerCommands::GetUserPlanProgress().read(reply);
    // The -1 in the reply is raised to 0.
    EXPECT_EQ(progress.boxesState, (std::vector{3, 0, 0}));
    EXPECT_TRUE(progress.IsTierComplete());
    EXPECT_FALSE(progress.IsBoxWhole(3));
    // The reply claims 7 items where the threshold is 4, so 4 is kept.
    EXPECT_EQ(progress.miniJackpots.at(0).currentItems, 4) << "never more than the sockets";
    EXPECT_EQ(PickerGoodsExtension::GetPickerQuantity(progress.miniJackpots[0].goods), 5);
    EXPECT_TRUE(progress.tierJackpotGoods.IsEmpty());

    // Removes from a fresh copy each time, so that just one member is missing in each round.
    for (const char* member : {"bSe", "mJs"})
        EXPECT_THROW(PickerCommands::GetUserPlanProgress().read(Json(reply).Remove(member)), Error) << member;
    EXPECT_THROW(PickerCommands::GetActivePlans().read(Json::Parse(R"({"pId": 1, "bAs": []})")), Error);
    EXPECT_THROW(PickerCommands::OpenBox(1, 1).read(Json::Parse(R"({"pBe": 1, "bSe": [], "mJs": []})")),
                 Error);

    const auto collect = [](const char* text) {
        return PickerCommands::CollectPrize(PrizeType::Plan).read(Json::Parse(text));
    };
    // The prize id may be a text or a number. Missing goods give an empty list, but an id of 0 or
    // none at all throws.
    EXPECT_EQ(GetGoodsCoinsValue(collect(R"({"pzId": "1", "gLt": [{"gTe": "C", "quy": 7}]})")), 7);
    EXPECT_TRUE(collect(R"({"pzId": 1})").IsEmpty());
    EXPECT_THROW(collect(R"({"pzId": 0, "gLt": []})"), Error);
    EXPECT_THROW(collect(R"({"gLt": []})"), Error);
}

TEST(PickerModelTest, TheMultiplierStaysWithinWhatThePlayerCanPay)
{
    PickerModel model;
    std::vector<int> shown;
    model.OnFactorChanged.Add(&model, [&](int factor) { shown.push_back(factor); });
    model.SetCurrentFactor(3);
    EXPECT_EQ(model.CurrentFactor(), 1) << "without a plan";
    PickerProgressModel progress;
    progress.pickersAmount = 3;
    progress.maxPickerMultiplier = 5;
    model.SetProgress(progress);
    model.SetCurrentFactor(10);
    model.SetCurrentFactor(10);
    model.SetPickers(2);
    model.SetPickers(0);
    // The factor is held between 1 and the smaller of pickers and maximum. With 3 pickers and a
    // maximum of 5, asking for 10 gives 3, and asking again reports nothing. Then 2 pickers lower
    // it to 2, and 0 pickers leave it at 1. The 3 asked for without a plan is not reported either.
    EXPECT_EQ(shown, (std::vector{3, 2, 1}));
}

TEST(PickerModelTest, TheCounterWaitsForTheDelivery)
{
    PickerModel model;
    // Three of the pickers are still on their way: 2 - 3 would be -1, so 0 is shown. Once they are
    // delivered, the full 2 appears.
    model.SetPickers(2, 3);
    EXPECT_EQ(model.CurrentPicksAmount(), 0) << "never a minus";
    model.ShowDelivered(3);
    EXPECT_EQ(model.CurrentPicksAmount(), 2);
}

TEST(PickerModelTest, APlanIsActiveUntilShortlyBeforeItsEnd)
{
    const int64_t now = DateUtils::UnixTimestamp();
    const auto isActive = [&](int64_t start, int64_t end) {
        return PickerPlanModel{.dates = {.startDate = now + start, .endDate = now + end}}.IsActive();
    };
    EXPECT_TRUE(isActive(0, 4));
    // The plan counts as over while 2 seconds are left, but not yet with 4.
    EXPECT_FALSE(isActive(0, 2));
    EXPECT_FALSE(isActive(5, 9));
}

}

}
