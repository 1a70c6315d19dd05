// The results of a match when one of the players loses the connection.
#include "foundation/Wording.h"
#include "support/MatchScenario.h"
#include "support/WirePlayer.h"

#include "engine/scene/Closing.h"
#include "rummy/match/MatchServices.h"
#include "server/World.h"
#include "server/net/Message.h"

using namespace std::chrono_literals;

namespace {

// Plays a match up to its results against a second player who talks to the server in raw messages.
// In these tests "CE" with "1,0" agrees to a rematch and with "0,0" declines it, and "C7" leaves
// the match.
class Rematch : public MatchScenario {
protected:
    // The other player accepts after that time, and the client learns of it only from the deal.
    void AgreeWithOther(double seconds)
    {
        m_game.Click("Controls/Rematch");
        m_game.Run(seconds);
        // The match has to be prepared before the other player agrees, because the server deals
        // soon after that. The fault also comes first: it swallows the answer for both players,
        // hence twice.
        m_server.PrepareMatch({.firstMover = server::North});
        m_server.Inject({.where = ">CE", .times = 2, .copies = 0});
        m_other->Tell("CE", "1,0");
    }
    void ReachResults(const app::Setup& player = {.isTester = true})
    {
        StartInLobby(player);
        PlayMatch();
    }
    void PlayMatch(std::chrono::milliseconds distance = 80ms)
    {
        constexpr int oneRound = 110;
        // emplace replaces the opponent of an earlier match, so this method can be called
        // repeatedly in one test.
        m_other.emplace(m_server);
        // The seat is kept for a person, and the opponent takes it first. The player's own Join
        // then meets this opponent and not one played by the server.
        m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
        m_other->Join(oneRound);
        m_server.SetDistances({.game = distance});
        Join(oneRound);
        EndMatch();
        WaitForControl();
    }
    std::optional<server::WirePlayer> m_other;
};

}

TEST_F(Rematch, IsOffWhenAConnectionIsLost)
{
    StartInLobby({.isTester = true});
    for (const bool isOwn : {true, false}) {
        SCOPED_TRACE(isOwn);
        PlayMatch();
        m_game.Click("Controls/Rematch");
        m_game.Wait("Own/Bubble", "Let's play again");
        m_game.IgnoreErrors("Cannot send to socket");
        if (isOwn)
            m_server.DropConnections();
        else
            m_other->Disconnect();
        // One second is enough to notice the loss. The picture and the checks are taken before the
        // connection returns.
        m_game.Run(1);
        Save("lost");
        EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
        EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
        // The opponent's bubble belongs to the case where the opponent has gone. After a loss of
        // the own connection it would blame the wrong player.
        EXPECT_EQ(m_game.IsVisible("Rival/Bubble"), !isOwn);
        m_game.Run(5); // It is connected again.
        // The connection is back, but the offer is not: the request made before the loss no longer
        // holds.
        EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
        BackToLobby();
    }
}

// The server knows of no request, and offers the results once more.
TEST_F(Rematch, IsOffWhenTheRequestIsLostWithTheConnection)
{
    ReachResults();
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.Inject({.where = "CE", .cut = true});
    // Emptied so that a C8 from the match before cannot end the wait below too early.
    m_game.ClearLog();
    m_game.Click("Controls/Rematch");
    m_game.WaitUntil([this] { return m_game.Log().find("code=C8") != std::string::npos; }, "the request");
    m_game.Run(1);
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
    EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
    m_server.PrepareMatch({.firstMover = server::North});
    m_game.Click("Controls/NewMatch");
    m_game.Wait("SearchingForPlayerPopup");
    m_player.WaitForTurn();
    ExpectBalancesOfServer();
}

TEST_F(Rematch, ThatTheServerHasRefusedIsNotAgreedTo)
{
    ReachResults();
    // The coins vanish on the server alone, so the button can still be clicked and it is the
    // server that refuses.
    m_server.Access([](server::World& world) { world.players.Find(app::Driver::playerId)->coins = 0; });
    m_game.Click("Controls/Rematch");
    m_game.Run(1);
    m_other->Tell("CE", "1,0");
    m_game.Wait("Rival/Bubble", "Let's play again");
}

// The table is still showing the round before when the opponent leaves the next one.
TEST_F(Rematch, IsOffWhenTheOpponentHasLeftBeforeTheLastDealIsShown)
{
    constexpr int severalRounds = 130;
    StartInLobby({.isTester = true});
    m_other.emplace(m_server);
    // The player is North. The open seven of spades completes three sevens beside 2-3-4 of spades
    // and three kings. Discarding the nine leaves just the five unmatched, so knocking is possible
    // in the first turn.
    const server::MatchSetup playerKnocks{
        .firstMover = server::North,
        .deals = {{.west = "AC3D5H7C9DJHQS2H8S0C", .north = "2S3S4SKHKDKC7D7H9H5C", .upCard = "7S"}},
        .waitsForPerson = true};
    m_server.PrepareMatch(playerKnocks);
    m_other->Join(severalRounds);
    m_player.Join(severalRounds, playerKnocks);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    m_game.Wait("OverlayEndRound");
    // Holding the queue of game commands stops the table at the end of the first round, while the
    // match itself moves on to the second. The opponent leaves in that gap, and the release lets
    // the table catch up with both at once.
    auto table = rummy::Commands().Lock(common::QueueTypes::Game);
    m_game.WaitUntil([this] { return m_player.Match().roundNumber == 2; }, "the next deal");
    m_other->Tell("C7");
    m_other->Tell("CE", "0,0");
    m_game.Run(1);
    table.Release();
    WaitForControl();
    m_game.Wait("Rival/Bubble", "I have to go now");
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
}

// It is paid, and neither of its first messages can be used.
TEST_F(Rematch, IsFoundByALoginIfItsDealCannotBeRead)
{
    ReachResults();
    m_game.Click("Controls/Rematch");
    m_game.Run(1);
    m_server.PrepareMatch({.firstMover = server::North});
    m_server.Inject({.where = ">C2", .times = 2, .copies = 0});
    // Cuts the deal at its first comma and closes the brace: "C3{5,...}" becomes "C3{5}". With C2
    // swallowed as well, a new login is the way left to find the match.
    m_server.Inject({.where = ">C3", .times = 2, .change = [](const std::string& deal) {
                         return deal.substr(0, deal.find(',')) + "}";
                     }});
    m_game.IgnoreErrors("");
    m_other->Tell("CE", "1,0");
    m_game.WaitGone("Results", 10);
    m_player.WaitForTurn();
    ExpectBalancesOfServer();
}

TEST_F(Rematch, AppearsBesideTheOtherButtonsWhenABeginnerIsAsked)
{
    ReachResults({.games = 1, .isTester = true});
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("Controls/Rematch"));
    m_game.Screenshot("beginner");
    // Taken before the request arrives, so that the position can be compared after the extra
    // button has appeared.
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
    // Checked once while everything is open. A wrong path would otherwise look like a closed
    // button later.
    expectOpen(true);
    m_game.Click("Controls/Rematch");
    // The buttons have to stay closed for as long as the answer is pending, and not just for a
    // moment after the click.
    m_game.Run(7);
    expectOpen(false);
    EXPECT_TRUE(m_game.CanClick("Controls/Lobby")) << "the opponent may never answer";
    m_other->Tell("CE", "0,0");
    m_game.Wait("Rival/Bubble", "I have to go now");
    expectOpen(true);
}

// Its own login would end the other device's session.
TEST_F(Rematch, DoesNotSignInAgainWhenThePlayerHasDoneSoElsewhere)
{
    StartInLobby({.isTester = true});
    m_game.IgnoreErrors("Error received from server");
    for (const char* notice : {"CF{0}", "E5"}) {
        SCOPED_TRACE(notice);
        PlayMatch();
        m_game.Click("Controls/Rematch");
        m_server.SendToAll(notice);
        m_game.Wait("DisconnectPopup");
        // A login by the game itself would fall into these seconds and take the popup away. The
        // next click needs it, so reconnecting is left to the player.
        m_game.Run(5);
        m_game.Click("DisconnectPopup/[Reconnect]");
        WaitForLobby();
    }
}

TEST_F(Rematch, MayKeepTheIdOfTheMatch)
{
    ReachResults();
    const std::string id = m_player.Match().Name();
    m_server.Inject({.where = ">C2", .copies = 0});
    // Puts the id of the finished match into the new deal: with id 7, "C3{8,..." becomes
    // "C3{7,...". The game must not take it for old news and stay on the results.
    m_server.Inject({.where = ">C3", .change = [&](const std::string& deal) {
                         return "C3{" + id + deal.substr(deal.find(','));
                     }});
    m_game.Click("Controls/Rematch");
    m_other->Tell("CE", "1,0");
    m_game.WaitGone("Results", 5);
}

// The login that tells everything waits for the lobby.
TEST_F(Rematch, CanBePaidWithCoinsWhoseReceiptWasLost)
{
    ReachResults();
    m_server.Inject({.where = "/api/purchase", .cutAfter = true});
    // The faults are used in order. The first request is paid but its answer is lost, and the
    // repetition is refused. The box must still show the account's new sum within five seconds.
    m_server.Inject({.where = "/api/purchase", .reply = R"({"purchase": {"sts": "F", "eNr": 802}})"});
    for (const char* button :
         {"Results/CoinBox/BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy", "MessagePopup/OK"})
        m_game.Click(button);
    m_game.Wait("Results/CoinBox", foundation::wording::Amount(Account().coins), 5);
}

// The first match ends under the id that the rematch is going to have.
TEST_F(Rematch, IsFoundAfterAnOutageAlsoIfItKeepsTheIdOfTheMatch)
{
    const auto nameMatch = [](const char* id) { rummy::Models().lastGameID = id; };
    // The end message and the stored id are renamed together, so that the game accepts the message
    // as belonging to its own match. It goes to both players, hence twice.
    m_server.Inject({.where = ">C5", .times = 2, .change = [=](const std::string& end) {
                         nameMatch("2");
                         return "C5{2" + end.substr(end.find(','));
                     }});
    ReachResults();
    nameMatch("1");
    m_other->Tell("CE", "1,0");
    m_server.Inject({.where = ">C2"}); // to the other player
    m_server.Inject({.where = ">C2", .cut = true});
    m_game.IgnoreErrors("Cannot send to socket");
    m_game.Click("Controls/Rematch");
    // The player wants to leave while the connection is down. The rematch has been agreed and must
    // still bring the player to the table.
    m_game.Click("Controls/Lobby");
    m_game.WaitGone("Results");
    m_game.Wait("Table/Header");
    m_player.WaitForTurn();
}

// The opponent has quit it, too, before the player is connected again.
TEST_F(Rematch, ThatHasEndedDuringAnOutageIsSettledAlsoIfItKeepsTheIdOfTheMatch)
{
    ReachResults();
    const std::string id = m_player.Match().Name();
    m_game.Click("Controls/Rematch");
    m_game.Run(1);
    // With these swallowed, the client hears of neither the start nor the end of the rematch. What
    // remains is the C8 after the reconnection, and its id is replaced by the old one below.
    for (const char* lost : {">C2", ">C3", ">C5", ">CD"})
        m_server.Inject({.where = lost, .times = 9, .copies = 0});
    m_server.Inject({.where = ">C8", .change = [&](const std::string& text) {
                         server::Message table = *server::Message::Read(text);
                         table.fields.at(1) = id;
                         return table.Write();
                     }});
    m_other->Tell("CE", "1,0");
    m_game.WaitUntil([&] { return m_player.Match().Name() != id; }, "the rematch");
    m_other->Tell("C7");
    m_game.WaitUntil([&] { return bool(m_player.Match().winner); }, "its end");
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.DropConnections();
    m_game.Run(10);
    m_server.ClearFaults();
    ExpectBalancesOfServer();
}

// The opponent agrees, and the player leaves before hearing of it. The match begins after 1.5 seconds.
TEST_F(Rematch, ThatBeginsWhileThePlayerLeavesIsPlayed)
{
    StartInLobby({.level = 90, .isTester = true});
    // The moments lie on both sides of the 1.5 seconds. At 0.9 leaving still prevents the match.
    // At 1.6 it has begun, but with a distance of 800 ms the client has not heard of it yet.
    const std::pair<const char*, double> clicks[] = {
        {"Controls/Lobby", 0.9}, {"Controls/Lobby", 1.6}, {"Controls/NewMatch", 1.6}};
    for (const auto& [button, moment] : clicks) {
        SCOPED_TRACE(button + std::string(" after ") + std::to_string(moment));
        PlayMatch(800ms);
        AgreeWithOther(7);
        m_game.Run(moment);
        m_game.Click(button);
        m_game.Run(5);
        m_server.ClearFaults();
        const bool isRunning = !m_server.MatchOf(app::Driver::playerId)->winner;
        EXPECT_EQ(isRunning, moment > 1.5);
        EXPECT_EQ(rummy::IsAtTable(), isRunning);
        // A match that did begin is played to its end, so that the next round starts from the
        // lobby with nothing left open.
        if (isRunning) {
            m_player.WaitForTurn();
            EndMatch();
            BackToLobby();
        }
        WaitForLobby();
    }
}

// Neither the answer to the refusal nor the deal arrives, and coins pay for the seat after a voucher.
TEST_F(Rematch, ThatIsFoundAfterLeavingHasItsOwnPrice)
{
    m_game.Start({.coins = 1000, .isTester = true});
    WaitForLobby();
    for (const char* button : {"Controls/Lobby", "Controls/NewMatch"}) {
        SCOPED_TRACE(button);
        m_server.Grant(app::Driver::playerId,
                       engine::data::Json::Parse(R"([{"gTe": "V", "vae": 100, "quy": 1, "vTe": "C"}])"));
        // The voucher was granted behind the game's back. The new login lets it learn of the
        // voucher before the match is joined.
        rummy::Popups().OnLoginAgain.Raise();
        m_game.Run(1);
        WaitForLobby();
        PlayMatch();
        m_game.Click("Controls/Rematch");
        m_game.Run(7);
        m_server.PrepareMatch({.firstMover = server::North});
        for (const char* lost : {">CE", ">C2", ">C3"})
            m_server.Inject({.where = lost, .times = 9, .copies = 0});
        m_other->Tell("CE", "1,0");
        // Longer than the 1.5 seconds after which the match begins, so the player leaves the
        // results when the seat has already been paid for.
        m_game.Run(2);
        m_game.Click(button);
        m_game.WaitGone("Results");
        m_server.ClearFaults();
        m_player.WaitForTurn();
        ExpectBalancesOfServer();
        // The question on closing names what would be lost. It must be the 100 coins of the
        // rematch, although the voucher had paid for the match before.
        engine::Closing::Request();
        m_game.Wait("QuestionPopup", "*lose 100.");
        m_game.Click("QuestionPopup/[Stay]");
        EndMatch();
        BackToLobby();
    }
}

TEST_F(Rematch, ThatBeginsWhileTheWindowIsClosedIsAskedAbout)
{
    StartInLobby({.isTester = true});
    PlayMatch(800ms);
    AgreeWithOther(1);
    // The match has begun, but its deal is still on the way when the window is closed. The
    // question has to appear all the same, and staying must lead to a playable turn.
    m_game.Run(1.6);
    engine::Closing::Request();
    m_game.Click("QuestionPopup/[Stay]");
    m_player.WaitForTurn();
}

TEST_F(Rematch, ChatIsNotHeardUnderTheResults)
{
    ReachResults();
    m_other->Tell("CA", "{T7}"); // The table would report that it has no such text.
    // There is no check here because an error that was not announced with IgnoreErrors makes the
    // test fail by itself.
    m_game.Run(1);
}
