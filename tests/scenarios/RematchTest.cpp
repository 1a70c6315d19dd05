// The results of a match when one of the players loses the connection.
#include "support/MatchScenario.h"
#include "support/WirePlayer.h"

namespace {

class Rematch : public MatchScenario {
protected:
    void ReachResults(const app::Setup& player = {.isTester = true})
    {
        constexpr int oneRound = 110;
        StartInLobby(player);
        m_other.emplace(m_server);
        m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
        m_other->Join(oneRound);
        Join(oneRound);
        EndMatch();
        WaitForControl();
    }
    void LoseConnections()
    {
        m_game.IgnoreErrors("Cannot send to socket");
        m_server.DropConnections();
        m_game.Wait("Own/LostConnection");
        m_game.Run(0.5);
        m_game.Screenshot("lost");
        EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
        EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
        EXPECT_FALSE(m_game.IsVisible("Bubble")) << "nobody has said anything";
        m_game.WaitGone("Own/LostConnection");
    }

    std::optional<server::WirePlayer> m_other;
};

}

TEST_F(Rematch, CanStillBeAgreedOnAfterAShortOutage)
{
    ReachResults();
    LoseConnections();
    m_game.Wait("Rival/LostConnection");
    m_other->Reconnect();
    m_game.WaitGone("Rival/LostConnection");
    m_other->Tell("CE", "1,0");
    m_game.Wait("Rival/Bubble", "Let's play again");
    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results");
    m_player.WaitForTurn();
}

TEST_F(Rematch, IsAskedForAgainWhenTheQuestionWasLost)
{
    ReachResults();
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.Inject({.where = "CE", .cut = true});
    m_game.Click("Controls/Rematch");
    m_game.Wait("Own/LostConnection");
    m_game.Wait("Own/Bubble", "Let's play again");
    m_other->Tell("CE", "1,0");
    m_game.WaitGone("Results");
    m_player.WaitForTurn();
}

TEST_F(Rematch, WaitsForAConnectionThatWasLostBeforeTheResults)
{
    StartInLobby();
    m_other.emplace(m_server);
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    m_other->Join(7);
    Join(7);
    m_other->Tell("C7");
    m_other->Tell("CE", "1,0");
    m_game.Wait("AutoMessagePopup");
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.SetFaultPolicy([end = engine::Clock::RealNow() + 15](auto, auto) {
        const double left = end - engine::Clock::RealNow();
        const std::chrono::milliseconds delay(std::llround(std::max(left, 0.) * 1000));
        return delay.count() > 0 ? std::optional(server::Fault{.delay = delay}) : std::nullopt;
    });
    m_server.DropConnections();
    m_game.Wait("Results");
    m_game.Key(Key::Back); // skips the phases
    WaitForControl();
    EXPECT_TRUE(m_game.IsVisible("Own/LostConnection"));
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
    m_game.WaitGone("Own/LostConnection");
    EXPECT_TRUE(m_game.CanClick("Controls/Rematch"));
}

TEST_F(Rematch, AppearsBesideTheOtherButtonsWhenABeginnerIsAsked)
{
    ReachResults({.games = 1, .isTester = true});
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("Controls/Rematch"));
    m_game.Screenshot("beginner");
    const auto newMatch = m_game.MiddleOf("Controls/NewMatch");
    m_other->Tell("CE", "1,0");
    m_game.Wait("Controls/Rematch");
    m_game.Run(1);
    m_game.Screenshot("asked");
    EXPECT_EQ(m_game.MiddleOf("Controls/NewMatch"), newMatch) << "a click that was on its way hits it";
}

// A popup or a payment would hide the new cards, and they would be lost on time.
TEST_F(Rematch, KeepsEverythingElseClosedUntilItIsDeclined)
{
    ReachResults({.level = 17, .isTester = true, .features = {"battlePass"}, .campaigns = {"starter-purse"}});
    const auto expectOpen = [this](bool isOpen) {
        for (const char* place :
             {"Results/Banner/*/ActionButton", "Results/CoinBox/BuyCoins", "Strip/BattlePass"})
            EXPECT_EQ(m_game.CanClick(place), isOpen) << place;
    };
    m_game.Run(1);
    expectOpen(true);
    m_game.Click("Controls/Rematch");
    m_game.Run(7);
    expectOpen(false);
    EXPECT_TRUE(m_game.CanClick("Controls/Lobby")) << "the opponent may never answer";
    m_other->Tell("CE", "0,0");
    m_game.Wait("Rival/Bubble", "I have to go now");
    expectOpen(true);
}

TEST_F(Rematch, ChatIsNotHeardUnderTheResults)
{
    ReachResults();
    m_other->Tell("CA", "{T7}"); // The table would report that it has no such text.
    m_game.Run(1);
}

TEST_F(Rematch, IsOffWithoutAWordWhenTheOpponentStaysAway)
{
    ReachResults();
    m_other->Disconnect();
    m_game.Wait("Rival/LostConnection");
    m_game.Click("Controls/Rematch");
    m_game.Wait("Own/Bubble", "Let's play again");
    m_game.Run(60);
    EXPECT_FALSE(m_game.IsVisible("Rival/Bubble"));
    EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
}

TEST_F(Rematch, IsOffWhenTheServerHasGivenTheSeatAway)
{
    ReachResults();
    m_server.Inject({.where = ">C8", .reply = "C8{1}"});
    LoseConnections();
    m_game.Run(1);
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch") || m_game.IsVisible("Bubble"));
    BackToLobby();
}
