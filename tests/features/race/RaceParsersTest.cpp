/*
 * Reads race replies without sending a request. Each test changes a small part of a reply and
 * checks which odd values get a default and which throw.
 */
#include "features/framework/goods/GoodKinds.h"
#include "features/race/RaceRestComms.h"

namespace features::race {

namespace {

TEST(RaceParsersTest, ReadThePlanOfARace)
{
    const auto read = [](const char* changes) {
        Json reply = Json::Parse(R"({"racePlanId": 3, "raceClientStateMark": "P", "isWinnerRace": 0,
            "bundleAssets": ["lounge", "winners", "table"], "imageAssets": ["icon"]})");
        // The changes are laid over a complete reply, so each case differs only in the members it
        // names.
        const Json changed = Json::Parse(changes);
        for (const auto& [key, value] : changed.Members())
            reply.Set(key, value);
        return RaceRestComms::GetRacePlan().read(reply);
    };
    EXPECT_EQ(read("{}").raceStatus, RaceStatus::Pending);
    EXPECT_EQ(read("{}").paths.loungePath, "lounge");
    EXPECT_EQ(read("{}").paths.buttonImagePath, "");
    // The assets are found by their position: the flag moves the choice from the first bundle to
    // the second. An image that is not in the list gives an empty path, as above.
    EXPECT_EQ(read(R"({"isWinnerRace": 1})").paths.loungePath, "winners");
    EXPECT_EQ(read(R"({"raceClientStateMark": "X"})").raceStatus, RaceStatus::None);
    EXPECT_THROW(read(R"({"racePlanId": "x"})"), Error);
}

TEST(RaceParsersTest, ReadTheRacers)
{
    const auto read = [](const char* racers) {
        return RaceRestComms::GetPlanProgress(true).read(
            Json::Object({{"raceThreshold", 5}, {"raceCompetitorsDataParam", Json::Parse(racers)}}));
    };
    const auto progress = read(R"([{"currentBalance": 9, "racePrizes": [{"gTe": "C", "quy": 3000000000}]},
                                   {"currentBalance": -4}])");
    EXPECT_EQ(progress.racersData[0].goods.GetGood<GoodCoins>()->quantity, 3'000'000'000);
    EXPECT_TRUE(progress.racersData[1].goods.IsEmpty());
    EXPECT_EQ(progress.racersData[1].balance, 0);
    // 9 of 5 would be 1.8, so the share is capped at 1.
    EXPECT_EQ(progress.ProgressionOf(9), 1);
    // A model without data has no threshold to divide by and gives 0.
    EXPECT_EQ(RaceProgressModel().ProgressionOf(9), 0);
    EXPECT_THROW(read("[]"), Error);
}

}

}
