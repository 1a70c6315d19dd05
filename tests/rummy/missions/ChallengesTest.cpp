#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/ProgressPointView.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummySitAndGoMatch.h"

using namespace rummy;
using enum rummy::ChallengeType;

class ChallengesTest : public WorldTest {
protected:
    static RummyChallenge Make(ChallengeType type, std::vector<int> thresholds)
    {
        RummyChallenge challenge(Challenge(), type, std::make_shared<RummyTableFilterData>());
        challenge.m_thresholds = std::move(thresholds);
        challenge.m_bet = 2500;
        challenge.m_bet_operator = cardGames::BetOperator::Min;
        return challenge;
    }
};

TEST_F(ChallengesTest, SayWhatToDo)
{
    const struct {
        ChallengeType type;
        std::vector<int> thresholds;
        std::string task;
    } cases[] = {
        {Play_X_Games, {1}, "Play 1 match"},
        {Win_X_Games_Row, {}, "Win 5 matches in a row"},
        {Sum_N_Bets, {12'345}, "Buy in for 12.3K in all"},
        {Win_N_Games_In_M_Rounds, {2, 3}, "Win 2 matches in 3 rounds"},
        {Win_N_Game_With_Multiplier_M_Plus, {1, 2}, "Win 1 match with <sprite=2>×2 or more"},
        {Win_N_Game_With_Multiplier_M_Plus, {1}, ""},
        {Earn_N_Points, {2}, ""},
    };
    for (const auto& each : cases)
        EXPECT_EQ(ChallengeTexts::GetTask(Make(each.type, each.thresholds)), each.task);
    EXPECT_EQ(ChallengeTexts::GetTables(Make(Play_X_Games, {1})), "Buy-in from 2,500 on");
}

TEST_F(ChallengesTest, CountWhereTheirTaskCanBeMet)
{
    RummySitAndGoMatch plain;
    plain.m_buy_in = 2500;
    RummySitAndGoMatch stars = plain;
    stars.StarsThresholds = {20, 40};
    stars.StarsMultipliers = {1, 2.5F};
    RummySitAndGoMatch contract = plain;
    contract.GameType = GameType::Contract;
    RummySitAndGoMatch cheap = plain;
    cheap.m_buy_in = 2499;

    const auto counts = [&](const Challenge& challenge) {
        std::string tables;
        for (const auto& [name, table] :
             {std::pair("plain ", &plain), {"stars ", &stars}, {"contract ", &contract}, {"cheap ", &cheap}})
            if (RummyMissionController::IsChallengeActiveInActiveMatch(challenge, *table))
                tables += name;
        return tables;
    };
    EXPECT_EQ(counts(Make(Play_X_Games, {1})), "plain stars contract ");
    EXPECT_EQ(counts(Make(Win_N_Stars, {1})), "stars ");
    EXPECT_EQ(counts(Make(Win_N_Game_With_Multiplier_M_Plus, {1, 2})), "stars ");
    EXPECT_EQ(counts(Make(Win_N_Game_With_Multiplier_M_Plus, {1, 3})), "");
    EXPECT_EQ(counts(Make(Win_Gin_N_Rounds, {1})), "plain stars ");

    RummyChallenge filtered = Make(Play_X_Games, {1});
    filtered.m_rummyTableFilterData->UnifiedVariants = {"RegularC4P"};
    EXPECT_EQ(counts(filtered), "");
    filtered.m_rummyTableFilterData->UnifiedVariants = {"RegularRegular"};
    EXPECT_EQ(counts(filtered), "plain stars contract ");
    filtered.m_bet_operator = cardGames::BetOperator::Max;
    EXPECT_EQ(counts(filtered), "plain stars contract cheap ");
}

TEST_F(ChallengesTest, APointOnTheirBarOffersItsPrizeUntilItIsAwarded)
{
    engine::content::SetAssetsFolder(AssetsFolder);
    const auto point = Template::Make("missions/ProgressPoint")->Get<ProgressPointView>();
    Challenge challenge;
    const auto goods = std::make_shared<common::IMSGoodsList>();
    goods->SetCoinsValue(2500);
    challenge.m_goodsList = goods;
    int collected = 0;
    point->Init(challenge, 0, "12", {point.Get(), [&] { ++collected; }});
    EXPECT_TRUE(point->Need<ui::LabelBase>("Prize/Coins")->Text().ends_with("2.5K"));
    EXPECT_EQ(point->Need<ui::LabelBase>("Point/Text")->Text(), "12");
    const auto collect = point->Need<ui::Button>("Collect");
    EXPECT_FALSE(collect->Object()->IsActive());

    point->MarkAsComplete(false);
    EXPECT_TRUE(collect->Object()->IsActive());
    collect->Click();
    EXPECT_EQ(collected, 1);
    point->MarkAsComplete(true);
    EXPECT_FALSE(collect->Object()->IsActive());
    EXPECT_TRUE(point->Object()->Find("Point/Done")->IsActive());
}
