/*
 * Plays matches to their end over the wire and checks the reports that the next sign-in brings:
 * who won, how it ended and what it paid. A report is kept in the account and comes with each
 * sign-in until dropMatchReports names its id. The tests therefore sign in repeatedly, confirm,
 * and sign in again to see what is left. One report is written straight into an account, without a
 * match.
 */
#include "server/services/MatchReports.h"
#include "server/match/MatchTest.h"

namespace server {

class MatchReportsTest : public MatchTest {
protected:
    // Returns who won, how, and what it brought, for each report of the sign-in.
    static std::string Reports(WirePlayer& who)
    {
        std::string text;
        for (const Json& report : who.SignIn()["mRs"])
            text += (text.empty() ? "" : ", ") + std::string(report["won"].Bool() ? "won " : "lost ") +
                    report["how"].Text() + " " + report["cns"].Text();
        return text;
    }

    // A second player, for the test that needs to know the opponent by id.
    WirePlayer m_other{m_server, account};
};

TEST_F(MatchReportsTest, TellsOfEveryEndUntilTheClientHasShownIt)
{
    const auto leave = [](WirePlayer& who) { who.Disconnect(); };
    const struct {
        int table;
        std::function<void(WirePlayer&)> end;
        std::string ownReport, othersReport;
    } cases[] = {
        {tables::toFiftyPoints, [](WirePlayer& who) { who.Tell("C7"); }, "lost 1 -100", "won 1 100"},
        {tables::oneRound, leave, "lost 2 -100", "won 2 100"},
        {tables::rummy51, [](WirePlayer&) {}, "lost 3 -250", "won 3 250"},
        {tables::coinsForPoints, leave, "lost 2 -1125", "won 2 1125"},
        {tables::stars, leave, "lost 2 -1500", "won 2 1500"},
    };
    // New players come in for each case, so no report and no change of coins is left from the case
    // before.
    for (const auto& one : cases) {
        SCOPED_TRACE(one.ownReport);
        WirePlayer leaves(m_server, account);
        WirePlayer stays(m_server, account);
        m_server.PrepareMatch({.firstMover = North, .turnTime = 20s});
        stays.Join(one.table);
        leaves.Join(one.table);
        leaves.Await("C3");
        // In the third case this does nothing: nobody moves, and the turn time of 20 seconds
        // decides the match against the same player.
        one.end(leaves);
        stays.Await("C5");
        EXPECT_EQ(Reports(leaves), one.ownReport);
        EXPECT_EQ(Reports(leaves), one.ownReport) << "the client may have crashed before it was shown";
        EXPECT_EQ(Reports(stays), one.othersReport);
        // Compares the amount in the report with what the account really lost: "lost 1 -100" needs
        // exactly 100 coins less than at the start.
        EXPECT_TRUE(one.ownReport.ends_with(" " + std::to_string(Coins(leaves) - startCoins)));
        const Json id = leaves.Match().id;
        // Both sides have a report under the same match id, and each must confirm its own.
        for (WirePlayer* who : {&leaves, &stays}) {
            who->Rest().Ask("/api/dropMatchReports", Json::Object({{"ids", Json::Array({id})}}));
            EXPECT_EQ(Reports(*who), "");
        }
    }
}

TEST_F(MatchReportsTest, ConfirmingOneKeepsTheOthers)
{
    for (int match = 0; match < 2; ++match) {
        Start(tables::oneRound);
        m_player.Tell("C7");
    }
    const Json reports = m_player.SignIn()["mRs"];
    ASSERT_EQ(reports.Count(), 2U);
    m_player.Rest().Ask("/api/dropMatchReports", Json::Object({{"ids", Json::Array({reports[0]["gId"]})}}));
    // Compared as text, so the report that stays must also be unchanged in its members.
    EXPECT_EQ(m_player.SignIn()["mRs"].Write(), Json::Array({reports[1]}).Write());
}

TEST_F(MatchReportsTest, TellsOfABuyInThatCameBackFromAnEarlierVersion)
{
    m_server.Change(m_player.Id(), [](Player& account) {
        MatchReports::KeepCalledOff(account, Wallet::Coins(100)); // No record tells of the match.
    });
    const Json report = m_player.SignIn()["mRs"][0];
    EXPECT_TRUE(report.Has("gId")) << "or the client can't read it";
    // The id made up for a report without a match must also work for confirming it, or the report
    // would come back at each sign-in.
    m_player.Rest().Ask("/api/dropMatchReports", Json::Object({{"ids", Json::Array({report["gId"]})}}));
    EXPECT_TRUE(m_player.SignIn()["mRs"].IsEmpty());
}

TEST_F(MatchReportsTest, TellsOfTheOpponentTheScoreAndANewLevel)
{
    m_server.Change(m_player.Id(), [](Player& account) {
        account.isTester = true;
        account.level = 2;
        // Far more than level 2 needs, so that the end of this one match brings the new level that
        // the report has to tell.
        account.xp = 999'999;
    });
    StartAgainst(m_other, tables::toFiftyPoints, {.firstMover = North, .scores = {3, 40}});
    m_player.Tell("X3", "1,10");
    const Json report = m_player.SignIn()["mRs"][0];
    EXPECT_EQ(report["opp"]["n"].Text(), "Guest " + std::to_string(m_other.Id()));
    EXPECT_GT(report["scs"][0].Int(), report["scs"][1].Int());
    EXPECT_GT(report["lel"].Int(), 2);
    EXPECT_EQ(report["gLt"][0]["gTe"].Text(), "C");
}

}
