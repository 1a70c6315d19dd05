// Players who leave a match, or are cut off from it.
#include "support/MatchScenario.h"
#include "support/WirePlayer.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/scene/Closing.h"
#include "engine/ui/CanvasGroup.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/MatchServices.h"
#include "rummy/miniGame/RummyMiniGameController.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/TableJoiner.h"
#include "server/World.h"
#include "server/match/MatchMessages.h"

namespace {

constexpr int playerId = app::Driver::playerId;
constexpr int singleRound = 110; // buy-in 100
// A fixed deal gives the tests that use it the same start. The KH on the stock matters to the test
// of the log at the end, which searches for exactly this card.
const server::MatchSetup deal{.firstMover = server::North,
                              .deals = {{.north = "AC3D5H7C9DJHQS2H8S0C", .upCard = "6D", .stock = "KH"}}};

class Leaving : public MatchScenario {
protected:
    void WaitForEndOfProgram()
    {
        // Fails if the program still runs after 5 seconds, for instance because a question holds
        // it up.
        m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program", 5);
    }
};

}

TEST_F(Leaving, AMatchThatEndedMeanwhileShowsItsResultsOnce)
{
    StartInLobby({.coins = 1000, .isTester = true});
    Join(singleRound, deal);
    // The match runs out of time on the server while the game is dead, so the restarted game can
    // only learn of the end from there.
    m_game.Stop(Exit::Kill);
    m_game.Skip(300);
    m_game.Restart();
    m_game.Wait("AutoMessagePopup", "Your extra time is used up*", 60);
    EXPECT_EQ(m_game.Text("Header/Match/Target"), "Single");
    EXPECT_EQ(rummy::Models().GetUser()->GetTotalGamesPlayed(), Account().ginGames + Account().contractGames);
    Save("time-is-up", 1);
    m_game.Wait("Results");
    Save("results", 4);
    BackToLobby();
    ExpectBalancesOfServer();
    // The buy-in of 100 is gone from the 1000 coins, and nothing was won.
    EXPECT_EQ(Account().coins, 900);

    // A second start must lead to the lobby, as the results count as seen once the player has left
    // them.
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(rummy::IsAtTable()) << "the player has seen the results";
}

TEST_F(Leaving, ResultsThatAreSkippedRightAtTheirStartAreInSight)
{
    StartInLobby({.coins = 1000});
    Join(singleRound, deal);
    rummy::MatchEnding::Instance()->SendQuitGameCommand();
    // Waits just for the overlay to come up, not for the results to be complete, so that the
    // window is minimised right at their start.
    m_game.WaitUntil([] { return cardGames::OverlaysManager::Instance()->IsOverlayShown(); }, "the results",
                     5);
    m_game.Minimise();
    m_game.Run(3);
    m_game.Restore();
    m_game.Key(Key::Back);
    m_game.Run(1);
    // Skipping with the back key must leave the results fully opaque, not stuck at some point of
    // their fading in.
    EXPECT_EQ(m_game.Find("Results")->Get<engine::ui::CanvasGroup>()->Alpha(), 1);
}

TEST_F(Leaving, ResultsThatWereLeftWithoutAConnectionAreNotShownAgain)
{
    StartInLobby({.coins = 1000, .isTester = true});
    m_game.IgnoreErrors("Cannot send to socket");
    // The first pass logs in straight from the lobby. The second puts a search that finds nobody
    // in between, to see that it doesn't bring the old results back either.
    for (const bool searchesInVain : {false, true}) {
        SCOPED_TRACE(searchesInVain);
        Join(singleRound, deal);
        EndMatch();
        m_server.DropConnections();
        BackToLobby();
        if (searchesInVain) {
            // No second player joins in this test, so a match that waits for a person ends in the
            // popup about a missing opponent.
            m_server.PrepareMatch({.waitsForPerson = true});
            rummy::TableJoiner::Instance()->ConnectToTable(rummy::Models().GetSingleRummyMatch("7"));
            m_game.Wait("DisconnectPopup", "No opponent", 60);
        }
        // The event is raised directly, so the login starts without a popup that offers it.
        rummy::Popups().OnLoginAgain.Raise();
        m_game.Run(1);
        WaitForLobby();
        m_game.Run(3);
        EXPECT_FALSE(rummy::IsAtTable());
        ExpectBalancesOfServer();
    }
}

TEST_F(Leaving, ResultsThatAreOpenAreNotShownAgainAfterALogin)
{
    StartInLobby({.coins = 1000, .isTester = true, .testAccounts = true});
    const std::function<void()> logins[] = {
        [] { rummy::LoginRoad::Instance()->FBLogin({}, false); }, // as an offer at the table does
        [this] {
            // The match is over, so the program is expected to end without a question that needs
            // an answer.
            engine::Closing::Request();
            WaitForEndOfProgram();
            m_game.Restart();
        },
    };
    for (const auto& login : logins) {
        // The loop runs over references into the array, so the difference of the addresses is the
        // index of the login that failed.
        SCOPED_TRACE(&login - logins);
        Join(singleRound, deal);
        EndMatch();
        login();
        m_game.WaitGone("Results");
        WaitForLobby();
        m_game.Run(3);
        EXPECT_FALSE(rummy::IsAtTable());
    }
}

// The login has counted the goods already.
TEST_F(Leaving, AKilledGameShowsWhatItsMatchHasBroughtAndCountsItOnce)
{
    StartInLobby({.level = 19, .coins = 100'000, .isTester = true, .features = {"miniGame"}});
    // Level 19 is nearly complete after this, so the round that is won below brings level 20,
    // which the badge has to show after the restart.
    ApproachNextLevel();
    Join(220);
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 60);
    m_game.Run(1);
    // The game is killed shortly after the end of the round, so the player hasn't gone through the
    // results yet and must see them after the restart.
    m_game.Restart(Exit::Kill);
    m_game.Wait("LevelUp/Badge", "20", 60);
    EXPECT_EQ(m_game.Text("CoinBox/CoinsText"), cardGames::wording::Amount(Account().coins));
    BackToLobby();
    m_game.Run(1);
    ExpectBalancesOfServer();
    // Tickets must equal what the server has on record. A prize that is counted both at the login
    // and in the results would make them too high.
    EXPECT_EQ(rummy::RummyMiniGameController::Instance()->Tickets(), Owned("T"));
}

TEST_F(Leaving, AMatchThatEndsBetweenTheLoginAndTheTableBringsAllItsGoods)
{
    StartInLobby();
    server::WirePlayer other(m_server);
    const server::MatchSetup withPerson{.firstMover = server::North, .waitsForPerson = true};
    m_server.PrepareMatch(withPerson);
    // The other player sits down first, so that the game's own search finds a person at the table.
    other.Join(singleRound);
    Join(singleRound, withPerson);
    // Holding back the answer to C8 for six seconds widens the gap between the login and the
    // table, and the match is ended within it.
    m_server.Inject({.where = "C8", .delay = std::chrono::seconds(6)});
    // The log has to be empty before the restart, or the wait below could find a C8 from the first
    // time at the table.
    m_game.ClearLog();
    m_game.Restart(Exit::Kill);
    m_game.WaitUntil([this] { return m_game.Log().find("code=C8") != std::string::npos; }, "the request");
    other.Tell("C7");
    // The gems are added after the game has asked for its table, when the login is already done.
    // The balances at the end agree only if the client takes them over later.
    m_server.Access([](server::World& world) { world.players.Find(playerId)->gems += 5; });
    m_game.Wait("Results", 20);
    BackToLobby();
    m_game.Run(3);
    ExpectBalancesOfServer();
}

TEST_F(Leaving, ACardThatLandsAfterALongSleepIsNoMoveAnyMore)
{
    StartInLobby();
    Join(singleRound, deal);
    m_player.WaitForTurn();
    m_game.Press(m_player.PilePoint());
    m_game.Release();
    m_game.Run(0.2); // The card flies.
    // The card is still on its way when the sleep begins. Its landing afterwards must not count as
    // a move, and the player ends up in the lobby with a message.
    m_game.Sleep(400);
    WaitForLobby();
    m_game.Wait("MessagePopup", "While you were away*");
}

TEST_F(Leaving, ClosingTheWindowDuringAMatchAsksFirst)
{
    StartInLobby({.coins = 1000});
    Join(singleRound, deal);
    engine::Closing::Request();
    m_game.Run(0.3);
    engine::Closing::Request(); // A double-click on the window's cross asks too.
    m_game.Wait("QuestionPopup");
    Save("question");
    // Yes means to stay and No, further down, means to leave. If the second request had opened
    // another question, the wait for its disappearance would fail.
    m_game.Click("QuestionPopup/Yes");
    m_game.WaitGone("QuestionPopup");
    m_game.Run(1);

    engine::Closing::Request();
    m_game.Click("QuestionPopup/No");
    WaitForEndOfProgram();
    // Leaving ends the match on the server too, so a winner is set and the next start goes to the
    // lobby.
    EXPECT_TRUE(m_server.MatchOf(playerId)->winner);
    m_game.Restart();
    WaitForLobby();
}

TEST_F(Leaving, TheWindowAsksWhereverAMatchGoesOn)
{
    constexpr int severalRounds = 7;
    StartInLobby({.coins = 1000, .isTester = true});
    // The moments build on each other within one match: the first one joins the table, the later
    // ones need it, and the last one restarts into it. A table of several rounds is needed because
    // one round is played on the way.
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"while the table is loaded",
         [this] {
             const auto table = rummy::Models().GetSingleRummyMatch(std::to_string(severalRounds));
             rummy::TableJoiner::Instance()->ConnectToTable(table);
             // Stops at the dealing, before the player can move, so the request to close arrives
             // while the table is still being set up.
             m_game.WaitUntil([] { return rummy::Game().progress == rummy::MatchProgress::Dealing; },
                              "the opponent", 60);
         }},
        {"between two rounds",
         [this] {
             m_player.PlayRound();
             m_game.Wait("OverlayEndRound");
         }},
        {"behind another popup",
         [this] {
             rummy::Popups().ShowMessagePopup("In the way", rummy::AddMode::ShowAndRemove);
             m_game.Wait("MessagePopup");
         }},
        {"while the table is fetched",
         [this] {
             // The delay keeps the table's state away for two seconds, so that the question has to
             // appear while the game is connected but has no table yet.
             m_server.Inject({.where = "C8", .delay = std::chrono::seconds(2)});
             m_game.Restart(Exit::Kill);
             m_game.WaitUntil([] { return rummy::IsAtTable() && rummy::GameServer().connected; },
                              "the table");
         }},
    };
    for (const auto& [name, reach] : moments) {
        SCOPED_TRACE(name);
        reach();
        engine::Closing::Request();
        m_game.Run(0.3);
        engine::Closing::Request();
        m_game.Wait("QuestionPopup", "*lose*");
        m_game.Click("QuestionPopup/[Stay]");
        // Brings the match back to a known point, the player's turn, before the next moment is
        // tried.
        m_player.WaitForTurn();
    }
}

// Each of these takes the question's place for a moment.
TEST_F(Leaving, TheQuestionStaysUntilItIsAnswered)
{
    constexpr int severalRounds = 130;
    StartInLobby();
    m_game.IgnoreErrors("Cannot send to socket");
    // West can take the 7S and has 2S3S4S, three kings and three sevens. After throwing the 9H
    // only the 5C is left over, which is low enough to knock in gin rummy. The round can thus end
    // while the player just looks at the question.
    m_player.Join(
        severalRounds,
        {.firstMover = server::West,
         .deals = {{.west = "2S3S4SKHKDKC7D7H9H5C", .north = deal.deals[0].north, .upCard = "7S"}}});
    // The window is asked to close only once. After each event it must be this same request that
    // brings the question back.
    engine::Closing::Request();
    const std::pair<const char*, std::function<void()>> events[] = {
        {"a message that waits to be read",
         [this] {
             m_game.Run(1);
             rummy::Popups().ShowMessagePopup("In the way", rummy::AddMode::ShowAndKeep);
             m_game.Run(1);
             // This message stays until it is read, so the question can return only after the
             // click.
             m_game.Click("MessagePopup/[OK]", 1);
         }},
        {"the result of a round", [this] { m_game.Wait("OverlayEndRound"); }},
        {"the next deal", [this] { m_player.WaitForNextRound(); }},
        {"an outage",
         [this] {
             m_server.DropConnections();
             m_game.Wait("DisconnectedPopup");
         }},
    };
    for (const auto& [name, happen] : events) {
        SCOPED_TRACE(name);
        m_game.Wait("QuestionPopup");
        happen();
        m_game.Wait("QuestionPopup", 5);
        m_game.Run(1);
    }
    // Once it is answered, neither the end of a round nor the next deal may bring the question
    // back.
    m_game.Click("QuestionPopup/[Stay]");
    m_player.PlayRound();
    m_player.WaitForNextRound();
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("QuestionPopup"));
}

// The notice of an outage would hide the question, again and again.
TEST_F(Leaving, TheWindowClosesAtOnceWhenAQuestionWouldHelpNobody)
{
    StartInLobby({.coins = 1000, .isTester = true});
    m_game.IgnoreErrors("Cannot send to socket");
    // The order matters: the first moment ends in the lobby, the second leaves a match that is
    // still going on, and the third picks up that match after the restart.
    const std::function<void()> moments[] = {
        [this] {
            const auto table = rummy::Models().GetSingleRummyMatch(std::to_string(singleRound));
            rummy::TableJoiner::Instance()->ConnectToTable(table);
            m_game.Wait("SearchingForPlayerPopup");
        },
        [this] {
            Join(singleRound, deal);
            m_server.DropConnections();
            m_game.Wait("DisconnectedPopup");
        },
        [this] {
            m_player.WaitForTurn(); // The start has led back to the match.
            EndMatch();
        },
    };
    for (const auto& reach : moments) {
        SCOPED_TRACE(&reach - moments);
        reach();
        engine::Closing::Request();
        WaitForEndOfProgram();
        m_game.Restart();
        // Only the search for an opponent is followed by the lobby. After the outage the start
        // leads back to the match, which the last moment waits for itself.
        if (&reach == moments)
            WaitForLobby();
    }
}

TEST_F(Leaving, TheWindowClosesAlsoIfTheTableNeverComes)
{
    StartInLobby();
    Join(singleRound, deal);
    // Nine answers to C8 in a row are replaced, so the restarted game is connected and at the
    // table but doesn't get its state.
    m_server.Inject({.where = "C8", .times = 9, .reply = ""});
    m_game.Restart(Exit::Kill);
    m_game.WaitUntil([] { return rummy::IsAtTable() && rummy::GameServer().connected; }, "the table");
    engine::Closing::Request();
    // Allows 11 seconds instead of the 5 of WaitForEndOfProgram, since the program may first wait
    // for the table.
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program", 11);
}

TEST_F(Leaving, ASeatThatAVoucherHasPaidCostsNoCoins)
{
    m_game.Start({.coins = 1000, .isTester = true});
    // The voucher is worth 100, exactly the buy-in of this table, so it pays for the whole seat.
    // It is granted before the lobby is reached.
    m_server.Grant(playerId,
                   engine::data::Json::Parse(R"([{"gTe": "V", "vae": 100, "quy": 1, "vTe": "C"}])"));
    WaitForLobby();
    Join(singleRound, deal);
    // The question must stay the same in an undisturbed match, after a restart and after a lost
    // connection.
    const std::function<void()> interruptions[] = {
        [] {},
        [this] { m_game.Restart(Exit::Kill); },
        [this] { // The table's state need not name the voucher again.
            m_server.Inject({.where = ">C8", .change = [](const std::string& text) {
                                 server::Message table = *server::Message::Read(text);
                                 // Replaces the table's data by an object with nothing but its
                                 // number, so the client has to remember by itself that a voucher
                                 // has paid. A message without field 20 would throw here.
                                 table.fields.at(20) =
                                     server::messages::Packed(engine::data::Json::Parse(R"({"tId": 1})"));
                                 return table.Write();
                             }});
            m_server.DropConnections();
            m_game.Wait("DisconnectedPopup");
            m_game.WaitGone("DisconnectedPopup");
        },
    };
    for (const auto& interrupt : interruptions) {
        SCOPED_TRACE(&interrupt - interruptions);
        interrupt();
        m_player.WaitForTurn();
        engine::Closing::Request();
        m_game.Wait("QuestionPopup/Question");
        // The text is compared as a whole, because any mention of lost coins would be wrong for a
        // seat that cost none.
        EXPECT_EQ(m_game.Text("QuestionPopup/Question"), "If you leave now, you lose the match.");
        m_game.Click("QuestionPopup/Yes");
        m_game.WaitGone("QuestionPopup");
    }
    EndMatch(false);
    WaitForControl();
    Save("results");
    EXPECT_FALSE(m_game.IsVisible("Cells/Winnings"));
    // The match brings no winnings, and the balance is still what it was at the start, so no
    // buy-in was taken.
    EXPECT_EQ(Account().coins, 1000);
}

TEST_F(Leaving, ARematchHasItsOwnPriceOfLeaving)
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
    // The amount must belong to the rematch. The first match was lost by a gap that cost more, and
    // its price must not be carried over.
    m_game.Wait("StarsQuitPopup/Amount", "*1,500*");
    Save("question", 1);
}

TEST_F(Leaving, TheLogKeepsTheNextCardToItself)
{
    StartInLobby({.coins = 1000});
    m_game.ClearLog();
    Join(singleRound, deal);
    // Finding the C3 entry shows that the log does record the messages. Without this check an
    // empty log would pass the next one as well.
    EXPECT_NE(m_game.Log().find("code=C3"), std::string::npos);
    EXPECT_EQ(m_game.Log().find("KH"), std::string::npos);
}
