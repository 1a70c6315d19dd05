// What features show at the table, however the match begins there and however late they learn of it.
#include "support/MatchScenario.h"

#include "cardGames/table/MarkedCards.h"

using namespace std::chrono_literals;

namespace {

constexpr int oklahoma = 13;    // to 50 points, buy-in 500
constexpr int questTable = 320; // of the players' level

class AtTheTable : public MatchScenario {
protected:
    // Looks at the player's hand at this moment. An empty hand gives false, so a check that
    // nothing is marked means something only after the deal.
    bool IsAnyCardMarked() const
    {
        return std::ranges::any_of(
            m_player.Hand(), [](rummy::Card card) { return bool(cardGames::MarkedCards::MarkOf(card)); });
    }
};

}

// Its deal is lost, and the next login leads to it.
TEST_F(AtTheTable, NothingOfOneMatchShowsInTheNext)
{
    StartInLobby({.level = 21, .isTester = true, .features = {"monopoly", "picker", "race"}});
    Join(oklahoma);
    // Names the whole hand, so that marks are certain whatever was dealt.
    m_server.SendToAll("Q2{1,0,13,0,5,3,0,1,0," + m_player.Hand().ToString() + "}");
    m_server.SendToAll("QB{2}");
    m_game.Run(1);
    EXPECT_TRUE(IsAnyCardMarked());
    EndMatch();
    // These come after the match has ended and must still count for its results.
    for (const char* late : {"P5{2}", "R2{1,0,0,0,0,0,0,0,2}"})
        m_server.SendToAll(late);
    WaitForControl();
    Save("first");
    EXPECT_EQ(m_game.Count("Results/SimpleSummary"), 3);
    BackToLobby();

    m_server.Inject({.where = ">C3", .cut = true});
    // No copy of these messages arrives during the second match, so any mark or summary seen there
    // would be left over from the first.
    m_server.Inject({.where = ">Q2", .times = 9, .copies = 0});
    m_server.Inject({.where = ">QB", .times = 9, .copies = 0});
    Join(oklahoma);
    EXPECT_FALSE(IsAnyCardMarked());
    EndMatch();
    WaitForControl();
    Save("second");
    EXPECT_EQ(m_game.Count("Results/SimpleSummary"), 0);
}

TEST_F(AtTheTable, MarksMayBeToldBeforeTheDeal)
{
    StartInLobby({.level = 21, .features = {"monopoly"}});
    // The marks overtake the deal and so arrive for cards that the player doesn't hold yet. They
    // name fixed cards, which is why the deal is fixed, too.
    m_server.Inject({.where = ">C3", .isOvertaken = true});
    m_server.Inject({.where = ">Q2", .reply = "Q2{1,0,13,0,5,3,0,1,0,AC3D}"});
    Join(oklahoma, {.deals = {slowDeal}});
    EXPECT_TRUE(IsAnyCardMarked());
}

TEST_F(AtTheTable, FeaturesThatAnswerLateCountAlsoAfterARestart)
{
    StartInLobby({.level = 21, .isTester = true, .features = {"monopoly", "picker", "quests"}});
    Join(questTable, {.deals = {slowDeal}});
    // Set only after the match was joined, so that the slow answers meet the game that restarts
    // into it.
    m_server.SetDistances({.second = 2500ms});
    m_game.Restart(Exit::Kill);
    m_player.WaitForTurn();
    for (const char* panel : {"Strip/Quest", "Strip/Monopoly", "Strip/Picker"})
        m_game.Wait(panel, 8);
    Save("returned");
    m_player.PlayUntilTurn(2);
    m_game.Wait("QuestBoostRewardOverlay/Bag");
    m_game.WaitGone("QuestBoostRewardOverlay");
    EndMatch();
    m_game.Wait("QuestBoostSummary", "×1");
    WaitForControl();
    // The summary is only what the game shows. This asks whether the server has counted the points
    // as well.
    EXPECT_GT(Account().records["quests"]["points"].Int(), 0);
}
