// Players who leave a match, or are cut off from it, and what they are told.
#include "support/AnyServer.h"
#include "support/MatchScenario.h"

#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/scene/Closing.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LobbyController.h"
#include "support/WirePlayer.h"

namespace {

constexpr int playerId = app::Driver::playerId;
constexpr int singleRound = 110; // buy-in 100
// North is the seat of the player, whose opponent sits at West. The stock begins with KH, which is
// neither in North's hand nor the up card, so the log test at the end can search for that name.
// Whoever changes these cards has to keep it so.
const server::MatchSetup deal{.firstMover = server::North,
                              .deals = {{.north = "AC3D5H7C9DJHQS2H8S0C", .upCard = "6D", .stock = "KH"}}};

class Leaving : public MatchScenario {
protected:
    // The popup tells the match once, and the balance is the server's.
    void ExpectReport(const std::string& title, const std::string& text)
    {
        // The title may hold a wildcard, as in "* has won", because Wait matches patterns. The
        // text below is compared letter by letter.
        m_game.Wait("MatchReportsPopup/MatchReportRow/Title", title);
        EXPECT_EQ(m_game.Text("MatchReportsPopup/MatchReportRow/Text"), text);
        Save("report");
        m_game.Click("MatchReportsPopup/Close");
        m_game.WaitGone("MatchReportsPopup");
        m_game.Run(1);
        ExpectBalancesOfServer();
        // Closing the popup has to reach the server as well: a report still in the open list would
        // be told again at the next start.
        EXPECT_TRUE(Account().records["matchReports"]["open"].IsEmpty());
    }
};

using LeavingOfAnyServer = OfAnyServer<Leaving>;
// The tests written with TEST_P run once for each value of bothProtocols, those written with
// TEST_F only once.
INSTANTIATE_TEST_SUITE_P(Leaving, LeavingOfAnyServer, bothProtocols, NameOfProtocol);

}

TEST_F(Leaving, AMatchThatEndedMeanwhileIsToldOnce)
{
    StartInLobby({.coins = 1000, .isTester = true});
    Join(singleRound, deal);
    m_game.Stop(Exit::Kill);
    // The program is dead while these 300 seconds pass, which is long enough for the server to end
    // the match because the player's time ran out.
    m_game.Skip(300);
    m_game.Restart();
    ExpectReport("* has won", "Your time ran out.");
    // Of the 1000 coins the lost match has cost the buy-in of 100, and nothing more.
    EXPECT_EQ(Account().coins, 900);

    // The counterpart: this match ends before the player's eyes, so the next start has nothing to
    // report.
    Join(singleRound, deal);
    EndMatch();
    BackToLobby();
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("MatchReportsPopup")) << "the player has seen the results";
}

// As when the connection is lost, and the player then plays on.
TEST_F(Leaving, AQuestionThatAnotherPopupHasRemovedClosesNothing)
{
    StartInLobby({.coins = 1000, .isTester = true});
    Join(singleRound, deal);
    engine::Closing::Request();
    m_game.Wait("QuestionPopup");
    const auto popups = common::PopupManager::Instance();
    // ShowAndRemove takes the question off the screen without an answer. If it still counted as
    // open, the end of the match below would close the program, as it does for a question that
    // nobody answers.
    popups->ShowMessagePopup("Meanwhile", common::PopupManager::AddMode::ShowAndRemove);
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    EndMatch();
    m_game.Wait("Results");
    EXPECT_TRUE(m_game.IsRunning());
}

// Yes is the answer that stays and No the one that leaves. Requests made before the answer add no
// second question: after one Yes the popup has to be gone, and only a new request brings it back.
TEST_F(Leaving, ClosingTheWindowAsksFirst)
{
    StartInLobby({.coins = 1000});
    Join(singleRound, deal);
    engine::Closing::Request();
    m_game.Run(0.3);
    engine::Closing::Request(); // A double-click on the window's cross asks too.
    m_game.Wait("QuestionPopup");
    Save("question");
    engine::Closing::Request();
    m_game.Click("QuestionPopup/Yes");
    m_game.WaitGone("QuestionPopup");
    EXPECT_TRUE(m_game.IsRunning());
    m_game.Run(6);

    engine::Closing::Request();
    m_game.Click("QuestionPopup/No");
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program");
    // The match counts as quit by the player, not as lost by time, and the report after the
    // restart says the same.
    EXPECT_EQ(m_server.MatchOf(playerId)->ending, server::Ending::Quit);
    m_game.Restart();
    ExpectReport("* has won", "You left the table.");
}

TEST_F(Leaving, TheEndOfTheMatchClosesTheGameUnlessThePlayerStays)
{
    StartInLobby({.coins = 1000});
    // The pass with the answer Yes has to come first, since the other one ends the program. In the
    // second pass the question stays open, and the end of the match decides in the player's place.
    for (const bool stays : {true, false}) {
        // A new opponent for each pass. It sits down before the player does, so that the two meet
        // at one table and the test can end the match from the other side.
        server::WirePlayer other(m_server);
        other.Join(singleRound);
        Join(singleRound, deal);
        engine::Closing::Request();
        m_game.Wait("QuestionPopup");
        if (stays)
            m_game.Click("QuestionPopup/Yes");
        other.Tell("C7");
        if (stays)
            BackToLobby();
    }
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program");
}

// Otherwise the opponent, who may wish for a rematch, reads that the connection is lost.
TEST_F(Leaving, ClosingTheWindowDeclinesARematch)
{
    StartInLobby({.coins = 1000, .isTester = true});
    for (const bool isAtResults : {true, false}) {
        SCOPED_TRACE(isAtResults);
        server::WirePlayer other(m_server);
        other.Join(singleRound);
        Join(singleRound, deal);
        // At the results nothing is at stake any more, so the program closes without a question.
        // During the match it takes a No.
        if (isAtResults) {
            EndMatch();
            m_game.Wait("Results");
        }
        engine::Closing::Request();
        if (!isAtResults)
            m_game.Click("QuestionPopup/No");
        m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program");
        // In both cases the opponent has to hear of the departure within a second, and not merely
        // notice that the connection is gone.
        EXPECT_NE(other.Await("CE", std::chrono::seconds(1)), "silence");
        m_game.Restart();
        WaitForLobby();
    }
}

// The notice of the outage would hide the question, again and again.
TEST_F(Leaving, TheWindowClosesDuringAnOutage)
{
    StartInLobby({.coins = 1000});
    Join(singleRound, deal);
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.DropConnections();
    m_game.Wait("DisconnectedPopup");
    engine::Closing::Request();
    // No answer is clicked here: during an outage the program has to end by itself, within three
    // seconds.
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program", 3);

    m_game.Restart();
    m_game.Wait("Hand", 60);
    m_server.SendToAll("RH{1}"); // another device has signed in
    // Not the popup from above, though the names differ by two letters only: that one was for a
    // lost connection, this one is for a second sign-in. Closing has to work behind either.
    m_game.Wait("DisconnectPopup");
    engine::Closing::Request();
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program", 3);
}

TEST_F(Leaving, AQuestionThatClosesWithItsRoundIsForgotten)
{
    constexpr int toFiftyPoints = 7;
    StartInLobby({.coins = 1000, .isTester = true});
    // With the up card 7S the bot at West holds three melds, 2S3S4S, KHKDKC and 7D7H7S, besides 5C
    // and 9H. It can therefore end the first round by itself while the question is still open.
    m_player.Join(
        toFiftyPoints,
        {.firstMover = server::West,
         .deals = {{.west = "2S3S4SKHKDKC7D7H5C9H", .north = "8D8H8S2D3D4D5S6SJDQH", .upCard = "7S"}},
         .botMoves = {"{{2}}", "{{6,5C},{4,2S3S4S},{4,KHKDKC},{4,7D7H7S},{3,9H}}"}});
    engine::Closing::Request();
    m_game.Wait("QuestionPopup");
    m_game.Wait("OverlayEndRound");
    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    // If the question had outlived its round, the end of the match would close the program now,
    // and WaitForControl would wait in vain.
    EndMatch(true, 50);
    WaitForControl();
}

TEST_F(Leaving, ClosingTheWindowOnTheWayToATableAsksWhenThatCosts)
{
    StartInLobby({.coins = 1000});
    const auto sitDown = [&] {
        // The same table as singleRound, but entered through the controller. The test needs to
        // stop at the search for an opponent, a moment that Join would pass.
        const auto table = rummy::RummyModelManager::Instance()->GetSingleRummyMatch("110");
        rummy::LobbyController::Instance()->ConnectToTable(table);
        m_game.Wait("SearchingForPlayerPopup");
    };
    const auto expectEnd = [&] {
        m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program");
    };
    sitDown();
    // Nobody sits opposite yet, so leaving costs nothing: the program ends without a question and
    // all 1000 coins remain.
    engine::Closing::Request();
    expectEnd();
    EXPECT_EQ(Account().coins, 1000);

    m_game.Restart();
    WaitForLobby();
    sitDown();
    // From the moment the server has a match the buy-in is at stake, and the question has to name
    // its 100 coins.
    m_game.WaitUntil([this] { return m_server.MatchOf(playerId).has_value(); }, "an opponent");
    engine::Closing::Request();
    m_game.Wait("QuestionPopup/Question", "*100.*");
    m_game.Click("QuestionPopup/Yes");
    m_player.WaitForTurn();

    m_game.Restart(Exit::Kill);
    // Catches the short time in which the scene is still loading but the client already knows its
    // match. Either condition alone would also hold at other times.
    m_game.WaitUntil(
        [] {
            return common::BaseAsyncSceneLoader::Instance()->isLoading &&
                   rummy::RummyModelManager::Instance()->activeRummyMatch;
        },
        "the way back to the table");
    engine::Closing::Request();
    m_game.Click("QuestionPopup/No");
    expectEnd();
    EXPECT_EQ(m_server.MatchOf(playerId)->ending, server::Ending::Quit);
}

TEST_F(Leaving, ASeatThatAVoucherHasPaidCostsNoCoins)
{
    // Start instead of StartInLobby, so that the voucher is granted before the test waits for the
    // lobby.
    m_game.Start({.coins = 1000, .isTester = true});
    // One voucher with the value 100, which is just the buy-in of singleRound.
    m_server.Grant(playerId,
                   engine::data::Json::Parse(R"([{"gTe": "V", "vae": 100, "quy": 1, "vTe": "C"}])"));
    WaitForLobby();
    Join(singleRound, deal);
    // In the second pass the program is new and has to learn again how the seat was paid. The
    // question must still speak of the match alone and name no coins.
    for (const bool restarts : {false, true}) {
        SCOPED_TRACE(restarts);
        if (restarts)
            m_game.Restart(Exit::Kill);
        m_player.WaitForTurn();
        engine::Closing::Request();
        m_game.Wait("QuestionPopup/Question");
        EXPECT_EQ(m_game.Text("QuestionPopup/Question"), "If you leave now, you lose the match.");
        m_game.Click("QuestionPopup/Yes");
        m_game.WaitGone("QuestionPopup");
    }
    EndMatch(false);
    WaitForControl();
    Save("results");
    EXPECT_FALSE(m_game.IsVisible("Cells/Winnings"));
    EXPECT_EQ(Account().coins, 1000);
}

TEST_F(Leaving, AMinimisedWindowAsksWhenItIsBack)
{
    StartInLobby({.coins = 1000});
    Join(singleRound, deal);
    m_game.Minimise();
    m_game.Skip(5);
    // The request comes while the window is minimised. The question has to be there after the
    // return, and to stay for the three seconds that follow.
    engine::Closing::Request();
    m_game.Restore();
    m_game.Wait("QuestionPopup");
    m_game.Run(3);
    EXPECT_TRUE(m_game.IsVisible("QuestionPopup"));
}

TEST_F(Leaving, TheOtherPlayerSeesHowLongItCanTake)
{
    StartInLobby({.coins = 1000});
    server::WirePlayer other(m_server);
    other.Join(singleRound);
    Join(singleRound, deal);
    other.Disconnect();
    m_game.Wait("Opponent/Away/Seconds", "Away: * s left");
    Save("away");
    other.Reconnect();
    m_game.WaitGone("Opponent/Away");
    // The second absence lasts. The wait of 65 seconds leaves room for the whole time that the
    // server grants for a return.
    other.Disconnect();
    m_game.Wait("AutoMessagePopup", "Your opponent did not come back,*", 65);
    m_game.Wait("Results/Plate/Title", "Your opponent did not come back");
    Save("absent", 4);
    EXPECT_EQ(m_server.MatchOf(playerId)->ending, server::Ending::Absence);
}

TEST_P(LeavingOfAnyServer, WhoWasAwayWhileTheOpponentHadTheTurnReadsThat)
{
    StartInLobby({.coins = 1000});
    server::WirePlayer other(m_server);
    other.Join(singleRound);
    // West is to move first and never does. The turn is thus not the player's, and the match can
    // only be lost through the silence of the hanging game.
    m_player.Join(singleRound, {.firstMover = server::West});
    m_game.Run(5);
    m_game.Sleep(69); // The game hangs. It is silent, and keeps its connection.
    // The plain server leads to a vaguer text, which covers absence and lost time alike.
    const std::string reason =
        IsServerPlain() ? "You were away, or out of time" : "You were offline for a minute";
    m_game.Wait("AutoMessagePopup", reason + ".*");
    m_game.Wait("Results/Plate/Title", reason);
    Save("absence", 4);
}

TEST_P(LeavingOfAnyServer, ARematchHasItsOwnPriceOfLeaving)
{
    constexpr int starsTable = 321;
    StartInLobby({.level = 20, .coins = 100'000, .isTester = true});
    Join(starsTable, {.botAcceptsRematch = true});
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(false,
                                                                       45); // costs more than the buy-in
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results", 60);
    m_player.WaitForTurn();
    m_game.Key(Key::Back);
    // The first match ended with a gap of 45, which costs more than the buy-in. If that price were
    // carried over, the question would name another sum than 1,500. The popup that names it
    // depends on the server.
    m_game.Wait(IsServerPlain() ? "QuestionPopup/Question" : "StarsQuitPopup/Amount", "*1,500*");
    Save("question", 1);
}

TEST_F(Leaving, AMatchThatWasCalledOffIsToldByItsReportAlone)
{
    StartInLobby({.coins = 1000});
    server::WirePlayer other(m_server);
    other.Join(singleRound);
    Join(singleRound, deal);
    other.Disconnect();
    m_game.IgnoreErrors("Cannot send to socket");
    // Both players are away now: the other has disconnected, and the game sleeps through 75
    // seconds. So nobody wins, and the buy-in comes back.
    m_game.Sleep(75);
    m_game.Wait("MatchReportsPopup");
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    ExpectReport("Your match against *", "The match was called off. Your buy-in is back.");
    m_game.Run(10);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    EXPECT_EQ(Account().coins, 1000);
}

TEST_F(Leaving, AReportThatComesLateWaitsForTheLobby)
{
    StartInLobby({.coins = 1000, .isTester = true});
    Join(singleRound, deal);
    // The answer takes 8 seconds. The 2.5 seconds in the lobby and the 6 at the next table make
    // 8.5, so it arrives during the second match.
    m_server.Inject({.where = "/api/getMatchReports", .delay = std::chrono::seconds(8)});
    rummy::MatchEnding::Instance()->QuitWithoutAnswer();
    WaitForLobby();
    m_game.Run(2.5);
    Join(singleRound, deal);
    for (int second = 0; second < 6; ++second) {
        m_game.Run(1);
        // Looks every second, since a popup that showed only for a moment would escape a single
        // check at the end.
        ASSERT_FALSE(m_game.IsVisible("MatchReportsPopup"));
    }
    EndMatch();
    BackToLobby();
    // This is the report of the first match, which the player quit. The second ended on the screen
    // and has none.
    ExpectReport("* has won", "You left the table.");
}

TEST_F(Leaving, TheLogKeepsTheNextCardToItself)
{
    StartInLobby({.coins = 1000});
    m_game.ClearLog();
    Join(singleRound, deal);
    // Proves that the log records the deal at all. Without this line an empty log would pass the
    // check for KH.
    EXPECT_NE(m_game.Log().find("code=C3"), std::string::npos);
    EXPECT_EQ(m_game.Log().find("KH"), std::string::npos);
}
