#include "features/framework/goods/GoodKinds.h"
#include "features/race/RaceMessages.h"
#include "features/race/RaceRestComms.h"

namespace features::race {

namespace {

CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

TEST(RaceParsersTest, ReadThePlanOfARace)
{
    const auto read = [](const char* changes) {
        Json reply = Json::Parse(R"({"racePlanId": 3, "raceClientStateMark": "P", "isWinnerRace": 0,
            "bundleAssets": ["lounge", "winners", "table"], "imageAssets": ["icon"]})");
        const Json changed = Json::Parse(changes);
        for (const auto& [key, value] : changed.Members())
            reply.Set(key, value);
        return RaceRestComms::GetRacePlan().Read(reply);
    };
    EXPECT_EQ(read("{}").raceStatus, RaceStatus::Pending);
    EXPECT_EQ(read("{}").paths.loungePath, "lounge");
    EXPECT_EQ(read("{}").paths.buttonImagePath, "");
    EXPECT_EQ(read(R"({"isWinnerRace": 1})").paths.loungePath, "winners");
    EXPECT_EQ(read(R"({"raceClientStateMark": "X"})").raceStatus, RaceStatus::None);
    EXPECT_THROW(read(R"({"racePlanId": "x"})"), Error);
}

TEST(RaceParsersTest, ReadTheRacers)
{
    const auto read = [](const char* racers) {
        return RaceRestComms::GetPlanProgress(true).Read(
            Json::Object({{"raceThreshold", 5}, {"raceCompetitorsDataParam", Json::Parse(racers)}}));
    };
    const auto progress = read(R"([{"currentBalance": 9, "racePrizes": [{"gTe": "C", "quy": 3000000000}]},
                                   {"currentBalance": -4}])");
    EXPECT_EQ(progress.racersData[0].goods.GetGood<GoodCoins>()->Quantity, 3'000'000'000);
    EXPECT_TRUE(progress.racersData[1].goods.IsEmpty());
    EXPECT_EQ(progress.racersData[1].balance, 0);
    EXPECT_EQ(progress.ProgressionOf(9), 1);
    EXPECT_EQ(RaceProgressModel().ProgressionOf(9), 0);
    EXPECT_THROW(read("[]"), Error);
}

TEST(RaceParsersTest, ReadTheMessagesOfAGameServer)
{
    const auto plan = RaceParser::ParsePlanCommand(
        MMessage("R1", {0, 7, 100, 200, "I", 1, List({List({"a", "b"}), List({})})}));
    EXPECT_EQ(
        Format("{0} {1} {2} {3}", plan.planId, plan.raceEndDate, plan.lastEntryDate, plan.paths.loungePath),
        "7 200 0 b");
    EXPECT_EQ(plan.paths.ingamePath, "");

    const auto racer = List({"Amara", "", "{}", 4, 2, 1, List({List({"C", 500})})});
    const auto progress =
        RaceParser::ParseProgressCommand(MMessage("R4", {0, "C", 7, 300, List({racer, List({}), racer}), 5}));
    EXPECT_EQ(progress.racersData.size(), 2U);
    EXPECT_EQ(progress.racersData[1].balance, 4);
    EXPECT_EQ(GetGoodsCoinsValue(progress.racersData[1].goods), 500);

    const auto collection =
        RaceParser::ParseCollectCommand(MMessage("R6", {0, 9000, List({List({"C", 25})})}));
    EXPECT_EQ(collection.coinBalance, 9000);
    EXPECT_EQ(GetGoodsCoinsValue(collection.goods), 25);
    EXPECT_EQ(
        RaceParser::ParseAwardCommand(MMessage("R2", {1, 2, 7, 4, 5, 6, 7, "g", 8})).awardedGameItemsAmount,
        8);
}

}

}
