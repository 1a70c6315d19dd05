/*
 * Drives the contests over the wire, from their timetable to the payment of prizes. The fixture
 * runs this feature alone and moves the clock to where a pair of contests is under way. Players
 * then get points, either by playing matches or by having them written into the account, and the
 * tests read lists, standings and awards back. A contest is first to come, then running, then
 * over, and its awards can be claimed only at the end. Points written by hand are in the millions
 * where a player has to stay ahead of the rivals, who score by the clock.
 */
#include "server/World.h"
#include "server/accounts/Wallet.h"
#include "server/match/MatchTest.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

// Index into the list of running contests, for Running.
constexpr int gin = 0;
constexpr int ginTable = 410;        // buy-in 2,500
constexpr int multipliedTable = 432; // buy-in 4,000, with five times the buy-in for a win
constexpr int rummy51Table = 413;    // buy-in 5,000

class ContestsTest : public MatchTest {
protected:
    ContestsTest()
    {
        m_server.RunFeatures({"contests"});
        m_server.Advance(2h + 10min); // to the second hour of two contests
    }

    // The tests use three lists of the reply: oGg has the running contests, fUe those to come and
    // cOd those that are over.
    Json Lists(const WirePlayer& who) const
    {
        return who.Rest().Ask("/api/getContests", Json::Object())["cOts"];
    }
    Json Running(int contest) const { return Lists(m_player)["oGg"][size_t(contest)]; }
    Json Leaderboard(const Json& contest) const
    {
        return m_player.Rest().Ask("/api/getContestsLeaderBoard",
                                   Json::Object({{"ctId", contest["ctId"]}}))["pLs"];
    }
    static Json Awards(const WirePlayer& who)
    {
        return who.Rest().Ask("/api/getContestsAwards", Json::Object())["cAd"];
    }
    // Takes whatever has a ctId, so a test can also try to claim a contest that still runs.
    Json Claim(const Json& award) const
    {
        return m_player.Rest().Ask("/api/claimContestPrize", Json::Object({{"ctId", award["ctId"]}}));
    }
    // Replaces the whole list of entries, so the account's points in other contests are lost.
    void SetPoints(const WirePlayer& who, const Json& contest, int64_t points)
    {
        m_server.Change(who.Id(), [&](Player& account) {
            account.records["contests"].Set(
                "entries", Json::Object({{contest["ctId"].Text(), Json::Object({{"points", points}})}}));
        });
    }
    // Returns the standing that goes with the end of the match.
    Json Finish(int table, bool isWon)
    {
        // Goes with the X3 message, which ends the match with the chosen result: 1 in front for a
        // win, 0 for a loss.
        m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
        Start(table);
        m_player.Tell("X3", isWon ? "1,60" : "0,60");
        return StandingIn(m_player.Await("C5"));
    }
    // The standings travel packed in field 8 of the message. For a match that no contest counts
    // the value is blank, which the tests read as false.
    static Json StandingIn(const std::string& end) { return WirePlayer::Unpack(Parsed(end)[8])["mLBs"][0]; }
    // A player who isn't listed gets 0, the same as one listed without points.
    static int64_t OwnPoints(const Json& standing, int id)
    {
        for (const Json& each : standing["pLs"])
            if (each["uky"].Int() == id)
                return each["pts"].Long();
        return 0;
    }
};

}

// Ten hours cover two rounds of five, each with three hours in which a pair runs, hence 6.
TEST_F(ContestsTest, AreAlwaysToComeAndOverAndRunForThreeOfFiveHours)
{
    int running = 0;
    for (int hour = 0; hour < 10; ++hour, m_server.Advance(1h)) {
        const Json lists = Lists(m_player);
        EXPECT_TRUE(lists["fUe"].Count() >= 2 && lists["cOd"].Count() >= 2) << hour;
        running += lists["oGg"].Count() == 2;
        for (const Json& list : {lists["oGg"], lists["fUe"]})
            for (const Json& contest : list)
                EXPECT_GT(contest["tTs"].Long(), 0);
    }
    EXPECT_EQ(running, 6);
}

TEST_F(ContestsTest, ListTheResultOfTheLastEveningADayLater)
{
    const Json contest = Running(gin);
    SetPoints(m_player, contest, 1);
    m_server.Advance(24h);
    const Json over = Lists(m_player)["cOd"];
    const auto found = std::ranges::find_if(
        over, [&](const Json& each) { return each["ctId"].Int() == contest["ctId"].Int(); });
    // Stops here if the contest is missing, because the next line reads through the iterator.
    ASSERT_NE(found, over.end());
    EXPECT_GT((*found)["rak"].Int(), 0);
    EXPECT_EQ(over.Count(), 5U) << "two pairs, and the player's own";
}

TEST_F(ContestsTest, RivalsScoreOnTheClockAndThePoolGrowsWithThem)
{
    const Json before = Running(gin);
    m_server.Advance(90min);
    const Json after = Running(gin);
    EXPECT_GT(after["tPs"].Int(), before["tPs"].Int());
    EXPECT_GT(after["tPPl"].Long(), before["tPPl"].Long());
    EXPECT_GE(after["tPPl"].Long(), after["pTPPl"].Long());
    const Json players = Leaderboard(after);
    std::set<std::string> names;
    for (const Json& each : players)
        names.insert(each["avr"]["n"].Text());
    // A set drops duplicates, so the counts agree only if the players all have different names.
    EXPECT_EQ(int(names.size()), after["tPs"].Int());
    EXPECT_GE(players[0]["pts"].Long(), players[1]["pts"].Long());
}

TEST_F(ContestsTest, ThePointsComeWithTheFirstDeal)
{
    EXPECT_TRUE(StandingIn(Start(ginTable)));
}

// The totals add up within a contest. At the first table a win brings twice the buy-in, 2 x 2,500
// = 5,000, and a defeat the buy-in itself, which makes 7,500. The table with the factor five adds
// 5 x 4,000, for 27,500. In the other contest a defeat brings nothing and a win 2 x 5,000.
TEST_F(ContestsTest, AMatchBringsItsBuyInTimesTheFactorOfItsTable)
{
    const struct {
        int table;
        bool isWon;
        int64_t points; // altogether
    } matches[] = {
        {ginTable, true, 5000},   {ginTable, false, 7500},      {multipliedTable, true, 27'500},
        {rummy51Table, false, 0}, {rummy51Table, true, 10'000},
    };
    m_server.Grant(m_player.Id(), Wallet::Coins(100'000));
    for (const auto& match : matches)
        EXPECT_EQ(OwnPoints(Finish(match.table, match.isWon), m_player.Id()), match.points) << match.table;
    EXPECT_FALSE(Finish(tables::oneRound, true)) << "a table outside the contest";

    m_server.Change(m_player.Id(), [](Player& account) { account.level = 9; });
    EXPECT_FALSE(Finish(ginTable, true)) << "below the level";
}

// Both start level at 9,000,000, so the match alone decides who leads: 5,000 for the winner
// against 2,500 for the loser leaves the difference of 2,500.
TEST_F(ContestsTest, BothPlayersOfAMatchReadTheSameStandings)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    for (const bool isWon : {true, false}) {
        WirePlayer other(m_server, account);
        const Json contest = Running(gin);
        SetPoints(m_player, contest, 9'000'000);
        SetPoints(other, contest, 9'000'000);
        StartAgainst(other, ginTable);
        m_player.Tell("X3", isWon ? "1,60" : "0,60");
        const Json own = StandingIn(m_player.Await("C5"))["tOp3"];
        const Json others = StandingIn(other.Await("C5"))["tOp3"];
        EXPECT_EQ(own.Write(), others.Write());
        EXPECT_EQ(own[0]["uky"].Int(), (isWon ? m_player : other).Id());
        EXPECT_EQ(own[0]["pts"].Long() - own[1]["pts"].Long(), 2500);
        // Otherwise this opponent, with more than nine million points, would still be among the
        // best three in the second pass.
        m_server.Change(other.Id(), [](Player& player) { player.records.erase("contests"); });
    }
}

TEST_F(ContestsTest, AMatchThatBeganInTimeCountsHoweverLongItLasts)
{
    WirePlayer other(m_server, account);
    const Json contest = Running(gin);
    SetPoints(other, contest, 9'000'000);
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    // The match begins 30 seconds before the end, and a turn of an hour keeps it open through the
    // 40 minutes that follow.
    m_server.Advance(std::chrono::seconds(contest["tTs"].Long()) - 30s);
    Start(ginTable, {.firstMover = North, .turnTime = 3600s});
    m_server.Advance(40min);
    EXPECT_TRUE(Awards(other).IsEmpty()) << "The results wait for the match.";
    m_player.Tell("X3", "1,60");
    m_server.Advance(2min);
    EXPECT_EQ(Awards(other).Count(), 1U);
    EXPECT_EQ(m_server.Account(m_player.Id())
                  .records["contests"]["entries"][contest["ctId"].Text()]["points"]
                  .Int(),
              5000);
}

TEST_F(ContestsTest, TheResultsDontWaitForAMatchThatBothHaveLeft)
{
    WirePlayer other(m_server, account);
    WirePlayer best(m_server, account);
    const Json contest = Running(gin);
    SetPoints(best, contest, 9'000'000);
    StartAgainst(other, ginTable);
    // With both players gone nobody finishes the match, and the results have to be out two minutes
    // after the end all the same.
    other.Disconnect();
    m_player.Disconnect();
    m_server.Advance(std::chrono::seconds(contest["tTs"].Long()) + 2min);
    EXPECT_EQ(Awards(best).Count(), 1U);
}

TEST_F(ContestsTest, GoOnWhenAWrongDateIsRightAgain)
{
    SetPoints(m_player, Running(gin), 9'000'000);
    // The first pass leaves the award unclaimed, so it has to return when the clock goes forward
    // again. The second pass claims it, and it must not be offered another time.
    for (const bool isClaimed : {false, true}) {
        m_server.Advance(6h);
        ASSERT_EQ(Awards(m_player).Count(), 1U);
        if (isClaimed)
            Claim(Awards(m_player)[0]);
        m_server.Advance(-6h);
        EXPECT_TRUE(Awards(m_player).IsEmpty());
    }
    m_server.Advance(6h);
    EXPECT_TRUE(Awards(m_player).IsEmpty()) << "paid on a wrong date";
}

TEST_F(ContestsTest, KeepTheirPlacesWhenAPlayerDeletesTheAccount)
{
    WirePlayer best(m_server, account);
    const Json contest = Running(gin);
    const auto deleteAccount = [](const WirePlayer& who) {
        EXPECT_EQ(who.Rest().Ask("/api/revokeUser", Json::Object())["sts"].Text(), "S");
    };
    SetPoints(best, contest, 9'000'000);
    SetPoints(m_player, contest, 8'000'000);
    {
        WirePlayer leaver(m_server, account);
        SetPoints(leaver, contest, 10'000'000);
        deleteAccount(leaver); // gives up its place, because the contest still runs
    }
    m_server.Advance(2h);
    // Joins the rank and the number of players in one text, such as 2 of 40, so that both are
    // compared together.
    const auto result = [&] {
        const Json over = Lists(m_player)["cOd"];
        const auto found = std::ranges::find_if(
            over, [&](const Json& each) { return each["ctId"].Int() == contest["ctId"].Int(); });
        return found == over.end() ? "" : (*found)["rak"].Text() + " of " + (*found)["tPs"].Text();
    };
    const std::string before = result();
    EXPECT_EQ(before.substr(0, 5), "2 of ");
    // This player goes after the end, unlike the leaver above. The place stays taken, and the
    // second player doesn't move up.
    deleteAccount(best);
    EXPECT_EQ(result(), before);
    EXPECT_FALSE(Leaderboard(contest)[0]["avr"]) << "The client calls this player a guest.";
}

TEST_F(ContestsTest, PayTheBestOnceHoweverLateAndWhoeverComesFirst)
{
    WirePlayer second(m_server, account);
    WirePlayer last(m_server, account);
    const Json contest = Running(gin);
    SetPoints(m_player, contest, 9'000'000);
    SetPoints(second, contest, 8'000'000);
    // A single point enters the contest but wins no award.
    SetPoints(last, contest, 1);
    EXPECT_TRUE(Awards(m_player).IsEmpty());
    EXPECT_EQ(Claim(contest)["sts"].Text(), "F") << "before the end";

    m_server.Advance(2h);
    const Json award = Awards(m_player)[0];
    EXPECT_EQ(award["rak"].Int(), 1);
    EXPECT_EQ(Awards(second)[0]["rak"].Int(), 2);
    EXPECT_GT(award["pre"].Long(), Awards(second)[0]["pre"].Long());
    EXPECT_TRUE(Awards(last).IsEmpty());

    // An award still waits after 90 days, and the login brings it unchanged.
    m_server.Advance(24h * 90);
    const Json login = m_player.SignIn();
    EXPECT_EQ(login["cAd"][0].Write(), award.Write());
    const int64_t coins = Coins(m_player);
    EXPECT_EQ(Claim(award)["cBe"].Long(), coins + award["pre"].Long());
    m_server.Advance(3min); // Until then it would count as a repeated request.
    EXPECT_EQ(Claim(award)["eNr"].Int(), 802);
    EXPECT_EQ(Coins(m_player), coins + award["pre"].Long());
    EXPECT_TRUE(Awards(m_player).IsEmpty());
}

TEST_F(ContestsTest, AreAdvertisedWithTablesThatCountForTheLargestPool)
{
    for (int plan = 0; plan < 2; ++plan) {
        m_server.Change(m_player.Id(), [](Player& account) {
            account.level = 10;
            account.ginGames = 60;
            account.records.erase("marketing"); // It is offered again.
        });
        const Json running = Lists(m_player)["oGg"];
        // The running contest with the largest pool, against whose stakes and game the offered
        // tables are checked.
        const Json& best = *std::ranges::max_element(
            running, {}, [](const Json& contest) { return contest["tPPl"].Long(); });
        const Json offers = m_player.Rest().Ask("/api/ims", Json::Object())["ims"]["iZMp"];
        const Json& tables = offers["contest-leaders"]["dCt"]["cot"];
        EXPECT_EQ(tables.Count(), 2u);
        for (const Json& table : tables) {
            SCOPED_TRACE(table.Write());
            EXPECT_GE(table["bICns"].Long(), best["bet"]["sTt"].Long());
            EXPECT_LE(table["bICns"].Long(), best["bet"]["eNd"].Long());
            EXPECT_EQ(table["gId"].Text() == "C", best["gMe"].Text() == "5");
            EXPECT_LE(table["mLl"].Int(), 10);
        }
        // A round takes five hours, so the second pass meets the next pair of contests.
        m_server.Advance(5h);
    }
}

}
