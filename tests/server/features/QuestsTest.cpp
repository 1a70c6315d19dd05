/*
 * Plays the quests feature from the client's side: REST requests read and collect, wire messages
 * play matches, and the server's clock is advanced to reach later seasons. The fixture opens the
 * feature for one player, and the helpers either ask the server or write straight into the
 * player's stored quest record. Tests that need a certain standing ask for the quest first and
 * change its record afterwards. A stage shows as A once it is paid and as C while its prize can be
 * collected.
 */
#include "server/match/MatchTest.h"

#include "support/Prizes.h"

namespace server {

namespace {

constexpr int table = 220; // to 50 points, buy-in 500
// Advancing by this much moves on by one season. Eight steps therefore cover the cycle of four
// seasons twice.
constexpr auto season = 42h;
enum QuestState { Active = 1, Complete };

class QuestsTest : public MatchTest {
protected:
    // Level 10 is the lowest at which the quest opens; the last test shows that level 9 gets none.
    QuestsTest()
    {
        m_server.RunFeatures({"quests"});
        m_server.Change(m_player.Id(), [](Player& account) { account.level = 10; });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/quests/" + command, body);
    }
    // Each call is a new request, so it shows the state at that moment. Without a running quest
    // the list is empty and the result counts as false, which the loops and EXPECT_FALSE below
    // rely on.
    Json Quest() const { return Ask("getQuests")["uQDa"][0]; }
    Json Collect(const Json& stages) const
    {
        return Ask("collectStagePrizes", Json::Object({{"qId", Quest()["qId"]}, {"sIds", stages}}));
    }
    void Set(const std::string& key, const Json& value)
    {
        m_server.Change(m_player.Id(), [&](Player& account) { account.records["quests"].Set(key, value); });
    }
    // Stages count from 1 and the prizes in the data from 0, so stage 2 reads prizes[1]. Stage 0
    // must not be passed.
    static int64_t PrizeOf(size_t stage)
    {
        return ReadData("quests.json")["offers"][size_t(0)]["prizes"][stage - 1]["coins"].Long();
    }
    // Turns the running quest into the kind that pays when a match ends. Without this call the
    // quest is the boost kind, which pays by turns reached.
    void BeginOriginal()
    {
        Quest();
        Set("design", 1);
    }
    // The account must be a tester before X3 is sent, since the server answers other players with
    // an error.
    void Win(int at = table)
    {
        m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
        Start(at);
        m_player.Tell("X3", "1,60");
    }
    // For example "1C 2A".
    static std::string States(const Json& reply)
    {
        std::string states;
        for (const Json& stage : reply["cQSDa"])
            states += (states.empty() ? "" : " ") + stage["sId"].Text() + stage["sTe"].Text();
        return states;
    }
};

}

TEST_F(QuestsTest, ABoostQuestPaysTheTurnsThatThePlayerHasReached)
{
    Quest();
    Start(table);
    const Json awards =
        m_player.Rest().Ask("/services/features/startGame", Json::Object())["qSGRe"]["startGame"]["qDADa"];
    // A third award has to exist, otherwise the sum below could not show that turns not reached
    // stay unpaid.
    ASSERT_GT(awards.Count(), 2u);
    const int secondTurn = awards[1]["tNm"].Int();
    while (m_player.Match().turnsReceived[North] < secondTurn) {
        // A match that ended early would never reach the turn, and the loop would not stop.
        ASSERT_FALSE(m_player.Match().winner);
        if (m_player.IsToMove())
            m_player.PlayLikeTheBot();
        else
            m_server.Advance(1s);
    }
    m_player.Tell("C7");
    EXPECT_EQ(Quest()["cSDa"]["cDp"].Long(), awards[0]["dPs"].Long() + awards[1]["dPs"].Long());
    EXPECT_EQ(Quest()["cMDa"]["cMSNm"].Int(), 0) << "a quit brings no momentum";
}

TEST_F(QuestsTest, OnlyTheTablesOfTheQuestCount)
{
    BeginOriginal();
    for (const int other : {tables::toFiftyPoints, tables::rummy51, 211}) {
        if (other != tables::rummy51)
            Win(other);
        else
            Start(other), m_player.Tell("C7");
        EXPECT_EQ(Quest()["cSDa"]["cDp"].Long(), 0) << other;
    }
    // The same steps at the quest's own table bring points, so the zeros above come from the
    // tables and not from the way of winning.
    Win();
    EXPECT_GT(Quest()["cSDa"]["cDp"].Long(), 0);
}

TEST_F(QuestsTest, AnOriginalQuestPaysAtTheEndOfAMatchAndItsLastStageByAClaim)
{
    BeginOriginal();
    Win();
    const int64_t coins = Coins(m_player);
    const Json end = Ask("endGameSingle");
    EXPECT_EQ(States(end), "1A");
    EXPECT_EQ(end["gLt"][0]["gILt"][0]["quy"].Long(), PrizeOf(1));
    EXPECT_EQ(end["tBe"].Long(), coins + PrizeOf(1));
    m_server.Advance(200s);
    EXPECT_EQ(Ask("endGameSingle")["tBe"].Long(), 0) << "there is nothing more to pay";

    // One win from here completes the quest: stages 1 to 4 are already paid and stay A, while
    // stage 5 becomes C and waits for a claim.
    Set("points", 549);
    Set("collected", Json::Array({1, 2, 3, 4}));
    Win();
    const Json complete = Quest();
    EXPECT_EQ(complete["sTe"].Int(), int(Complete));
    EXPECT_EQ(States(complete), "1A 2A 3A 4A 5C");
    EXPECT_EQ(Collect(Json::Array({5}))["cBe"].Long(), Coins(m_player));
    EXPECT_FALSE(Quest());
}

TEST_F(QuestsTest, AFullQuestTakesNoMorePointsAndEndsWithItsLastPrize)
{
    // Index 4 is the goal of the fifth and last stage, so the quest is full without a match.
    Set("points", Quest()["sDTs"][4].Long());
    EXPECT_TRUE(Quest()["uIGQDa"].IsEmpty());
    Start(table);
    const Json start = m_player.Rest().Ask("/services/features/startGame", Json::Object());
    EXPECT_TRUE(start["qSGRe"]["startGame"]["qDADa"].IsEmpty());
    m_player.Tell("C7");
    EXPECT_EQ(Collect(Json::Array({1, 2, 3, 4, 5}))["sts"].Text(), "S");
    EXPECT_FALSE(Quest());
    // Collecting the last prize leaves no quest for the rest of the season; the next season brings
    // one again.
    m_server.Advance(season);
    EXPECT_TRUE(Quest());
}

TEST_F(QuestsTest, OwesWhatTheClientDidNotAskFor)
{
    BeginOriginal();
    Win();
    // Taken after the win, so that the only difference left at the end is the prize of stage 1.
    // The second sign-in finds nothing more to claim.
    const int64_t coins = Coins(m_player);
    m_player.SignIn();
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    m_player.SignIn();
    EXPECT_TRUE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Coins(m_player), coins + PrizeOf(1));
}

TEST_F(QuestsTest, RefusesPrizesThatAreNotDue)
{
    const Json quest = Quest();
    Set("points", 100);
    EXPECT_EQ(States(Quest()), "1C 2C");
    const int64_t coins = Coins(m_player);
    // With 100 points stages 1 and 2 are due. Refused are an empty list, stages that do not exist,
    // one not yet reached and one named twice.
    for (const char* stages : {"[]", "[0]", "[3]", "[1,1]", "[-1]"})
        EXPECT_EQ(Collect(Json::Parse(stages))["sts"].Text(), "F") << stages;
    EXPECT_EQ(Ask("collectStagePrizes", Json::Parse(R"({"qId":99,"sIds":[1]})"))["sts"].Text(), "F");
    EXPECT_EQ(Collect(Json::Array({2}))["gLt"][0]["quy"].Long(), PrizeOf(2));
    // A request is paid as a whole or not at all: stage 2 is already collected, so stage 1 is not
    // paid either and stays C.
    EXPECT_EQ(Collect(Json::Array({2, 1}))["sts"].Text(), "F");
    EXPECT_EQ(Coins(m_player), coins + PrizeOf(2));
    EXPECT_EQ(States(Quest()), "1C 2A");
}

TEST_F(QuestsTest, MomentumRisesWithMatchesThatFollowEachOther)
{
    BeginOriginal();
    const auto factor = [this] { return Quest()["cMDa"]["fAr"].Double(); };
    EXPECT_EQ(factor(), 1);
    // The factor after the first, second and third win: it rises with the first and the third.
    for (const double expected : {1.5, 1.5, 2.0}) {
        Win();
        EXPECT_EQ(factor(), expected);
    }
    EXPECT_EQ(Quest()["cMDa"]["nMSr"].Int(), -1);
    m_server.Advance(61min);
    EXPECT_EQ(factor(), 1);
}

TEST_F(QuestsTest, ASeasonEndsWithItsPrizesPaidAndTheNextOneBegins)
{
    const Json first = Quest();
    Set("points", 100);
    const int64_t coins = Coins(m_player);
    // The length of a whole season, added to a moment within it, always lands at or after its end.
    m_server.Advance(std::chrono::seconds(first["eDe"].Long() - first["sDe"].Long()));
    const Json second = Quest();
    EXPECT_EQ(ClaimOwed()[0]["quy"].Long(), PrizeOf(1) + PrizeOf(2)) << "The popup shows a single amount.";
    EXPECT_EQ(Coins(m_player), coins + PrizeOf(1) + PrizeOf(2));
    EXPECT_EQ(second["qId"].Int(), first["qId"].Int() + 1);

    // From level 17 on, two of four seasons belong to another event.
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 17; });
    // A new level does not replace the quest that is already running.
    EXPECT_EQ(Quest()["qId"].Int(), second["qId"].Int());
    std::string seasons;
    for (int i = 0; i < 8; ++i) {
        m_server.Advance(season);
        seasons += Quest() ? 'q' : '-';
    }
    // Eight seasons can start anywhere in the cycle: qq--qq--, q--qq--q, --qq--qq or -qq--qq-.
    // Each of these contains at least one of the two patterns.
    EXPECT_EQ(seasons.find("qq--qq") != seasons.npos || seasons.find("--qq--") != seasons.npos, true)
        << seasons;
}

// The client keeps the tables of the last sign-in.
TEST_F(QuestsTest, NamesTablesThatCountEvenBeforeItBegins)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 21; });
    // Steps of 12 hours are shorter than a season of 42, so neither loop can jump over one. The
    // zone is read while no quest runs, and its tables are compared with the quest that comes
    // next.
    while (Quest())
        m_server.Advance(12h);
    const Json zone = m_player.Rest().Ask("/api/ims", Json::Object())["ims"]["iZMp"]["quest-1"];
    while (!Quest())
        m_server.Advance(12h);
    for (const Json& offered : zone["dCt"]["cot"])
        EXPECT_GE(offered["bICns"].Long(), Quest()["dFr"]["min"].Long());
    // The loop above would also pass with no tables at all.
    EXPECT_FALSE(zone["dCt"]["cot"].IsEmpty());
}

TEST_F(QuestsTest, IsClosedBelowItsLevel)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 9; });
    EXPECT_TRUE(Ask("getQuests")["uQDa"].IsEmpty());
    Win();
    EXPECT_EQ(Ask("endGameSingle")["qId"].Int(), 0);
}

}
