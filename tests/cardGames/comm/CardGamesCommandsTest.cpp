/*
 * Checks the JSON that commands send and what is read from the replies. A query holds its request
 * together with the function that reads its reply, so a test can use either half without a server.
 * Reading a purchase does more than return a result: it also passes on the missions the reply
 * contains.
 */
#include "cardGames/comm/CardGamesCommands.h"

#include "cardGames/contests/ContestCommands.h"
#include "cardGames/missions/MissionCommands.h"
#include "cardGames/missions/MissionController.h"
#include "common/marketing/MarketingCommands.h"
#include "common/store/Cashier.h"
#include "engine/WorldTest.h"
#include "support/TestModels.h"

using namespace cardGames;
using common::MainCommands;
using common::MarketingCommands;
using engine::data::Json;

TEST(CardGamesCommandsTest, LeaveOutWhatIsNotKnown)
{
    // The whole text is compared, so the order of the members counts too. Token, senders and
    // metadata are left out when they are not given, while "iCe" is sent empty and "iRm" as 0.
    EXPECT_EQ(CardGamesCommands::ClaimBonus({.type = 12}).request.requestData.Write(),
              R"({"bTe":12,"bSTe":0,"nFs":0,"iCe":"","eUD":{"uRe":0},"iRm":0})");
    EXPECT_EQ(
        CardGamesCommands::ClaimBonus(
            {.type = 8, .token = "t", .senderIds = {"7", "9"}, .isRedeem = true, .imsMetadata = "m"})
            .request.requestData.Write(),
        R"({"bTe":8,"bSTe":0,"nFs":0,"iCe":"","bTn":"t","sId":["7","9"],"eUD":{"uRe":0},"iRm":1,"mDa":"m"})");
    EXPECT_EQ(CardGamesCommands::UpdateUserAvatar(Json::Object(), "", false).requestData.Write(),
              R"({"avr":{},"uFA":false})");
    // A user id of null is sent as null and not left out.
    EXPECT_EQ(MainCommands::SendLoggingData(1002003, 2, nullptr, "User", "log").requestData.Write(),
              R"({"aVn":1002003,"plm":2,"uId":null,"tId":"User","lDa":"log"})");
    EXPECT_EQ(MarketingCommands::IMSPullRequest(5, {}).request.requestData.Write(), R"({"eId":5})");
    // Here "aVe" is null on purpose and is sent, whereas the pull request above leaves out what it
    // was not given.
    EXPECT_EQ(MarketingCommands::IMSExchange(5, "m", nullptr).request.requestData.Write(),
              R"({"eId":5,"mDa":"m","aVe":null})");
}

TEST(CardGamesCommandsTest, AdsHaveACodeForTheirPrecision)
{
    const std::pair<const char*, int> cases[] = {{"publisher_defined", 1}, {"undefined", 4}, {"Exact", 5}};
    for (const auto& [precision, code] : cases)
        EXPECT_EQ(CardGamesCommands::SendAdData("RV", 0.25, precision).requestData["ePe"].Int(), code);
}

class CardGamesRepliesTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("models")->Add<testModels::Models>();
};

TEST_F(CardGamesRepliesTest, ClaimsBringGoodsAndAnyBalance)
{
    // The queries have different types but share the names of their members, so one generic
    // function reads them all. It checks the balance itself and returns the goods for the caller
    // to check.
    const auto read = [](const auto& query, const char* reply) {
        const CardGamesCommands::Claim claim = query.read(Json::Parse(reply));
        EXPECT_EQ(claim.newCoinsBalance, 3'000'000'000) << query.request.command;
        return claim.bonusAwarded.goodsList;
    };
    // The coins stand here as a plain "cGs". The other replies list them under "rGs", and both
    // must end up in the same list of goods.
    const char* bonus = R"({"cBe":3000000000,"bAd":{"cGs":500,"bTe":1,"nSIl":60},"ims":{"bPe":{"ver":"9"}}})";
    EXPECT_EQ(read(CardGamesCommands::ClaimBonus({.type = 1}), bonus)->CoinsValue(), 500);
    EXPECT_EQ(read(ContestCommands::ClaimContestReward(3), bonus)->CoinsValue(), 500);

    // The claim has succeeded, so a package that can't be read must not lose its goods.
    const char* goods = R"({"cBe":3e9,"rGs":[{"gTe":"C","quy":700}],"ims":{"bPe":{"ver":"10","pks":[1]}}})";
    // These replies write the balance as 3e9, which has to be read as the whole number 3000000000,
    // and "pks" holds a number where a package can't be read.
    EXPECT_EQ(read(CardGamesCommands::ClaimIMSBonus(nullptr, "m"), goods)->CoinsValue(), 700);
    EXPECT_EQ(read(MissionCommands::ClaimSingleChallenge("11", "1"), goods)->CoinsValue(), 700);
    EXPECT_EQ(read(MissionCommands::ClaimMissionReward(11), goods)->CoinsValue(), 700);

    // An empty reply must still be readable, as both kinds of claim show.
    for (const auto& query :
         {ContestCommands::ClaimContestReward(3), MissionCommands::ClaimMissionReward(11)})
        EXPECT_EQ(query.read(Json::Parse("{}")).newCoinsBalance, -1) << "no balance is not a balance of 0";
}

TEST_F(CardGamesRepliesTest, PurchasesBringMissionsOnWhereTheyCount)
{
    const auto missions = engine::SceneObject::Make("Missions")->Add<MissionController>();
    int updates = 0;
    // The reply's reader is not told of this controller, yet its event has to be raised by the
    // reading.
    missions->PurchaseCounted.Add(m_models.Get(), [&](const auto&) { ++updates; });
    const auto buy = [](const char* missions) {
        const Json reply = Json::Object({{"cBe", 3'000'000'000},
                                         {"rGs", Json::Parse(R"([{"gTe":"C","quy":700}])")},
                                         {"chs", Json::Parse(missions)}});
        const auto bought = CardGamesCommands::Purchase({.command = "buy"}).read(reply);
        EXPECT_EQ(bought.newCoinsBalance, 3'000'000'000);
        EXPECT_EQ(bought.bonusAwarded.goodsList->CoinsValue(), 700);
    };
    // An empty list of missions raises no event, though the coins have arrived.
    buy("[]");
    EXPECT_EQ(updates, 0);
    // One mission in the list raises the event once, which brings the total to 1.
    buy(R"([{"mId":"7","oId":2,"sts":"C"}])");
    EXPECT_EQ(updates, 1);
}
