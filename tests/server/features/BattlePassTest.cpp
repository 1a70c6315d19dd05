/*
 * Plays the battle pass over its service: crowns are granted, steps of the free and the paid tier
 * are collected, and seasons pass by advancing the clock. Progress shows what the server makes of
 * the crowns, while the account's coins and owed goods show what was really paid. Expected prizes
 * are read from battlePass.json, so the tests follow its amounts. Steps count from 1 in requests
 * but from 0 in that data and in the replies.
 */
#include "server/match/MatchTest.h"

#include "server/services/Service.h"
#include "support/AllFeatures.h"
#include "support/Prizes.h"

namespace server {

namespace {

constexpr auto season = std::chrono::hours(28 * 24);

class BattlePassTest : public MatchTest {
protected:
    BattlePassTest()
    {
        m_server.RunFeatures(AllFeatures()); // The road also pays goods of others.
        m_server.Advance(3 * 24h);           // A season begins then.
        m_server.Change(m_player.Id(), [](Player& account) { account.level = 17; });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/battlepass/" + command, body);
    }
    Json Progress() const { return Ask("getUserPlanProgress"); }
    // Tier 1 is free and tier 2 needs the pass. Both ids are sent as text. Collect(1, 3) pays what
    // the data holds under steps[2]["free"].
    Json Collect(int tier, int step) const
    {
        return Ask("collectStagePrizes",
                   Json::Object({{"tOId", std::to_string(tier)}, {"sOId", std::to_string(step)}}));
    }
    // Grants the crowns directly, without a match.
    void Win(int crowns)
    {
        m_server.Grant(m_player.Id(), Json::Array().Add(Json::Object({{"gTe", "PP"}, {"quy", crowns}})));
    }
    // Reports the second offer of the plan as bought to each service, without a payment. It needs
    // a plan that is for sale at that moment.
    void Buy()
    {
        const Json plan = Ask("getActivePlan");
        m_server.Access([&](World& world) {
            for (const auto& service : world.services) {
                Json reply;
                service->OnPurchased(*world.players.Find(m_player.Id()),
                                     {.id = plan["tCPe"][1]["pId"].Text(), .product = "", .goods = {}},
                                     reply);
            }
        });
    }

    Json Owed() { return m_server.Account(m_player.Id()).owed; }

    const Json m_data = ReadData("battlePass.json");
};

}

TEST_F(BattlePassTest, CollectsEachReachedPrizeOnce)
{
    EXPECT_EQ(Progress()["cSe"].Int(), 1); // the first step is a present
    Win(12);
    const Json progress = Progress();
    EXPECT_EQ(std::pair(progress["bBe"].Int(), progress["cSe"].Int()), std::pair(12, 3));
    std::string states;
    for (const Json& step : progress["bTs"][0]["bSs"])
        states += step["sTe"].Text();
    // With 12 crowns three steps can be collected, the fourth is under way and the fifth has to
    // wait.
    EXPECT_EQ(states.substr(0, 5), "CCCIP");

    const int64_t before = Coins(m_player);
    const int64_t prize = CoinsIn(m_data["steps"][2]["free"]);
    EXPECT_EQ(Collect(1, 3)["sPs"][0]["quy"].Long(), prize);
    EXPECT_EQ(Coins(m_player), before + prize);
    EXPECT_EQ(Collect(1, 3)["eNr"].Int(), int(Refused::AlreadyDone));
    // Step 4 is not reached yet, and the paid tier is closed without the pass; both are a matter
    // of time. Step 31 and tier 0 do not exist, hence the other error.
    EXPECT_EQ(Collect(1, 4)["eNr"].Int(), int(Refused::OutOfTurn));
    EXPECT_EQ(Collect(2, 1)["eNr"].Int(), int(Refused::OutOfTurn));
    EXPECT_EQ(Collect(1, 31)["eNr"].Int(), int(Refused::UnknownAction));
    EXPECT_EQ(Collect(0, 1)["eNr"].Int(), int(Refused::UnknownAction));
    Buy();
    EXPECT_EQ(Collect(2, 1)["sPs"][0]["quy"].Long(), CoinsIn(m_data["steps"][0]["paid"]));
    EXPECT_EQ(Progress()["bTs"][1]["bSs"][0]["sTe"].Text(), "A");
}

TEST_F(BattlePassTest, FillsTheVaultAfterTheLastStep)
{
    Win(415);
    EXPECT_EQ(Progress()["vSe"].Text(), "L");
    // Five crowns complete the road at 420, and the other 45 go into the vault. They fill it
    // twice, as 40 do in the next test.
    Win(5 + 45);
    const Json progress = Progress();
    EXPECT_EQ(progress["vSe"].Text(), "I");
    EXPECT_EQ(progress["cBNm"].Int(), 2);
    Win(9000);
    // However many crowns follow, the fillings stop at 20.
    EXPECT_EQ(Progress()["cBNm"].Int(), 20);
}

TEST_F(BattlePassTest, OwesOnceWhatASeasonLeaves)
{
    Win(420 + 40);
    Buy();
    // Collects both tiers except the paid prize of step 6, so that this and the two fillings of
    // the vault are left over.
    for (int step = 1; step <= 30; ++step)
        for (int tier : {1, 2})
            if (step != 6 || tier == 1)
                EXPECT_TRUE(Collect(tier, step)["sPs"]) << step;
    m_server.Advance(season);
    // Asks twice, since settling the old season again would owe the goods a second time.
    for (int questions = 0; questions < 2; ++questions)
        Ask("getActivePlan");
    EXPECT_EQ(Owed().Count(), 1U);
    EXPECT_EQ(CoinsIn(Owed()[0]["gLt"]),
              2 * m_data["vault"]["coins"].Long() + CoinsIn(m_data["steps"][5]["paid"]));

    const Json progress = Progress();
    EXPECT_EQ(std::pair(progress["bBe"].Int(), progress["cSe"].Int()), std::pair(0, 1));
    EXPECT_FALSE(progress["bTs"][1]["iEe"].Bool());
}

TEST_F(BattlePassTest, PaysNoOutfitTwice)
{
    const auto last = [&] { return Progress()["bTs"][0]["bSs"][29]["gLt"]; };
    // The last free step offers "I" in the first season and, once that was collected, "C" in the
    // next.
    for (const char* prize : {"I", "C"}) {
        EXPECT_EQ(last()[0]["gTe"].Text(), prize);
        Win(420);
        EXPECT_EQ(Collect(1, 30)["sPs"][0]["gTe"].Text(), prize);
        // The exchange must wait for the new season, so that the current one still shows what it
        // paid.
        EXPECT_EQ(last()[0]["gTe"].Text(), prize) << "after it was collected";
        m_server.Advance(season);
    }
}

TEST_F(BattlePassTest, OwesTheFirstPrizeToEverybodyWhoWasThere)
{
    // The request makes the player take part. No crowns are needed, because the first step is
    // reached from the start, and its uncollected prize is owed later.
    EXPECT_EQ(Progress()["bBe"].Int(), 0);
    m_server.Advance(season);
    Ask("getActivePlan");
    EXPECT_EQ(Owed().Count(), 1U);
}

TEST_F(BattlePassTest, ASecondPassLastsForTheNextSeason)
{
    Buy();
    // The second purchase in the same season counts for the next one, and the season after that is
    // without a pass again.
    Buy();
    m_server.Advance(season);
    EXPECT_TRUE(Progress()["bTs"][1]["iEe"].Bool());
    m_server.Advance(season);
    EXPECT_FALSE(Progress()["bTs"][1]["iEe"].Bool());
}

TEST_F(BattlePassTest, IsNotSoldInTheLastThreeDays)
{
    const Time end{std::chrono::seconds(Ask("getActivePlan")["eDe"].Long())};
    // Advances to a given time before the end, so calls must go from longer to shorter times. A
    // second offer in the plan means that the pass is for sale.
    const auto isForSale = [&](Duration beforeEnd) {
        m_server.Advance(end - beforeEnd - m_server.Now());
        return Ask("getActivePlan")["tCPe"].Count() == 2;
    };
    EXPECT_TRUE(isForSale(73h));
    EXPECT_FALSE(isForSale(71h));
}

}
