#include "cardGames/comm/CardGamesCommands.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/contests/Contest.h"
#include "cardGames/models/TestModels.h"
#include "engine/WorldTest.h"

using cardGames::CardGamesCommands;
using cardGames::CardGamesCommManager;
using common::MainCommands;
using engine::data::Json;

TEST(CardGamesCommandsTest, LeaveOutWhatIsNotKnown)
{
    EXPECT_EQ(CardGamesCommands::ClaimBonus({.type = 12}).RequestData.Write(),
              R"({"bTe":12,"bSTe":0,"nFs":0,"iCe":"","eUD":{"uRe":0},"iRm":0})");
    EXPECT_EQ(
        CardGamesCommands::ClaimBonus(
            {.type = 8, .token = "t", .senderIds = {"7", "9"}, .isRedeem = true, .imsMetadata = "m"})
            .RequestData.Write(),
        R"({"bTe":8,"bSTe":0,"nFs":0,"iCe":"","bTn":"t","eUD":{"uRe":0,"sId":["7","9"]},"iRm":1,"mDa":"m"})");
    EXPECT_EQ(CardGamesCommands::UpdateUserAvatar(Json::Object(), "", false).RequestData.Write(),
              R"({"avr":{}})");
    EXPECT_EQ(MainCommands::SendLoggingData(1002003, 2, nullptr, "User", "log").RequestData.Write(),
              R"({"aVn":1002003,"plm":2,"uId":null,"tId":"User","lDa":"log"})");
    EXPECT_EQ(MainCommands::IMSPullRequest(5, {}).RequestData.Write(), R"({"eId":5})");
    EXPECT_EQ(MainCommands::IMSExchange(5, "m", nullptr).RequestData.Write(),
              R"({"eId":5,"mDa":"m","aVe":null})");
}

TEST(CardGamesCommandsTest, AdsHaveACodeForTheirPrecision)
{
    const std::pair<const char*, int> cases[] = {{"publisher_defined", 1}, {"undefined", 4}, {"Exact", 5}};
    for (const auto& [precision, code] : cases)
        EXPECT_EQ(CardGamesCommands::SendAdData("RV", 0.25, precision).RequestData["ePe"].Int(), code);
}

class CardGamesRepliesTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> models = engine::SceneObject::Make("models")->Add<testModels::Models>();
};

TEST_F(CardGamesRepliesTest, ClaimsBringGoodsAndAnyBalance)
{
    const auto read = [](const auto& query, const char* reply) {
        const CardGamesCommands::Claim claim = query.Read(Json::Parse(reply));
        EXPECT_EQ(claim.newCoinsBalance, 3'000'000'000) << query.Command;
        return claim.bonusAwarded.goodsList;
    };
    const char* bonus = R"({"cBe":3000000000,"bAd":{"cGs":500,"bTe":1,"nSIl":60},"ims":{"bPe":{"ver":"9"}}})";
    EXPECT_EQ(read(CardGamesCommands::ClaimBonus({.type = 1}), bonus)->CoinsValue(), 500);
    EXPECT_EQ(models->m_cashier->CashierVersion, "9");
    EXPECT_EQ(read(CardGamesCommands::ClaimContestReward(3), bonus)->CoinsValue(), 500);

    // The claim has succeeded, so an unreadable store must not lose its goods.
    const char* goods = R"({"cBe":3e9,"rGs":[{"gTe":"C","quy":700}],"ims":{"bPe":{"ver":"10","pks":[1]}}})";
    EXPECT_EQ(read(CardGamesCommands::ClaimIMSBonus(nullptr, "m"), goods)->CoinsValue(), 700);
    EXPECT_EQ(models->m_cashier->CashierVersion, "9");
    EXPECT_EQ(read(CardGamesCommands::ClaimSingleChallenge("11", "1"), goods)->CoinsValue(), 700);
    EXPECT_EQ(read(CardGamesCommands::ClaimMissionReward(11), goods)->CoinsValue(), 700);

    for (const auto& query :
         {CardGamesCommands::ClaimContestReward(3), CardGamesCommands::ClaimMissionReward(11)})
        EXPECT_EQ(query.Read(Json::Parse("{}")).newCoinsBalance, -1) << "no balance is not a balance of 0";
}

TEST_F(CardGamesRepliesTest, AllChallengesAtOnceBringWhatEachIsWorth)
{
    const auto claim = CardGamesCommands::ClaimChallenges("11").Read(Json::Parse(
        R"({"cBe":3e9,"cPs":[{"oId":2,"rGs":[{"gTe":"C","quy":5}]},{"oId":1,"rGs":[{"gTe":"C","quy":7}]}]})"));
    EXPECT_EQ(claim.newCoinsBalance, 3'000'000'000);
    ASSERT_EQ(claim.imsGoodsList.size(), 2u);
    EXPECT_EQ(claim.imsGoodsList[0].m_challengeIndex, 2);
    EXPECT_EQ(claim.imsGoodsList[1].m_imsGoodsList->CoinsValue(), 7);
}

TEST_F(CardGamesRepliesTest, PurchasesBringMissionsOnWhereTheyCount)
{
    int updates = 0;
    CardGamesCommManager::OnMissionUpdatedFromPurchase.Add(models.Get(), [&](const auto&) { ++updates; });
    const auto buy = [](const char* missions) {
        const Json reply = Json::Object({{"cBe", 3'000'000'000},
                                         {"rGs", Json::Parse(R"([{"gTe":"C","quy":700}])")},
                                         {"chs", Json::Parse(missions)}});
        const auto bought = CardGamesCommands::Purchase({.Command = "buy"}).Read(reply);
        EXPECT_EQ(bought.newCoinsBalance, 3'000'000'000);
        EXPECT_EQ(bought.bonusAwarded.goodsList->CoinsValue(), 700);
    };
    buy("[]");
    EXPECT_EQ(updates, 0);
    buy(R"([{"mId":"7","oId":2,"sts":"C"}])");
    EXPECT_EQ(updates, 1);
}

TEST_F(CardGamesRepliesTest, MissionsOfAnOfferLeaveTheDailyOnes)
{
    const auto take = [](const char* missions) {
        CardGamesCommands::GetChallengesMission(false).Read(Json::Object({{"msns", Json::Parse(missions)}}));
    };
    take(R"([{"mId":"1","mTe":1,"chs":[]},{"mId":"2","mTe":5,"chs":[]}])");
    take(R"([{"mId":"3","mTe":5,"chs":[]}])");
    ASSERT_EQ(models->DailyMissions.size(), 1u);
    EXPECT_EQ(models->DailyMissions[0]->m_mission_id, "1");
    ASSERT_EQ(models->m_missions.size(), 2u);
    EXPECT_EQ(models->m_missions[1]->m_mission_id, "3");
}

TEST_F(CardGamesRepliesTest, WhatMakesNoSenseIsNoAnswer)
{
    const auto ask = [](bool success, const char* reply) {
        std::string answer = "none";
        const engine::Owner owner;
        const auto request =
            CardGamesCommands::GetContestsPaytable(5).Then(&owner, [&](const auto& paytable) {
                answer = paytable ? std::to_string(paytable->contestPaytable.m_id) : "nothing";
            });
        request.OnResponse(
            {success ? common::RequestEnd::Succeeded : common::RequestEnd::Refused, Json::Parse(reply)});
        return answer;
    };
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":["1"],"num_pl":{"1-5":[1]}}]})"), "5");
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":[],"num_pl":{"1-5":[1]}}]})"), "nothing");
    EXPECT_EQ(ask(false, R"({"eNr":1})"), "nothing");
}

TEST_F(CardGamesRepliesTest, PrizesArriveWithoutMissions)
{
    const auto reply = CardGamesCommands::GetChallengesMission(false).Read(
        Json::Parse(R"({"msns":[],"mAGs":[{"mId":4,"gLt":[{"gTe":"C","quy":50}]}],"nMDe":null,"nMDIl":9})"));
    ASSERT_EQ(reply.missions_to_claim.size(), 1u);
    EXPECT_EQ(reply.missions_to_claim[0].m_mission_prize->CoinsValue(), 50);
    EXPECT_EQ(reply.next_mission_date, -1);
}
