#include "server/match/MatchTest.h"

#include "server/net/RestApi.h"
#include "support/Prizes.h"

namespace server {

namespace {

constexpr int table = 420; // to 50 points, buy-in 2,500
constexpr int starsTable = 321;

class TopicalsTest : public MatchTest {
protected:
    // Signs in after the clock has moved, so that the player enters while the event runs.
    TopicalsTest()
    {
        m_server.RunFeatures({"topicals"});
        m_server.Change(m_player.Id(), [](Player& account) {
            account.isTester = true;
            account.level = 17;
        });
        m_server.Advance(std::chrono::hours(72)); // The quests of the weekend come first.
        m_player.SignIn();
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/topicalactivity/" + command, body);
    }
    // Chests count from 0, unlike the stages of the quests, which count from 1.
    Json Collect(int chest) const { return Ask("collectStagePrizes", Json::Object({{"oId", chest}})); }
    // The letters of the chests' states.
    std::string Chests() const
    {
        std::string states;
        for (const Json& chest : Ask("getUserPlanProgress")["tSs"])
            states += chest["sSe"].Text();
        return states;
    }
    int64_t Points() const { return Ask("getUserPlanProgress")["iBe"].Long(); }
    // Valid for the first bar only; tests that need the second read bars[1] themselves.
    int64_t Target(size_t chest) const { return m_data["bars"][0][chest].Long(); } // points
    int64_t PrizeOf(size_t chest) const { return CoinsIn(m_data["offers"][0]["prizes"][chest]); }
    void SetPoints(int64_t points)
    {
        m_server.Change(m_player.Id(),
                        [=](Player& account) { account.records["topical"].Set("points", points); });
    }

    const Json m_data = ReadData("topicals.json");
};

}

TEST_F(TopicalsTest, ChestsArePaidOnceAndTheSurplusCountsForTheNextBar)
{
    EXPECT_EQ(Chests(), "CIIII") << "the first chest is free";
    const int64_t before = Coins(m_player);
    EXPECT_EQ(Collect(0)["cBe"].Long(), before + PrizeOf(0));
    m_server.Advance(200s); // after which the request is no repetition
    EXPECT_EQ(Collect(0)["eNr"].Int(), int(Refused::AlreadyDone));
    // Chest 1 has not been reached and chest 9 does not exist. Both get another answer than a
    // chest that was already paid.
    EXPECT_EQ(Collect(1)["eNr"].Int(), int(Refused::Quietly));
    EXPECT_EQ(Collect(9)["eNr"].Int(), int(Refused::Quietly));
    EXPECT_EQ(Coins(m_player), before + PrizeOf(0));

    SetPoints(Target(4) + 30);
    EXPECT_EQ(Chests(), "ACCCC");
    // The order does not matter, and the bar changes only after the last open chest. Then 30
    // points remain, and the first chest of the new bar is not free.
    for (const int chest : {4, 2, 1, 3})
        EXPECT_EQ(Collect(chest)["sts"].Text(), "S");
    EXPECT_EQ(Points(), 30);
    EXPECT_EQ(Chests(), "IIIII");
}

TEST_F(TopicalsTest, AMatchBringsPointsForItsEvents)
{
    Start(table);
    m_player.Tell("X3", "1,60");
    const Message award = Parsed(m_player.Await("PB"));
    EXPECT_EQ(award[2].Number(), 3) << "the knock";
    EXPECT_EQ(award[3].Number(), 3);
    // Field 5 is the new total, field 3 what this match has added.
    EXPECT_EQ(award[5].Number(), Points());
    EXPECT_EQ(award[8].Number(), 3);

    const int64_t before = Points();
    Start(tables::toFiftyPoints);
    m_player.Tell("X3", "1,60");
    EXPECT_EQ(Points(), before) << "the stakes are too low";
    Start(starsTable);
    m_player.Tell("X3", "1,60");
    // The knock brings 3 points and each star 2 at this table: 3 + 3 * 2 = 9 more than before.
    EXPECT_EQ(Points(), before + 3 + 3 * 2) << "a knock and three stars";

    WirePlayer other(m_server, account);
    StartAgainst(other, starsTable);
    other.Tell("C7");
    // One star more, so the sum since the start goes from 9 to 11.
    EXPECT_EQ(Points(), before + 3 + 4 * 2) << "The star of a match that the opponent has left counts, too.";
}

TEST_F(TopicalsTest, NothingCountsOnceTheLastChestIsReached)
{
    const auto tables = [this] { return Ask("getInGameConfigurations")["iGCn"][0]["dFr"][0]["gVt"].Count(); };
    m_server.Change(m_player.Id(), [](Player& account) { account.records["topical"].Set("bar", 1); });
    // One point short in the second bar. The first match adds three and ends at the goal plus 2;
    // the second adds nothing, so the same number is expected twice.
    SetPoints(m_data["bars"][1][4].Long() - 1);
    EXPECT_EQ(tables(), 1u);
    for (int match = 0; match < 2; ++match) {
        Start(table);
        m_player.Tell("X3", "1,60");
        EXPECT_EQ(Points(), m_data["bars"][1][4].Long() + 2) << "a knock brings three";
    }
    EXPECT_EQ(Chests(), "CCCCC");
    // Until the chests are collected no table counts, and the client is told so by an empty list.
    EXPECT_EQ(tables(), 0u);
}

TEST_F(TopicalsTest, TheEventWaitsForAQuestThatBeganAtALowerLevel)
{
    const auto knock = [this] {
        Start(table);
        m_player.Tell("X3", "1,60");
        return Points();
    };
    const auto reachLevel = [this](int level) {
        m_server.Change(m_player.Id(), [=](Player& account) { account.level = level; });
        m_player.SignIn();
    };
    m_server.RunFeatures({"topicals", "quests"});
    for (const bool isQuestFinished : {false, true}) {
        SCOPED_TRACE(isQuestFinished);
        m_server.Change(m_player.Id(), [](Player& account) { account.records.clear(); });
        // The sign-in at level 16 begins the quest, and the one at 17 finds it still running. The
        // event therefore gives no points at first.
        reachLevel(16);
        reachLevel(17);
        EXPECT_EQ(knock(), 0);
        if (isQuestFinished)
            m_server.Change(m_player.Id(), [](Player& account) { account.records["quests"].Remove("end"); });
        EXPECT_EQ(knock(), isQuestFinished ? 3 : 0);
        // Passes into the other half of the week, where points from the event are owed only if
        // there were any. The second step of 84 hours completes the week, so that the next pass
        // starts in the same half.
        m_server.Advance(std::chrono::hours(84));
        EXPECT_EQ(ClaimOwed().IsEmpty(), !isQuestFinished);
        m_server.Advance(std::chrono::hours(84));
    }
}

TEST_F(TopicalsTest, TheEventTakesTurnsWithTheQuestsAndSettlesWhatWasLeft)
{
    SetPoints(Target(4) + m_data["bars"][1][1].Long()); // The surplus opens two chests of the next bar.
    const int64_t before = Coins(m_player);
    m_server.Advance(std::chrono::hours(84));
    EXPECT_EQ(Ask("getActivePlans")["eNr"].Int(), int(Refused::NoPlan));
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    // PH are points of the event, granted here while it is closed. They are enough for chest 1 of
    // the next one, whose chest 0 is free.
    m_server.Grant(m_player.Id(), Json::Array({Json::Object({{"gTe", "PH"}, {"quy", Target(1)}})}));
    m_server.Advance(std::chrono::hours(84));
    EXPECT_EQ(Chests(), "CCIII") << "points from between the events wait for the next one";
    // Seven prizes in total: chests 0 and 1 of the second bar, opened by the surplus, and the five
    // of the first. None was collected, so the claim pays them together.
    int64_t won = PrizeOf(0) + PrizeOf(1);
    for (size_t chest = 0; chest < 5; ++chest)
        won += PrizeOf(chest);
    EXPECT_EQ(Coins(m_player), before + won);
}

}
