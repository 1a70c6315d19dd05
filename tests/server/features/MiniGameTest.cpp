/*
 * Plays a climb from box to box through the mini game's requests and checks states, tickets, gems
 * and coins. While a plan of type T or L is active, M or G starts a climb, P opens a box, R buys
 * the way on after a fall, C takes the winnings home and Q gives them up. Between these requests,
 * PutInNextBox and ClimbTo edit the player's "minigame" record, so that a test can choose the next
 * box and the stage.
 */
#include "server/match/MatchTest.h"

#include "server/net/RestApi.h"
#include "support/Prizes.h"

namespace server {

namespace {

class MiniGameTest : public MatchTest {
protected:
    MiniGameTest()
    {
        m_server.RunFeatures({"miniGame", "albums"});
        m_server.Change(m_player.Id(), [](Player& account) {
            account.level = 14;
            account.gems = 100;
        });
        // The expected counts in the tests start from these three tickets and the 100 gems above.
        m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe": "T", "quy": 3}])"));
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/minigame/" + command, body);
    }
    Json Progress() const { return Ask("getUserPlanProgress"); }
    Json Play(const char* action) const { return Ask("play", Json::Object({{"aTe", action}})); }
    std::string State() const { return Progress()["sTe"].Text(); }
    int64_t Tickets() const { return Progress()["uMb"]["quy"].Long(); }

    void StartPlan(const std::string& type)
    {
        // Ends only when a plan of this type is active, so the type must occur in the running
        // plans. If it is active already, no time passes.
        while (Ask("getActivePlan")["tPe"].Text() != type)
            m_server.Advance(6h);
    }
    // Decides what the player will open.
    void PutInNextBox(const std::string& goods)
    {
        m_server.Change(m_player.Id(), [&](Player& account) {
            account.records["minigame"].Set("next", Json::Parse(goods));
        });
    }
    void ClimbTo(int stage)
    {
        m_server.Change(m_player.Id(), [&](Player& account) {
            // Raises the best stage as well, so that it does not lag behind the current one.
            account.records["minigame"].Set("stage", stage).Set("best", stage);
        });
    }
};

constexpr const char* fall = R"([{"gTe": "BF", "id": 40, "quy": 1}])";
constexpr const char* twoStages = R"([{"gTe": "BF", "id": 41, "quy": 2}])";
constexpr const char* coins = R"([{"gTe": "C", "quy": 700}])";

}

TEST_F(MiniGameTest, ReturnsThePriceOfAClimbWhoseSeasonEndsBeforeTheFirstBox)
{
    StartPlan("T");
    ASSERT_EQ(Play("G")["eNr"].Int(), 0);
    const int64_t left = m_server.Account(m_player.Id()).gems;
    EXPECT_LT(left, 100);
    // The season changes before a box was opened, so the price in gems must turn up among what is
    // owed.
    StartPlan("L");
    const Json owed = m_server.Account(m_player.Id()).owed;
    EXPECT_NE(owed.Write().find(R"("gTe":"G")"), std::string::npos) << owed.Write();
}

TEST_F(MiniGameTest, PaysWhatWasWonWhenThePlayerGoesHome)
{
    StartPlan("T");
    // No climb has begun, so there is no box to open.
    EXPECT_EQ(Play("P")["eNr"].Int(), int(Refused::OutOfTurn));
    EXPECT_EQ(Play("M")["sTe"].Text(), "I");
    EXPECT_EQ(Tickets(), 2);
    PutInNextBox(coins);
    Play("P");
    PutInNextBox(coins);
    // 700 + 700: coins from several boxes are summed in one entry.
    EXPECT_EQ(Play("P")["uATp"][0]["quy"].Int(), 1400);
    PutInNextBox(twoStages);
    Play("P");
    EXPECT_EQ(std::pair(Progress()["cSe"].Int(), Progress()["tMSr"].Int()), std::pair(6, 6));

    const int64_t before = Coins(m_player);
    EXPECT_EQ(Play("C")["sTe"].Text(), "P");
    // The winnings reach the account when the player goes home, and a second C adds nothing.
    EXPECT_EQ(Coins(m_player), before + 1400);
    EXPECT_EQ(Play("C")["eNr"].Int(), int(Refused::OutOfTurn));
    EXPECT_EQ(Coins(m_player), before + 1400);
}

TEST_F(MiniGameTest, TheNarratorPromisesASafeBoxOnlyAfterARevival)
{
    StartPlan("T");
    Play("M");
    PutInNextBox(coins);
    const auto greeting = [this](int stage, int revivals) {
        ClimbTo(stage);
        m_server.Change(m_player.Id(), [=](Player& account) {
            account.records["minigame"].Set("revived", revivals).Set("others", Json::Array());
        });
        return Progress()["aSe"]["ses"][0]["sntcId"].Text();
    };
    const Json sentences = ReadData("miniGame.json")["sentences"];
    // Stage 4 has safe boxes and stage 5 has not, so after one revival the sentence depends on the
    // stage. Without a revival, stage 5 must not use the sentence about it.
    EXPECT_EQ(greeting(5, 1), sentences["revived"][0].Text());
    EXPECT_EQ(greeting(4, 1), sentences["safe"][0].Text());
    EXPECT_NE(greeting(5, 0), sentences["revived"][0].Text());
}

TEST_F(MiniGameTest, AFallCostsEverythingUnlessGemsHelp)
{
    StartPlan("T");
    Play("M");
    PutInNextBox(coins);
    Play("P");
    // From 100 gems, the revivals cost 10, 20 and 40. With 30 left, the fourth fall offers none
    // and R is refused.
    for (const int gemsLeft : {90, 70, 30}) {
        PutInNextBox(fall);
        EXPECT_EQ(Play("P")["sTe"].Text(), "D");
        EXPECT_EQ(Play("R")["uGb"].Int(), gemsLeft);
    }
    PutInNextBox(fall);
    Play("P");
    EXPECT_TRUE(Progress()["rCs"].IsEmpty());
    EXPECT_EQ(Play("R")["eNr"].Int(), int(Refused::CannotPay));
    const int64_t before = Coins(m_player);
    // Giving up forfeits the 700 coins of the first box.
    EXPECT_EQ(Play("Q")["sTe"].Text(), "P");
    EXPECT_EQ(Coins(m_player), before);
}

TEST_F(MiniGameTest, TheTopPaysTheJackpotOnce)
{
    StartPlan("T");
    Play("M");
    ClimbTo(12);
    PutInNextBox(coins);
    const Json reply = Play("P");
    EXPECT_EQ(reply["sTe"].Text(), "C");
    const int64_t jackpot = reply["uATp"][0]["quy"].Long();
    // The reply shows the jackpot alone, without the 700 coins put into this box.
    EXPECT_EQ(jackpot, CoinsIn(ReadData("miniGame.json")["jackpot"]));
    EXPECT_EQ(Play("P")["eNr"].Int(), int(Refused::OutOfTurn));
    // The player has not gone home, so this balance is still without the jackpot, which arrives as
    // something owed.
    const int64_t before = Coins(m_player);
    m_server.Advance(24h * 7); // The season ends first.
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Coins(m_player), before + jackpot);
    StartPlan("L");
    EXPECT_EQ(Progress()["tMSr"].Int(), 12) << "the best stage outlives the season";
}

TEST_F(MiniGameTest, TheFreePlanAsksForARestOrGems)
{
    StartPlan("L");
    EXPECT_EQ(State(), "L");
    EXPECT_EQ(Play("M")["sTe"].Text(), "I");
    // The free plan takes no ticket.
    EXPECT_EQ(Tickets(), 3);
    Play("C");
    m_server.Advance(1h);
    EXPECT_EQ(Play("M")["eNr"].Int(), int(Refused::CannotPay)) << "tickets shorten no rest";
    EXPECT_EQ(Play("G")["uGb"].Int(), 85);
    Play("C");
    // The free climb was eight hours ago and the paid one seven. The rest must be counted from the
    // free one.
    m_server.Advance(7h); // What was paid for has put nothing off.
    EXPECT_EQ(Play("M")["sTe"].Text(), "I");
}

TEST_F(MiniGameTest, TicketsStopAtTheLimit)
{
    StartPlan("T");
    const int64_t most = ReadData("miniGame.json")["ticketCap"].Long();
    // 3 + (cap - 4) = cap - 1. The six tickets granted next would make cap + 5 and are cut to the
    // cap.
    m_server.Grant(m_player.Id(), Json::Array({Json::Object({{"gTe", "T"}, {"quy", most - 4}})}));
    EXPECT_EQ(Tickets(), most - 1);
    m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe": "T", "quy": 6}])"));
    EXPECT_EQ(Tickets(), most);
}

TEST_F(MiniGameTest, BoxesFollowTheStage)
{
    StartPlan("T");
    Play("M");
    // The boxes are not chosen here, so the 60 openings check whatever stages the climbs pass
    // through.
    for (int seen = 0; seen < 60; ++seen) {
        const Json progress = Progress();
        const int stage = progress["cSe"].Int();
        const bool isSafe = stage == 4 || stage == 8;
        EXPECT_EQ(progress["sPs"]["rmGs"].Count(), isSafe ? 2u : 3u);
        EXPECT_NE(progress["sPs"]["gLt"].Count(), 0u);
        // Id 40 is the fall, which must not lead the list on the first stage or a safe one.
        if (isSafe || stage == 1)
            EXPECT_NE(progress["sPs"]["gLt"][0]["id"].Int(), 40);
        const std::string state = Play("P")["sTe"].Text();
        if (state == "I")
            continue;
        Play(state == "D" ? "Q" : "C");
        // Replaces the ticket that the next M takes, so the loop does not run out of them.
        m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe": "T", "quy": 1}])"));
        Play("M");
    }
}

}
