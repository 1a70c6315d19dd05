#include "server/match/MatchTest.h"

#include "server/net/RestApi.h"
#include "support/Prizes.h"

namespace server {

namespace {

constexpr int bigTable = 310; // one round, buy-in 1,000

class RaceTest : public MatchTest {
protected:
    // The cheats need a tester. The level must be high enough for a plan: at level 9 the server
    // answers NoPlan.
    RaceTest()
    {
        m_server.RunFeatures({"race"});
        m_server.Change(m_player.Id(), [](Player& account) {
            account.isTester = true;
            account.level = 12;
        });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/race/" + command, body);
    }
    std::string State() const { return Ask("getActivePlan")["raceClientStateMark"].Text(); }
    // Works only after the ended race has been collected, since the state must be A by then. The
    // extra second puts the clock past the end of the pause and not exactly on it.
    void AdvanceToNextRace()
    {
        const Json plan = Ask("getActivePlan");
        EXPECT_EQ(plan["raceClientStateMark"].Text(), "A");
        const Time next{std::chrono::seconds(plan["raceCoolDownEndDateSec"].Long())};
        EXPECT_LE(next - m_server.Now(), 24h);
        m_server.Advance(next - m_server.Now() + 1s);
    }
    void Win(int table)
    {
        Start(table);
        m_player.Tell("X3", "1,60");
    }
    // Index 0 is the player, 1 to 4 are the rivals. A request with keepsPrevious false still
    // reports the old previous balance, but moves it up to the current one for later requests. The
    // default therefore leaves the server's record as it was.
    Json Racer(size_t index, bool keepsPrevious = true) const
    {
        return Ask("getUserPlanProgress", Json::Object({{"shouldKeepPreviousBalance",
                                                         keepsPrevious}}))["raceCompetitorsDataParam"][index];
    }

    const Json m_data = ReadData("race.json");
};

}

TEST_F(RaceTest, GoesOnWhenAWrongDateIsRightAgain)
{
    Ask("assignUserToRace");
    Ask("cheats/setUserItemsBalance", Json::Object({{"rib", 2}}));
    const Json end = Ask("getActivePlan")["raceEndDateSec"];
    // Three days ahead the race is past its end and shows C; 300 days back it still runs. The
    // state is asked for at the wrong date as well, so the server has dealt with that date before
    // the clock returns.
    for (const int days : {3, -300}) {
        m_server.Advance(days * 24h);
        EXPECT_EQ(State(), days > 0 ? "C" : "I");
        m_server.Advance(-days * 24h);
        EXPECT_EQ(State(), "I");
        EXPECT_EQ(Racer(0)["currentBalance"].Int(), 2);
        EXPECT_EQ(Ask("getActivePlan")["raceEndDateSec"].Long(), end.Long());
    }
}

TEST_F(RaceTest, IsWonByWinsAtTheTablesThatCount)
{
    EXPECT_EQ(State(), "P");
    EXPECT_EQ(Ask("collectPrize")["eNr"].Int(), int(Refused::OutOfTurn));
    const Json joined = Ask("assignUserToRace");
    EXPECT_EQ(joined["raceCompetitorsDataParam"].Count(), 5U);
    // Mark 7 stands for a race that counts wins, mark 6 further down for one that counts coins.
    EXPECT_EQ(joined["gameEventMark"].Int(), 7);

    Win(tables::oneRound);
    EXPECT_EQ(Racer(0)["currentBalance"].Int(), 0) << "the stakes are too low";
    Win(bigTable);
    // Field 8 tells what the match brought to the race: here one win, in a race for coins the
    // amount.
    EXPECT_EQ(Parsed(m_player.Await("R2"))[8].text, "1");
    // This request reports 0 and then takes over the current balance, so the next one reports 1.
    EXPECT_EQ(Racer(0, false)["previousBalance"].Int(), 0);
    EXPECT_EQ(Racer(0)["previousBalance"].Int(), 1);

    const int64_t before = Coins(m_player);
    // One win short of the goal, so the next match ends the race.
    Ask("cheats/setUserItemsBalance", Json::Object({{"rib", m_data["winsToReach"].Int() - 1}}));
    Win(bigTable);
    EXPECT_EQ(State(), "C");
    EXPECT_EQ(Racer(0)["currentPosition"].Int(), 1);
    // Prize 0 belongs to the first place. Asking for another one is refused and leaves the prize
    // to be collected.
    EXPECT_EQ(Ask("collectPrize", Json::Object({{"pzId", 1}}))["eNr"].Int(), int(Refused::OutOfTurn));
    const Json prize = Ask("collectPrize", Json::Object({{"pzId", 0}}));
    EXPECT_EQ(prize["coinsBalance"].Long(), Coins(m_player));
    // Greater and not equal, because the match won since then has changed the coins, too.
    EXPECT_GT(Coins(m_player), before + CoinsIn(m_data["offers"][0]["prizes"][0]));
    EXPECT_EQ(Ask("collectPrize", Json::Object({{"pzId", 0}}))["eNr"].Int(), int(Refused::OutOfTurn));

    // The next one is among winners, and for coins.
    AdvanceToNextRace();
    EXPECT_EQ(Ask("getActivePlan")["isWinnerRace"].Int(), 1);
    EXPECT_EQ(Ask("assignUserToRace")["gameEventMark"].Int(), 6);
    Win(bigTable);
    EXPECT_EQ(Racer(0)["currentBalance"].Int(), 1000);
}

TEST_F(RaceTest, NobodyOvertakesAPlayerWhoHasJustWonIt)
{
    // ASSERT ends the test at the first pass in which a rival stands ahead.
    for (int i = 0; i < 20; ++i) {
        // A player can join only once a day, so the old plan has to go before each pass.
        Ask("cheats/purgeUserPlan");
        Ask("assignUserToRace");
        Ask("cheats/setUserItemsBalance", Json::Object({{"rib", m_data["winsToReach"].Int() - 1}}));
        const int64_t now = m_server.Now().time_since_epoch() / 1s;
        m_server.Change(m_player.Id(), [&](Player& account) {
            Json rivals = Json::Array();
            for (Json rival : account.records["race"]["rivals"])
                rivals.Add(rival.Set("times", Json::Array({now - 3, now - 2, now - 1, now + 36'000})));
            account.records["race"].Set("rivals", rivals);
        });
        Win(bigTable);
        ASSERT_EQ(Racer(0)["currentPosition"].Int(), 1);
    }
}

TEST_F(RaceTest, CountsTheCoinsThatTheResultsShow)
{
    // Replacing the record with number 1 leads straight to a race for coins, without winning one
    // first.
    m_server.Change(m_player.Id(),
                    [](Player& account) { account.records["race"] = Json::Object({{"number", 1}}); });
    EXPECT_EQ(Ask("assignUserToRace")["gameEventMark"].Int(), 6);
    Win(tables::stars);
    EXPECT_EQ(Parsed(m_player.Await("R2"))[8].text, "3000") << "twice the buy-in";
}

TEST_F(RaceTest, EndsWhileThePlayerIsAway)
{
    Ask("assignUserToRace");
    m_server.Advance(25h);
    EXPECT_EQ(State(), "C");
    std::string places;
    for (size_t i = 0; i < 5; ++i)
        places += Racer(i)["currentPosition"].Text();
    // A player without a win can share that with one rival at most, so the place is 4 or 5.
    EXPECT_GE(places[0], '4') << "One of the others may have no win either.";
    EXPECT_FALSE(Racer(0).Has("racePrizes"));
    // Sorted, the places must read 12345: none is missing and none is given twice.
    std::ranges::sort(places);
    EXPECT_EQ(places, "12345");
    m_server.Advance(30 * 24h);
    EXPECT_EQ(State(), "C") << "it waits until the player has seen it";
    // Collecting without a prize still succeeds and is what closes the race; until then it stays
    // at C even after 30 days.
    EXPECT_EQ(Ask("collectPrize", Json::Object({{"pzId", 1}}))["racePrizes"].Count(), 0U);
    EXPECT_NE(State(), "C");
}

TEST_F(RaceTest, IsHeldOnceADay)
{
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(State(), "P");
        Ask("assignUserToRace");
        Ask("cheats/instantLoseCheat");
        EXPECT_EQ(Ask("collectPrize", Json::Object({{"pzId", 1}}))["sts"].Text(), "S");
        // The race of this day is over, so joining again is refused until the pause ends.
        EXPECT_EQ(Ask("assignUserToRace")["eNr"].Int(), int(Refused::OutOfTurn));
        AdvanceToNextRace();
    }
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 9; });
    EXPECT_EQ(Ask("getActivePlan")["eNr"].Int(), int(Refused::NoPlan));
}

TEST_F(RaceTest, HasRivalsWhoRunWhileThePlayerPlays)
{
    Ask("assignUserToRace");
    const auto gains = [this] {
        int sum = 0;
        // Starts at 1 to leave the player out of the sum.
        for (size_t i = 1; i < 5; ++i)
            sum += Racer(i)["currentBalance"].Int();
        return sum;
    };
    const int before = gains();
    // Stops one win before the goal, so the race is still running when the rivals are compared.
    for (int i = 1; i < m_data["winsToReach"].Int(); ++i)
        Win(bigTable);
    m_server.Advance(1min);
    EXPECT_GT(gains(), before + 1);
    EXPECT_EQ(State(), "I");
}

}
