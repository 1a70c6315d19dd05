// Single faults and odd moments that the long runs have turned up.
#include "scenarios/faults/CoinPath.h"

#include "cardGames/contests/ContestCommands.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/ToastManager.h"
#include "common/services/BackgroundController.h"
#include "foundation/GoodsWatch.h"
#include "foundation/Wording.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "server/Files.h"

using namespace std::chrono_literals;
using namespace rummy;
using server::North;

namespace {

constexpr int rummy51Table = 4;
constexpr int pointsTable = 222; // quitting costs more than the buy-in

// The usual test starts in the lobby, arms a fault or runs the clock to an odd moment, acts as the
// player and checks that a turn or a sound lobby follows. A fault applies to what is sent later,
// so Inject stands before the click or search that it is meant for. In its "where", a path such as
// "/api/ims" is a web request, "C7" a message of the client and ">C7" one of the server.
class Mishaps : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(m_game); }
    // Works where the Back key opens QuitPopup, as at pointsTable. Tables 4 and 7 ask with
    // QuestionPopup instead, so their tests click for themselves.
    void Quit()
    {
        m_game.Key(Key::Back);
        m_game.Click("QuitPopup/Quit");
    }
    // Begins a search without preparing the match or waiting for it. Use m_player.Join where the
    // first mover or the cards matter, and wait for the popup or the request after this call.
    static void Search(const char* table)
    {
        TableJoiner::Instance()->ConnectToTable(Models().GetSingleRummyMatch(table));
    }
    // Since it was last asked.
    int Logins()
    {
        // Taking the requests empties the record, those with other paths included. A bare call of
        // Logins() therefore sets the count back to zero before the part of a test that matters.
        const auto requests = m_server.TakeReceived();
        return int(std::ranges::count(requests, "/api/login", &server::LocalServer::Received::path));
    }
    void WaitForRequest()
    {
        // The connection stands before the request goes out over it, so the extra 0.1 s gives the
        // client time to send it.
        m_game.WaitUntil([] { return GameServer().connected; }, "the request for a table");
        m_game.Run(0.1);
    }
    // Returns when there is a new connection, on which the table has not been asked for yet.
    void LoseTheSeat()
    {
        m_server.DropConnections();
        // The popup has to be awaited first. The flag of the old connection may still be set right
        // after the drop, and the wait below would then end at once, before the seat is lost.
        m_game.Wait("DisconnectedPopup");
        m_game.WaitUntil([] { return GameServer().connected; }, "the new connection");
    }
    // ReachLobby finds the way from wherever the game is, and only then can CheckLobby compare
    // what the lobby shows. Where a match may still be running, tests set m_patient.wantsToQuit
    // before they call this.
    void ExpectSoundLobby()
    {
        m_patient.ReachLobby();
        m_patient.CheckLobby();
    }
    // The answer comes during the search or the match, and its receipt once, in the lobby.
    void PlayInsteadOfWaiting(const char* request, const std::vector<const char*>& clicks,
                              std::chrono::seconds delay = 20s)
    {
        // The fault is armed before the clicks that send the request. The delay has to stay below
        // the 25 s that are run at the table, or the answer wouldn't come while the absence of
        // popups is being tested.
        m_server.Inject({.where = request, .delay = delay});
        for (const char* path : clicks)
            m_game.Click(path);
        m_player.Join(pointsTable, {.firstMover = North});
        m_game.Run(25);
        EXPECT_FALSE(Popups().IsPopupShown());
        Quit();
        m_game.Click("Controls/Lobby", 40);
        m_game.Click("GoodsReceivedPopup/OK", 10);
        m_game.WaitGone("GoodsReceivedPopup");
        // The receipt has just been closed with OK. The two seconds give a second copy the time to
        // show up, which would mean that the same answer is told twice.
        m_game.Run(2);
        EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
    }

    PatientPlayer m_patient{m_game};
};

}

TEST_F(Mishaps, TheLobbyShowsWhatQuittingCostAlsoWhenTheAnswerDoesNotTell)
{
    // Keeps the text up to and including the first ",0" and closes the brace, so "C7{1,0,500}"
    // would become "C7{1,0}". The answer must contain ",0": otherwise npos + 2 wraps around to 1,
    // and just the first character would be left.
    const auto withoutData = [](const std::string& answer) {
        return answer.substr(0, answer.find(",0") + 2) + "}";
    };
    // In the first case the server handles the quit and the connection breaks before the answer.
    // In the second the answer comes but has lost its figures. Either way the client has to learn
    // the cost from elsewhere.
    const server::Fault faults[] = {{.where = "C7", .cutAfter = true},
                                    {.where = ">C7", .change = withoutData}};
    StartInLobby();
    for (const server::Fault& fault : faults) {
        SCOPED_TRACE(fault.where);
        // Read anew in each pass, because the quit of the first pass has already lowered the
        // balance.
        const int64_t before = Account().coins;
        m_player.Join(pointsTable, {.firstMover = North});
        m_player.WaitForTurn();
        m_server.Inject(fault);
        Quit();
        ExpectSoundLobby();
        // The quit costs 750 + 25 * 15 = 1,125 coins. ExpectSoundLobby has compared the lobby with
        // the account before, so this line makes sure that the account itself is right.
        EXPECT_EQ(Account().coins, before - 750 - 25 * 15);
    }
}

TEST_F(Mishaps, AnEndOfTheMatchThatIsDamagedIsAskedForAgain)
{
    StartInLobby({.isTester = true});
    m_player.Join(pointsTable, {.firstMover = North});
    m_player.WaitForTurn();
    // The message arrives without usable values, so the client can't tell which match has ended.
    // Results can then appear only if the client asks for the end again.
    m_server.Inject({.where = ">C5", .reply = "C5{N,T,N}"});
    m_game.ExpectError("a message of an unknown match");
    // Ends the round without playing it out. The tests that use this command start with isTester
    // set.
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
    m_game.Wait("Results", 30);
}

TEST_F(Mishaps, ASearchThatWaitedBehindAPopupDoesNotComeBackAtTheTable)
{
    StartInLobby();
    Search("7");
    m_game.Wait("SearchingForPlayerPopup/FoundTitle");
    // The mode decides what is tested. ShowAndKeep leaves the searching popup waiting behind the
    // message, from where it could return when the message closes, while ShowAndRemove takes its
    // place.
    Popups().ShowMessagePopup("News", AddMode::ShowAndKeep);
    m_game.Wait("Table/Header");
    m_game.Click("MessagePopup/[OK]");
    m_game.Run(1);
    EXPECT_FALSE(Popups().IsPopupShown());
    // The comparison relies on the order of Turn: a value before RoundOver means that the round is
    // running, whichever move is due. Many tests end this way because they don't fix what the
    // player has to do next.
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, AFailureThatIsToldDuringTheSearchDoesNotHoldUpTheMatch)
{
    StartInLobby({.campaigns = {"inn-gift"}});
    // The refusal is filed under the name of the request, as the client looks for it there. It is
    // a regular answer that says no, unlike a cut or a status of 503.
    const server::Json refusal =
        server::Json::Object({{"claimDynamicBonus", server::Refusal(server::Refused::CannotSave)}});
    // The two seconds let the search below begin first, so that the message about the failure
    // opens over the searching popup.
    m_server.Inject({.where = "/api/claimDynamicBonus", .delay = 2s, .reply = refusal.Write()});
    m_game.Click("InnGift/ActionButton");
    Search("7");
    m_game.Wait("SearchingForPlayerPopup");
    m_game.Click("MessagePopup/[OK]");
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, TwoFailuresThatAreToldDuringTheSearchDoNotEndIt)
{
    StartInLobby();
    Search("7");
    m_game.Wait("SearchingForPlayerPopup");
    for (const char* failure : {"One", "Two"}) {
        Popups().ShowMessagePopup(failure, AddMode::ShowAndKeepVisible);
        // Gives the first message time to open before the second one comes, so that they pile up
        // over the search.
        m_game.Run(0.5);
    }
    // One OK for two messages is intended: what is left of them must not keep the table from
    // opening.
    m_game.Click("MessagePopup/[OK]");
    m_game.Wait("Table/Header");
}

TEST_F(Mishaps, AQuestionBehindAMessageDoesNotComeBackInTheLobby)
{
    StartInLobby();
    m_player.Join(pointsTable, {.firstMover = North});
    m_player.WaitForTurn();
    m_game.Key(Key::Back);
    m_game.Wait("QuitPopup");
    // The question about quitting now waits behind the message. The match ends while it is hidden,
    // so it has lost its subject when the message is closed in the end.
    Popups().ShowMessagePopup("News", AddMode::ShowAndKeep);
    m_game.Wait("MessagePopup");
    // The connection goes first, so the quit is given without one at hand and the question can't
    // be settled by an answer from the table.
    GameServer().Disconnect();
    Ending().SendQuitGameCommand();
    m_game.Click("MessagePopup/Button");
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AMatchThatBeginsWhileTheServerIsOutOfReachIsFoundWithoutAClick)
{
    StartInLobby();
    bool isSilent = false;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        // Web requests pass, and messages of the game are swallowed in both directions. Nothing is
        // cut, so the client isn't told of an outage and has to notice the silence itself.
        if (!isSilent || where.starts_with('/'))
            return std::nullopt;
        return server::Fault{.reply = "", .copies = 0};
    });
    // The match begins during either silence, since a bot sits down about a second after the
    // request. The client must find it both after a short pause and after a long one, without a
    // click.
    for (const double silence : {9.0, 25.0}) {
        SCOPED_TRACE(silence);
        Search("7");
        WaitForRequest();
        isSilent = true;
        m_game.Run(silence);
        isSilent = false;
        EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
        m_patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
    // The policy refers to the local variable isSilent, so it must be gone before the body of the
    // test ends.
    m_server.SetFaultPolicy({});
}

TEST_F(Mishaps, ADealThatArrivesWhileTheSearchGivesWayIsNotHeldBack)
{
    StartInLobby();
    Search("7");
    WaitForRequest();
    // WaitForRequest has already run 0.1 s, so this is 0.85 s after the request. The popup
    // replaces the search here, and the 0.2 s below lead to 1.05 s, just past the arrival of the
    // bot. The deal thus falls into the moment in which the searching popup gives way.
    m_game.Run(0.75); // the bot sits down a second after the request
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    // This check and the one after the next run hold the moment in place. If the bot came sooner
    // or later, the test would fail here instead of passing without having met its case.
    ASSERT_FALSE(m_patient.IsMatchRunning());
    m_game.Run(0.2);
    ASSERT_TRUE(m_patient.IsMatchRunning());
    m_game.Wait("Table/Header");
}

TEST_F(Mishaps, APopupThatReplacesTheSearchDoesNotKeepThePlayerFromTheTable)
{
    StartInLobby();
    Search("7");
    m_game.Wait("SearchingForPlayerPopup/FoundTitle");
    // The opponent has been found by now, so the match goes on although the searching popup is
    // gone for good. A search that is replaced earlier, while it can still be cancelled, ends
    // without a match.
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    m_game.Click("MessagePopup/[OK]");
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, ARematchWhoseDealWasLostIsFoundAgain)
{
    StartInLobby();
    Rummy51Player rummy51(m_game);
    // Table 112 needs the player for Rummy 51. The last case repeats table 110 with a player who
    // leaves for the lobby as soon as the rematch exists.
    const std::tuple<int, TablePlayer&, bool> cases[] = {
        {110, m_player, false}, {112, rummy51, false}, {110, m_player, true}};
    for (const auto& [table, player, leavesAtOnce] : cases) {
        SCOPED_TRACE(Format("table {0}, leaves {1}", table, leavesAtOnce));
        m_patient.wantsToQuit = false;
        m_patient.SitDown(table);
        m_patient.FinishMatch();
        m_patient.ReachResults();
        const int first = m_player.Match().id;
        // Forgets the login of the start, so that the count below covers the rematch alone.
        Logins();
        // If the player stays, the connection is cut at the deal, and the client must fetch the
        // table over a new one. If the player leaves, \">CE\" is held back for 60 s, longer than
        // the wait below, so it can't be what leads to the table.
        m_server.Inject(leavesAtOnce ? server::Fault{.where = ">CE", .delay = 60s}
                                     : server::Fault{.where = ">C3", .cut = true});
        m_game.Click("Controls/Rematch");
        // The server's match is watched here, not the screen, because the client may not know yet
        // that the rematch exists.
        m_game.WaitUntil([&] { return m_player.Match().id != first; }, "the rematch");
        if (leavesAtOnce)
            m_game.Click("Controls/Lobby");
        m_game.WaitGone("Results", leavesAtOnce ? 30 : 4);
        EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
        // The bool counts as 0 or 1: a lost deal is made up for without a login, and the way
        // through the lobby takes exactly one.
        EXPECT_EQ(Logins(), leavesAtOnce) << "only the way back from the lobby needs one";
        m_patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ARematchThatBeganDuringALongOutageIsFoundAgain)
{
    StartInLobby();
    m_patient.SitDown(110);
    m_patient.FinishMatch();
    m_patient.ReachResults();
    // The id tells the rematch from the match that has just ended, which has the same table and
    // players.
    const int first = m_player.Match().id;
    m_game.Click("Controls/Rematch");
    m_game.Wait("Bubble", "OK!");
    // Longer than a series of attempts to connect.
    m_server.SetFaultPolicy([end = Clock::RealNow() + 35](auto, auto) -> std::optional<server::Fault> {
        const double left = end - Clock::RealNow();
        if (left <= 0)
            return std::nullopt;
        // A message is held for the rest of the outage, not for its whole length. One that is sent
        // after 10 s waits for the other 25, so all that was held back arrives at about the same
        // time, when the 35 s are over.
        return server::Fault{.delay = std::chrono::milliseconds(std::llround(left * 1000))};
    });
    m_game.WaitGone("Results", 60);
    m_player.WaitForTurn();
    EXPECT_NE(m_player.Match().id, first);
    m_patient.wantsToQuit = true;
    ExpectSoundLobby();
}

TEST_F(Mishaps, TheStoreStillShowsItsDeckAfterABonus)
{
    StartInLobby();
    m_game.Click("DailyBonus/Collect");
    m_game.Click("DailyBonusPopup/Collect");
    ExpectSoundLobby();
    // Makes sure that the bonus has been paid. Without it the store would be opened in its usual
    // state, and the check of the deck would prove nothing.
    ASSERT_GT(Account().coins, 50'000);
    m_game.Click("BuyCoins");
    m_game.Wait("CardDeckGoodsViewItem");
}

TEST_F(Mishaps, ABalanceFromBeforeAPurchaseDoesNotUndoIt)
{
    StartInLobby({.coins = 20});
    // With travel the server answers at once from what it knows then, and the answer is under way
    // for 5 s. It thus still carries the 20 coins when the purchase has long been credited.
    m_server.Inject({.where = "/api/getOpponentStats", .travel = 5s});
    Search("7"); // It costs more, so the client asks whether the server knows of other coins.
    m_game.Click("InsufficientFundsPopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    // Longer than the 5 s of travel, so that the outdated balance has arrived before the lobby is
    // compared with the account.
    m_game.Run(6);
    EXPECT_GT(Account().coins, 20);
    ExpectSoundLobby();
}

TEST_F(Mishaps, AClaimThatIsAnsweredAfterTheMatchDoesNotHideWhatItHasWon)
{
    StartInLobby({.isTester = true, .campaigns = {"table-gift"}});
    m_player.Join(110, {.firstMover = North});
    m_player.WaitForTurn();
    // The server pays the gift at once, but its answer needs 2 s. The round is ended 0.2 s after
    // the click, so the answer with the older balance comes when the match is already decided.
    m_server.Inject({.where = "/api/claimDynamicBonus", .travel = 2s});
    m_game.Click("TableGift/btn_tooltip");
    m_game.Click("TableGift/actionBtn");
    m_game.Run(0.2);
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    m_game.Wait("Results");
    ExpectSoundLobby();
    // The 50,000 of the start, 750 won in the match and 100 from the gift make 50,850. A lobby
    // that took its balance from the late answer would leave out the win.
    EXPECT_EQ(Account().coins, 50'000 + 750 + 100);
}

TEST_F(Mishaps, ABalanceThatCannotBeFetchedCoversNoCards)
{
    StartInLobby();
    m_player.Join(110, {.firstMover = North});
    m_player.WaitForTurn();
    int asked = 0;
    m_server.SetFaultPolicy([&](auto where, auto) -> std::optional<server::Fault> {
        // The comparison adds 1 for a request for the balance and 0 for others. The server refuses
        // each of them with 503, so the three that are awaited below are the attempts of one
        // question.
        asked += where == "/api/getOpponentStats";
        return where == "/api/getOpponentStats" ? std::optional(server::Fault{.status = 503}) : std::nullopt;
    });
    foundation::GoodsWatch::BalanceDoubted.Raise();
    m_game.WaitUntil([&] { return asked == 3; }, "all attempts");
    // The third request has only just been sent at this point. Its failure needs a moment to reach
    // the client, where a popup about it would cover the cards.
    m_game.Run(1);
    m_server.SetFaultPolicy({});
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AProgressFromBeforeAnExchangeDoesNotUndoIt)
{
    // Stands before StartInLobby because the progress is asked for on the way into the lobby.
    // Armed later, the fault would miss that request, and no outdated answer would be under way
    // during the exchange.
    m_server.Inject({.where = "/services/minigame/getUserPlanProgress", .travel = 5s});
    StartInLobby({.level = 20, .gems = 100, .features = {"miniGame"}, .campaigns = {"gem-swap"}});
    m_game.Click("ClimbTicket/closeBtn");
    IMSController::Instance()->TriggerEvent(IMSController::CloseCashier, false);
    m_game.Click("ViewExchange/Item_2/Button");
    m_game.Wait("GoodsReceivedPopup");
    m_game.Run(6);
    // Shows that gems were really spent. Only then does the equality below mean that the old
    // progress, which came within the 6 s, hasn't brought them back in the client.
    EXPECT_LT(Account().gems, 100);
    EXPECT_EQ(Models().user->GetGemBalance(), Account().gems);
}

TEST_F(Mishaps, OffersFromBeforeAClaimDoNotBringTheGiftBack)
{
    StartInLobby({.level = 20, .campaigns = {"inn-gift"}});
    m_game.Wait("InnGift/ActionButton");
    m_server.Inject({.where = "/api/ims", .travel = 4s});
    RummyIMSController::Instance()->IMSPullEvents(IMSController::BackToLobby, {}, true);
    // Lets the request for the offers go out before the gift is claimed. The server then lists the
    // gift as still open, and this list arrives 4 s later, within the 5 s that are run after the
    // claim.
    m_game.Run(0.1);
    m_game.Click("InnGift/ActionButton");
    m_game.WaitGone("InnGift");
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("InnGift"));
}

TEST_F(Mishaps, ASecondSearchShowsTheRunningOneWhichCannotBeCancelled)
{
    StartInLobby();
    // While somebody else might come, the server waits longer before it seats a bot.
    m_server.Access([](server::World& world) { world.players.OpenSession(world.players.Create({})); });
    Search("7");
    WaitForRequest();
    // Takes away the popup but not the search, which goes on at the server. The next search
    // therefore meets one that is already running.
    Popups().RemoveAllPopups();
    m_game.Run(1);
    Search("11");
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("SearchingForPlayerPopup"));
    // The request for table 7 is with the server, so there is nothing left to cancel. The Back key
    // below must not end the search either.
    EXPECT_FALSE(m_game.IsVisible("SearchingForPlayerPopup/Cancel"));
    m_game.Key(Key::Back);
    m_game.Wait("Table/Header");
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
    // The match is the one of the first search. The wish for table 11 has only brought the popup
    // back.
    EXPECT_EQ(m_player.Match().table.id, 7);
    EXPECT_EQ(m_game.Log().find("AlreadyConnected"), std::string::npos);
}

TEST_F(Mishaps, ASearchWithoutItsPopupNoticesThatTheDealWasLost)
{
    StartInLobby();
    // Cuts the connection at the message that announces the match. Without the searching popup,
    // too, something must watch for the match and fetch it.
    m_server.Inject({.where = ">C2", .cut = true});
    Search("7");
    WaitForRequest();
    Popups().RemoveAllPopups();
    m_game.WaitUntil([&] { return m_patient.IsMatchRunning(); }, "the match");
    m_patient.FinishMatch();
    EXPECT_TRUE(WinnerByScore(m_player.Match()));
}

TEST_F(Mishaps, AConnectionLostBetweenTheOpponentAndTheTableLeadsToTheTable)
{
    StartInLobby();
    Search("7");
    // The commands of the deal stand still while the popup shows the opponent. A queue that isn't
    // empty marks the short time in which the client knows of the match but hasn't opened its
    // table.
    m_game.WaitUntil([] { return Commands().GetNumberOfEnqueuedCommandsInQueue(QueueTypes::Game) > 0; },
                     "the deal, which waits for the popup");
    m_server.DropConnections();
    m_game.Wait("Table/Header", 5);
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

// The second match begins while the table of the first one is still watched for its results.
TEST_F(Mishaps, AMatchThatBeginsDuringAnOutageIsPlayed)
{
    StartInLobby();
    for (const double moment : {2.0, 2.0, 2.6}) { // The searching popup closes, and the table is loaded.
        Search("7");
        WaitForRequest();
        m_game.Run(moment);
        m_server.SetFaultPolicy([end = Clock::RealNow() + 12](auto where, auto) {
            // For 12 s the connection is cut at whatever the client sends to the game, so new
            // connections don't last either. Web requests and the server's own messages are left
            // alone.
            const bool isCut = Clock::RealNow() < end && !where.starts_with('/') && !where.starts_with('>');
            return isCut ? std::optional(server::Fault{.cut = true}) : std::nullopt;
        });
        m_server.DropConnections();
        // Two seconds more than the outage, so that the client can connect again before its turn
        // is awaited.
        m_game.Run(14);
        EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
        m_server.SetFaultPolicy({});
        m_patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ASearchThatEndsWithoutAMatchMakesWayForTheNext)
{
    StartInLobby();
    // The Cancel button is the proof: a search that joined a running one wouldn't offer it, as the
    // test of the second search shows. Cancelling also leaves the lobby free for the next case.
    const auto expectFreshSearch = [&] {
        m_patient.ReachLobby();
        Search("7");
        m_game.Click("SearchingForPlayerPopup/Cancel");
    };
    // Replaces the answer to the request for a table, so the search ends with a refusal while no
    // match exists on the server.
    m_server.Inject({.where = "C1", .reply = "C1{4,100}"}); // too few coins
    Search("7");
    m_game.Wait("*InsufficientFundsPopup");
    expectFreshSearch();
    m_patient.ReachLobby();
    m_server.Inject({.where = "C1", .reply = "C1{1}"}); // no such table
    Search("7");
    m_game.Click("MessagePopup/Button", 5);
    expectFreshSearch();

    // The session ends while the deal waits for the popup, and the match is lost on time.
    m_patient.ReachLobby();
    Search("7");
    m_game.Wait("SearchingForPlayerPopup/FoundTitle");
    // The tests use 400 s as an absence that outlasts the session as well as a running match.
    m_game.Sleep(400);
    m_game.Run(1);
    EXPECT_FALSE(IsAtTable());
    ExpectSoundLobby();
    expectFreshSearch();
}

TEST_F(Mishaps, ATableThatIsBeingLeftTakesNoInput)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    m_game.Sleep(400);     // ends the session and the match
    m_game.Key(Key::Back); // would reconnect in order to ask about quitting
    m_game.Run(0.2);
    // A connection at this point would mean that the key has still reached the table that is being
    // left.
    EXPECT_FALSE(GameServer().connected);
    EXPECT_FALSE(Popups().IsPopupShown());
    ExpectSoundLobby();
}

// The machine sleeps until the session and the match have ended.
TEST_F(Mishaps, AMatchThatIsLostDuringALongAbsenceIsToldUnlessItsResultsWereRead)
{
    StartInLobby({.isTester = true});
    const auto play = [this] {
        m_player.Join(110, {.firstMover = North});
        m_player.WaitForTurn();
    };
    // Waiting for the Rematch button makes sure that the results have been on the screen. That is
    // why this case expects no message afterwards.
    const auto readResults = [&] {
        play();
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
        m_game.Wait("Controls/Rematch", 40);
    };
    const auto askForMatch = [this] {
        Search("7");
        WaitForRequest();
    };
    const auto sitAlone = [&] {
        askForMatch();
        // A message made by hand whose list holds the player alone. The client so believes to have
        // a seat, while nobody sits opposite.
        m_server.SendToAll("C2{99,{{1001,Me,,(),5,GB,W,,0,,}}}");
        m_game.Run(0.1);
    };
    const auto askForRematch = [&] {
        readResults();
        m_game.Click("Controls/Rematch");
    };
    // The first text is for a match that was surely running, the second for one whose beginning
    // the client couldn't know of. Each case names the one it expects, and the empty text stands
    // for neither.
    const std::string ended = "While you were away*", perhaps = "If your match had begun*";
    const std::tuple<const char*, std::function<void()>, std::string> cases[] = {
        {"search", askForMatch, perhaps},
        {"seat without an opponent", sitAlone, perhaps},
        {"match", play, ended},
        {"results", readResults, ""},
        {"rematch", askForRematch, perhaps},
    };
    for (const auto& [name, act, message] : cases) {
        SCOPED_TRACE(name);
        act();
        m_game.Sleep(400, [] { // The game may handle messages before it notices that it has slept.
            if (IsAtTable())
                ToastManager::Instance()->ShowInstantToast("Finish your turn", 30);
        });
        m_game.Wait("WelcomeOverlay");
        WaitForLobby();
        m_game.Run(1);
        // Both texts are looked for in each case. It isn't enough that the right message is there:
        // the other one must be absent.
        for (const std::string& each : {ended, perhaps})
            EXPECT_EQ(m_game.IsVisible("MessagePopup/[" + each + "]"), each == message) << each;
        EXPECT_FALSE(m_game.IsVisible("[*Finish your turn*]")) << "nobody waits for a move";
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ResultsThatCameWhileTheGameWasMinimisedAreTold)
{
    StartInLobby({.isTester = true});
    m_player.Join(110, {.firstMover = North});
    m_player.WaitForTurn();
    m_game.Minimise();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(false, 100);
    m_game.Run(10);
    // Makes sure that the results came while the game was minimised. Otherwise the absence below
    // would test a match that was lost on time, which is told for another reason.
    ASSERT_EQ(Game().progress, MatchProgress::Results);
    m_game.Skip(400);
    m_game.Restore();
    m_game.Wait("MessagePopup", "While you were away*");
    ExpectSoundLobby();
}

TEST_F(Mishaps, AMatchThatOutlastsTheSessionIsPlayedOn)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    // Ends the session from the client's side while the match goes on at the server. The login
    // that follows has to lead past the lobby and back to the table.
    common::BackgroundController::Instance()->ForceSessionTimeout();
    m_game.Wait("WelcomeOverlay");
    m_game.Wait("Table/Header");
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
    m_patient.wantsToQuit = true;
    m_patient.ReachResults();
    m_game.Click("Controls/Lobby");
    WaitForLobby();
    m_game.Run(1);
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AMoveThatCrossesTheReconnectIsTakenBack)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    LoseTheSeat();
    // LoseTheSeat returns before the table has been asked for, so this move goes out over a
    // connection that has no seat yet. The server doesn't take it.
    Moves().SendPickUpCardFromDiscardPile(); // as the end of a drag does
    m_game.Run(2);
    // The same decision is due again: the client has put the card back instead of going on to the
    // discard.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::PassOrTake);
}

// The notice opens when the question has closed, and the connection is back by then.
TEST_F(Mishaps, ALateNoticeOfALostConnectionDoesNotCoverTheTable)
{
    StartInLobby();
    m_player.Join(rummy51Table, {.firstMover = North});
    m_player.WaitForTurn();
    m_game.Key(Key::Back);
    m_game.Wait("QuestionPopup");
    m_game.Run(1);
    m_server.DropConnections();
    // The order makes the notice late. The connection drops while the question is open, 0.1 s lets
    // the client see it, and the sleep passes before the notice can open.
    m_game.Run(0.1);
    m_game.Sleep(3);
    m_game.Run(1);
    m_game.WaitGone("DisconnectedPopup", 1);
    // The menu can be pointed on only if nothing lies over it, so this finds other covers than the
    // popup named above, too.
    m_game.PointOn("OpenMenu", 1);
}

TEST_F(Mishaps, CoinsThatAreBoughtWhileTheLastRoundIsShownStay)
{
    StartInLobby({.campaigns = {"table-offer"}});
    m_patient.SitDown(112); // one round of Rummy 51
    m_patient.FinishMatch();
    for (const char* path : {"TableOffer/btn_tooltip", "TableOffer/Item_1/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("GoodsReceivedPopup");
    // The purchase has to fall between the end of the last round and the arrival of the results.
    // If the results were there already, they couldn't overwrite the new balance, and the test
    // would miss its case.
    ASSERT_FALSE(Ending().Result());
    ExpectSoundLobby();
}

TEST_F(Mishaps, AReceiptOutlastsAKnockAndTheMatch)
{
    StartInLobby({.campaigns = {"table-offer"}});
    // The bot holds 2S 3S 4S, three kings and two sevens, and the upcard 7S completes the third
    // set. After it discards 9H, only 5C is left over, so it can knock with 5 in its first turn.
    // The player's cards form no set or run.
    const server::FixedCards botKnocks{
        .west = "2S3S4SKHKDKC7D7H9H5C", .north = "AC3D5H7C9DJHQS2H8S0C", .upCard = "7S"};
    m_player.Join(110, {.firstMover = server::West, .deals = {botKnocks}});
    for (const char* path : {"TableOffer/btn_tooltip", "TableOffer/Item_1/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("GoodsReceivedPopup");
    m_game.Wait("OverlayEndRound", 20);
    m_game.Wait("Results", 20);
    m_game.Click("Controls/Lobby", 30);
    m_game.Click("GoodsReceivedPopup/OK", 10);
    ExpectSoundLobby();
}

TEST_F(Mishaps, AReceiptThatAKnockHasReplacedIsNotShownOverTheNextDeal)
{
    StartInLobby({.campaigns = {"table-offer"}});
    // When the player passes, the bot may take 7S. It then has 2S to 5S, 3H to 5H and three
    // sevens, which is all ten cards, and discards 2D. The round so ends soon after the receipt
    // has opened, and table 131 deals another one.
    m_player.Join(131, {.firstMover = North, .deals = {{.west = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
    m_player.Pass();
    for (const char* path : {"TableOffer/btn_tooltip", "TableOffer/Item_1/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(m_player.WaitForTurn(), Turn::RoundOver);
    // The receipt has given way to the end of the round. It must not return now, since it would
    // cover the new cards.
    m_player.WaitForNextRound();
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AReceiptThatReplacesTheRoundsResultDoesNotBringItBack)
{
    StartInLobby({.campaigns = {"table-offer"}});
    const server::FixedCards botKnocks{
        .west = "2S3S4SKHKDKC7D7H9H5C", .north = "AC3D5H7C9DJHQS2H8S0C", .upCard = "7S"};
    m_player.Join(110, {.firstMover = server::West, .deals = {botKnocks}});
    m_game.Click("TableOffer/btn_tooltip");
    m_game.Click("TableOffer/Item_1/Button");
    m_game.Wait("OverlayEndRound", 20);
    // The store's dialog has stayed open while the round ended, so the purchase is completed over
    // the result and its receipt takes the place of OverlayEndRound.
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Wait("Controls/Lobby");
    EXPECT_FALSE(m_game.IsVisible("OverlayEndRound"));
}

TEST_F(Mishaps, AnInvitationThatWaitedBehindTheSearchComesAfterTheMatch)
{
    StartInLobby({.campaigns = {"invitation"}});
    Search("222");
    m_game.Wait("SearchingForPlayerPopup");
    // Asks for the offers of the lobby while the searching popup is open, so the invitation has to
    // wait behind it and is still waiting when the table opens.
    IMSController::Instance()->TriggerEvent(IMSController::BackToLobby, false);
    m_game.Wait("Table/Player");
    m_game.Run(8);
    EXPECT_FALSE(Popups().IsPopupShown());
    Quit();
    m_game.Click("Controls/Lobby", 40);
    m_game.Wait("Invitation", 10);
    ExpectSoundLobby();
}

TEST_F(Mishaps, ATimeBankThatOvertakesTheWaitingMovesIsNoError)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.Pass();
    m_game.Skip(45); // the program stands still while the bot moves and the player's turn runs out
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, ATimeBankThatOvertakesTheNextDealIsNoError)
{
    StartInLobby();
    // This time the player holds the cards for gin: 7S completes the sevens, and 2D is the card to
    // discard. FinishRound can so end the round at once.
    m_player.Join(131, {.firstMover = North, .deals = {{.north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
    m_patient.FinishRound();
    m_game.WaitUntil([] { return TableViews::Knock()->isInKnockAnimation; }, "the knock");
    // The program stands still in the middle of the animation. The next deal and the time bank of
    // its first turn arrive meanwhile, and both are found waiting afterwards.
    m_game.Sleep(65);
    m_game.Run(20);
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, AStoreThatClosesWithTheSessionOpensNoOfferOverTheLogin)
{
    StartInLobby({.level = 20, .campaigns = {"gem-swap"}});
    m_game.Click("BuyCoins");
    m_game.Wait("IMSCashierPopup");
    m_game.Minimise();
    m_game.Skip(400);
    m_game.Restore();
    // Short enough to look while the login is still on the screen. Closing the store usually
    // brings the offer of \"gem-swap\", and here the end of the session closes it.
    m_game.Run(0.7);
    EXPECT_TRUE(m_game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AnOfferThatWaitsBehindAnotherPopupEndsWithTheSession)
{
    StartInLobby({.level = 20, .gems = 100, .campaigns = {"gem-swap"}});
    IMSController::Instance()->TriggerEvent(IMSController::CloseCashier, false);
    m_game.Wait("ViewExchange");
    Popups().ShowMessagePopup("In front", PopupManager::AddMode::ShowAndKeep);
    m_game.Wait("MessagePopup");
    m_game.Run(1);
    // Confirms that the offer waits underneath while the message is in front. With the offer
    // alone, the test would only repeat the simple case.
    ASSERT_NE(Popups().GetBasePopup(), Popups().GetOpenPopup());
    m_game.Minimise();
    m_game.Skip(400);
    m_game.Restore();
    m_game.Run(0.7);
    EXPECT_TRUE(m_game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AnOfferThatComesWithTheResultsCanBeBought)
{
    // The campaign starts after 51 games. The account begins with 25 of each of two games, which
    // makes 50, and the match played here is the 51st, so the offer comes together with its
    // results.
    m_server.AddCampaign("starter-purse",
                         server::ReadData("campaigns/starter-purse.json").Set("afterGames", 51));
    StartInLobby({.games = 25}); // of each game
    m_patient.SitDown(110);
    m_patient.FinishMatch();
    m_game.Click("Results/StarterPurse/ActionButton");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
}

TEST_F(Mishaps, AReceiptThatAnotherScreenReplacesComesBack)
{
    StartInLobby({.level = 17, .features = {"battlePass"}});
    m_server.Inject({.where = "/api/purchase", .delay = 35s});
    m_server.Inject({.where = "/api/purchase", .delay = 5s});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Run(1);
    m_game.Key(Key::Back); // At first, it closes nothing.
    m_game.Wait("WaitingNotice/[*on its way*]");
    EXPECT_TRUE(m_game.IsVisible("IMSCashierPopup"));
    m_game.Key(Key::Back);
    m_game.Click("MessagePopup/[OK]");
    m_game.Run(27);
    // Opening the feature takes 6 s this way, long enough for the receipt to appear first.
    // BattlePassPopupView then replaces it, and closing that view has to bring the receipt back.
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .delay = 6s});
    m_game.Click("LeftPanel/BattlePassButton");
    m_game.Wait("GoodsReceivedPopup");
    m_game.Wait("BattlePassPopupView");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Click("GoodsReceivedPopup/OK");
    m_patient.ReachLobby();
}

TEST_F(Mishaps, AnExchangeIsToldAfterAMatchThatHasBegunSince)
{
    StartInLobby({.gems = 100, .campaigns = {"gem-swap"}});
    IMSController::Instance()->TriggerEvent(IMSController::CloseCashier, false);
    // The default delay of 20 s applies, so the answer comes at the table. The click on Leave is
    // what lets the player go and search while the exchange is under way.
    PlayInsteadOfWaiting("/api/imsExchange", {"ViewExchange/Item_1/Button", "WaitingNotice/Leave"});
    ExpectSoundLobby();
}

// The offer that follows the store has waited, too.
TEST_F(Mishaps, APurchaseIsToldAfterAMatchThatHasBegunSince)
{
    StartInLobby({.level = 20, .campaigns = {"gem-swap"}});
    // The shorter delay brings the answer early, about when the search leads to the table, and the
    // longer one during play. The receipt has to wait for the lobby in both cases.
    for (const auto delay : {5s, 20s}) {
        PlayInsteadOfWaiting("/api/purchase",
                             {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy", "WaitingNotice/Leave",
                              "MessagePopup/OK"},
                             delay);
        EXPECT_TRUE(m_game.IsVisible("ViewExchange"));
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, AReceiptThatTheSearchHasReplacedComesBackInTheLobby)
{
    StartInLobby();
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("GoodsReceivedPopup");
    m_player.Join(pointsTable, {.firstMover = North}); // The click was made before, during a slow download.
    // Gives the replaced receipt time to return at the wrong place, over the cards.
    m_game.Run(10);
    EXPECT_FALSE(Popups().IsPopupShown());
    Quit();
    m_game.Click("Controls/Lobby", 40);
    m_game.Click("GoodsReceivedPopup/OK", 10);
    ExpectSoundLobby();
}

TEST_F(Mishaps, WhatMustBeReadWaitsForTheLobbyWhenARematchIsDealt)
{
    StartInLobby({.isTester = true});
    m_player.Join(pointsTable, {.firstMover = North});
    m_player.WaitForTurn();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
    m_game.Click("Controls/Rematch", 40);
    Popups().AddPopupToQueue<common::MessagePopup>("MessagePopup", AddMode::ShowAndRemove, {},
                                                   [](common::MessagePopup& popup) {
                                                       popup.SetMessage("Your purchase is here");
                                                       // Marks the popup as one that may not get lost. It
                                                       // opens over the results, gives way to the rematch
                                                       // and has to come back, though not before the lobby.
                                                       popup.mustBeRead = true;
                                                   });
    // The result is cleared when the rematch takes over the table, which is the moment at which
    // the popup has to be put aside.
    m_game.WaitUntil([] { return !Ending().Result(); }, "the rematch");
    m_player.WaitForTurn();
    EXPECT_FALSE(Popups().IsPopupShown());
    Quit();
    m_game.Click("Controls/Lobby", 40);
    m_game.Click("MessagePopup/[OK]", 10);
    ExpectSoundLobby();
}

// The results close with their table, when the new sign-in has begun.
TEST_F(Mishaps, ANewSignInOnTheWayFromTheResultsKeepsItsScreen)
{
    StartInLobby({.isTester = true});
    m_player.Join(110, {.firstMover = North});
    m_player.WaitForTurn();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
    m_game.Click("Controls/Lobby", 40);
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("WelcomeOverlay"));
    ExpectSoundLobby();
}

TEST_F(Mishaps, ANewMatchThatIsAskedForAfterASignInElsewhereEndsWithTheNewLogin)
{
    m_game.IgnoreErrors("Cannot send to socket");
    StartInLobby({.isTester = true});
    m_player.Join(110, {.firstMover = North});
    m_player.WaitForTurn();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
    m_game.Wait("Controls/NewMatch", 40);
    // Plays the sign-in elsewhere: the server forgets the session while the client still shows the
    // results and believes to be signed in.
    m_server.EndSessions();
    m_game.Click("Controls/NewMatch");
    m_game.Run(0.5);
    // The request uses the session that has ended, which is how the client gets to hear of it
    // while its wish for a new match is still open.
    common::CommManager::Instance()->SendRequest(cardGames::ContestCommands::GetContestAwards().request);
    m_game.Click("DisconnectPopup/[Reconnect]", 20);
    m_patient.ReachLobby();
    // A purchase needs a valid session, so it shows that the new login has fully replaced the old
    // one.
    for (const char* path :
         {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy", "GoodsReceivedPopup/OK"})
        m_game.Click(path);
    ExpectSoundLobby();
}

TEST_F(Mishaps, AMoveIsNotSentWhileTheTableIsBeingFetched)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    int moves = 0;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        moves += where == "C4";
        // The table is under way for a second, and the pass below is given in this time. \"C4\"
        // carries moves and \"C8\" asks for the table.
        return where == "C8" ? std::optional(server::Fault{.travel = 1s}) : std::nullopt;
    });
    Reconnecting().ReconnectForRefresh(false);
    Moves().SendPassTurn(); // as a card does that lands now
    m_game.Run(3);
    // Counts over 3 s, well past the arrival of the table, so a move that was merely put off and
    // sent later would be found as well.
    EXPECT_EQ(moves, 0);
    m_player.Pass();
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

// The first answer shows the table again, and the second one comes when the player has moved.
TEST_F(Mishaps, AMoveStaysIfTheTableWasAskedForTwice)
{
    StartInLobby();
    m_server.SetDistances({.game = 1s});
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    // Each short sleep makes the client ask for the table. The requests are some 0.6 s apart, so
    // the player can move after the first answer and before the second, which still shows the
    // table without the move.
    m_game.Sleep(0.1);
    m_game.Run(0.6);
    m_game.Sleep(0.1);
    m_player.TakeFromPile();
    // Discard means that the card taken from the pile is still in the hand. The older picture
    // would have led back to PassOrTake.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Mishaps, ARaffleThatIsClosedDuringItsDrawTellsThePrize)
{
    StartInLobby({.campaigns = {"raffle"}});
    for (const char* path : {"RaffleBanner/ActionButton", "buyBtn_2", "TestStoreDialog/Buy"})
        m_game.Click(path);
    // The server credits the prize before the draw on the screen is over. From here on the account
    // has the coins, and only the player hasn't been told.
    m_game.WaitUntil([this] { return Account().coins > 50'000; }, "the prize");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Wait("GoodsReceivedPopup", 5);
}

TEST_F(Mishaps, TheLobbyShowsAQuestPrizeWhoseResultsTheSessionHasNotOutlasted)
{
    StartInLobby({.level = 21, .features = {"quests"}});
    m_server.Access([](server::World& world) {
        server::Player& account = *world.players.Find(app::Driver::playerId);
        // The request runs on the server first, and the test then sets design and points in the
        // record that it leaves behind.
        world.api.Run("/services/quests/getQuests", account, server::Json::Object());
        account.records["quests"].Set("design", 1).Set("points", 45);
    });
    WinWithGin(410)(m_game, m_patient);
    m_patient.FinishMatch();
    m_game.Run(1);
    m_game.Minimise();
    m_game.Skip(400);
    m_game.Restore();
    ExpectSoundLobby();
}

TEST_F(Mishaps, ASearchThatIsReplacedWhileItCanBeCancelledCostsNothing)
{
    StartInLobby();
    Search("7");
    m_game.Wait("SearchingForPlayerPopup");
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    // Far longer than the second or so after which a bot would sit down. That no match exists then
    // shows that the search has really ended and no buy-in can have been taken.
    m_game.Run(10);
    EXPECT_FALSE(m_server.MatchOf(app::Driver::playerId));
}

TEST_F(Mishaps, TheGameCanBeClosedWhileAFeatureOpens)
{
    StartInLobby({.level = 21, .features = {"battlePass", "bingo", "miniGame"}});
    for (const char* button : {"LeftPanel/BattlePassButton", "Buttons/Bingo", "Footer/MiniGame"}) {
        m_patient.ReachLobby();
        m_server.SetFaultPolicy([](auto, auto) { return server::Fault{.delay = 5s}; });
        m_game.Click(button);
        m_game.Wait("LoadingAssetPopup");
        // The delay is needed just until the loading popup is up. Taken away here, it doesn't slow
        // down the restart, which closes the game while the feature is still opening.
        m_server.SetFaultPolicy({});
        m_game.Restart();
    }
    ExpectSoundLobby();
}

TEST_F(Mishaps, AQuestionGoesWithThePopupThatAsked)
{
    StartInLobby();
    m_game.Click("LobbyHeaderView/Player");
    m_game.Click("EditAvatar");
    m_game.Wait("Skin/Dark");
    // Picks the skin that isn't chosen. Without a change there would be nothing to keep, and the
    // question awaited below wouldn't come.
    m_game.Click(m_game.IsVisible("Skin/Dark/Chosen") ? "Skin/Light" : "Skin/Dark");
    m_game.Click("AvatarCreationPopup/CloseButton");
    m_game.Wait("OverPopups", "Keep your new*");
    // The question is shown in OverPopups, apart from the popup that asked it, so removing the
    // popups doesn't by itself say that it goes, too.
    Popups().RemoveAllPopups();
    m_game.WaitGone("OverPopups", 2);
}

TEST_F(Mishaps, ADealThatIsUnreadableIsMadeUpFor)
{
    StartInLobby();
    m_game.IgnoreErrors("C2 failed");
    m_game.IgnoreErrors("C3 failed");
    // Relies on the upcard 2C that PrepareMatch sets below. The four characters \",2C,\" become
    // \",ZZ,\", which is no card. If the text weren't found, replace would throw, so the test
    // can't go on with an undamaged deal.
    const auto hideUpCard = [](std::string deal) { return deal.replace(deal.find(",2C,"), 4, ",ZZ,"); };
    const auto shareSeat = [](std::string seats) { return seats.replace(seats.find(",W,4,"), 5, ",N,4,"); };
    const auto hidePlayer = [](std::string seats) { return seats.replace(seats.find("{1001,"), 6, "{7,"); };
    // Puts a 9 before the first comma, so a message that begins with \"C2{12,\" would name match
    // 129.
    const auto nameOtherMatch = [](std::string seats) { return seats.insert(seats.find(','), "9"); };
    const std::vector<server::Fault> cases[] = {
        {{.where = ">C2", .change = hidePlayer}},     {{.where = ">C2", .change = shareSeat}},
        {{.where = ">C2", .change = nameOtherMatch}}, {{.where = ">C3", .change = hideUpCard}},
        {{.where = ">C2", .isOvertaken = true}},
    };
    for (const auto& faults : cases) {
        SCOPED_TRACE(&faults - cases);
        for (const server::Fault& fault : faults)
            m_server.Inject(fault);
        m_server.PrepareMatch({.firstMover = North, .deals = {{.upCard = "2C"}}});
        // The pass before has set this to true in order to get back to the lobby. Left so, the
        // patient player would want to quit the next match, too.
        m_patient.wantsToQuit = false;
        m_patient.SitDown(7);
        EXPECT_EQ(m_player.WaitForTurn(), Turn::PassOrTake);
        m_patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, AMoveGoesOnWhenItsAnswerIsImpossible)
{
    StartInLobby();
    m_game.IgnoreErrors("C4 failed");
    // Turns \",2,30,\" into \",0,30,\", so the answer to the move names a phase that can't follow
    // it. The rest of the message stays readable.
    const auto dealPhase = [](std::string answer) { return answer.replace(answer.find(",2,30,"), 3, ",0,"); };
    for (const int table : {7, 4}) {
        SCOPED_TRACE(table);
        m_player.Join(table, {.firstMover = North});
        // At a table that begins with the offer of the upcard the player takes it, and elsewhere
        // draws. Either way the hand has a card too many, and the discard below is the move whose
        // answer is damaged.
        if (m_player.WaitForTurn() == Turn::PassOrTake)
            m_player.TakeFromPile();
        else
            m_player.Draw();
        m_server.Inject({.where = ">C4", .change = dealPhase});
        const auto card = m_player.Hand().back().ToString();
        m_player.Drag(m_player.PointOn(card), m_player.PilePoint());
        m_game.Run(15); // the opponent moves, too
        EXPECT_EQ(m_player.WaitForTurn(), Turn::Draw);
        // One turn of the player and one of the opponent. The move has counted once, neither lost
        // nor repeated by the repair.
        EXPECT_EQ(m_player.Match().round.turnsPlayed, 2);
        m_patient.wantsToQuit = true;
        ExpectSoundLobby();
        m_patient.wantsToQuit = false;
    }
}

TEST_F(Mishaps, ASnapshotOfAnotherMatchIsRefused)
{
    StartInLobby();
    m_game.IgnoreErrors("that of another match");
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    // Position 5 is the first character after the comma in a text that begins like \"C8{1,\".
    // Replacing it with 99 changes the value there, and the client takes the table for that of
    // another match.
    m_server.Inject({.where = ">C8", .change = [](std::string table) { return table.replace(5, 1, "99"); }});
    LoseTheSeat();
    m_game.Click("MessagePopup/Button", 5);
    EXPECT_FALSE(IsAtTable());
}

TEST_F(Mishaps, ASnapshotThatIsLostIsAskedForAgain)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    // The answer with the table is swallowed once. The 30 s below leave the client time to give up
    // waiting and ask again.
    m_server.Inject({.where = ">C8", .copies = 0});
    m_game.Restart(Exit::Kill);
    m_game.Run(30);
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);

    // Nine losses are more than the client is ready to wait for. It must then say so and stay away
    // from the table instead of asking without end.
    m_server.Inject({.where = ">C8", .times = 9, .copies = 0});
    m_game.Restart(Exit::Kill);
    m_game.Wait("MessagePopup", "Your match can't be reached*", 60);
    EXPECT_FALSE(IsAtTable());
}

// The lobby doesn't list the table, so the game has to ask what it is.
TEST_F(Mishaps, ARunningMatchAtAGuestTableIsLookedForAgain)
{
    StartInLobby({.campaigns = {"guest-tables"}});
    m_game.Click("NextRoom");
    m_game.Click("Button_2");
    m_game.Wait("Table/Header", 30);
    // Three refusals use up the attempts of one question. After the player's OK the game asks
    // again, the fourth request gets through, and the table opens.
    m_server.Inject({.where = "/api/getTable", .times = 3, .status = 503});
    m_game.Restart(Exit::Kill);
    m_game.Wait("MessagePopup", "Your match can't be reached*");
    Save("out-of-reach");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("Table/Header", 30);
}

TEST_F(Mishaps, TheResultsComeAlsoIfTheirMessageIsUnreadable)
{
    StartInLobby();
    m_game.IgnoreErrors("C5 failed");
    // The message lacks all but its first value. The results must come by another way, as no
    // readable message of this kind is on its way.
    m_server.Inject({.where = ">C5", .reply = "C5{1}"});
    m_patient.SitDown(110); // one round
    m_patient.FinishMatch();
    m_game.Wait("Controls/Lobby", 60);
    ExpectSoundLobby();
}

TEST_F(Mishaps, AQuitIsAlwaysPossible)
{
    StartInLobby();
    // Messages that nobody has asked for: an answer to a search and an announcement of a match,
    // both in the middle of a running one. Neither may spoil the state that quitting depends on.
    for (const char* stray : {"C1{4,-1}", "C2{1,{}}"}) {
        SCOPED_TRACE(stray);
        m_player.Join(7, {.firstMover = North});
        m_player.WaitForTurn();
        m_server.SendToAll(stray);
        m_game.Run(1);
        m_game.Key(Key::Back);
        m_game.Click("QuestionPopup/[Leave]");
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ARematchFollowsAQuitDuringTheDeal)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    // The cards are still flying, so the results have to open over a deal that isn't finished, and
    // the rematch then has to start cleanly from there.
    m_game.WaitUntil([] { return TableViews::Shuffle()->inDealAnimation; }, "the deal");
    const int first = m_player.Match().id;
    Ending().SendQuitGameCommand(); // as a question does that has been open since the last round
    m_game.Click("Controls/Rematch");
    m_game.WaitUntil([&] { return m_player.Match().id != first; }, "the rematch");
    m_game.WaitGone("Results", 2);
    EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
}

class LostTables : public Mishaps, public testing::WithParamInterface<std::tuple<int, server::Fault>> {};

// A login leads back to the running match. The player isn't taken there in vain again and again.
TEST_P(LostTables, AreNotVisitedInVainAgainAndAgain)
{
    const auto& [table, fault] = GetParam();
    Rummy51Player rummy51(m_game);
    TablePlayer& player = table == rummy51Table ? static_cast<TablePlayer&>(rummy51) : m_player;
    StartInLobby();
    m_game.IgnoreErrors("");
    player.Join(table, {.firstMover = North});
    player.WaitForTurn();
    m_server.Inject(fault);
    LoseTheSeat();
    // Drops the login of the start from the count, so that the limit below concerns only the
    // logins after the seat was lost.
    Logins();
    for (int second = 0; second < 150; ++second) {
        m_game.Run(1);
        // Plays someone who confirms each message as soon as it appears. That is what could send
        // the game round in circles between login and table.
        m_patient.TryClick("MessagePopup/Button");
    }
    // In 150 s a game that tried again after each message would sign in far more often. A few
    // attempts are allowed, since the table might come back.
    EXPECT_LE(Logins(), 3);
    // Most of the 99 faults are still left. Without this, the way to the lobby would go on meeting
    // them.
    m_server.ClearFaults();
    ExpectSoundLobby();
}

// Two tables and two faults make four tests. The first fault answers each request for the table
// without its contents, and the second leaves it unanswered.
INSTANTIATE_TEST_SUITE_P(
    Mishaps, LostTables,
    testing::Combine(testing::Values(7, rummy51Table),
                     testing::Values(server::Fault{.where = ">C8", .times = 99, .reply = "C8{0}"},
                                     server::Fault{.where = ">C8", .times = 99, .copies = 0})));

class PaidPrizes : public Mishaps,
                   public testing::WithParamInterface<std::pair<const char*, server::Json>> {};

// A sign-in may overtake a claim, and list its prize before the server has carried the claim out.
TEST_P(PaidPrizes, AreNotCalledLost)
{
    const auto& [name, claim] = GetParam();
    const auto paths = RegisteredCoinPath::ByName();
    // The name must be that of a registered path, since the result of find is used without a
    // check.
    const CoinPath& path = *std::ranges::find(paths, name, &CoinPath::name);
    m_game.Start({.level = 21, .features = path.features});
    // The prize is prepared between the start and the lobby, so that the sign-in can list it. That
    // is why the test doesn't use StartInLobby.
    path.prepare(m_server);
    WaitForLobby();
    m_game.WaitUntil([] { return Popups().IsPopupShown(); }, "the prize");
    m_server.Access([&](server::World& world) {
        // Carries out the claim on the server behind the client's back. The popup with the prize
        // is open meanwhile, and the client still takes it for unclaimed.
        world.api.Run(path.step, *world.players.Find(app::Driver::playerId), claim);
    });
    // Read after the claim, so it includes the prize. The claim that the player makes next must
    // leave the header at this amount: less would mean a lost prize, and more one that is counted
    // twice.
    const int64_t paid = Account().coins;
    path.act(m_game, m_patient);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    m_game.Wait("Header/CoinBox/CoinsText", wording::Amount(paid), 5);
}

INSTANTIATE_TEST_SUITE_P(Mishaps, PaidPrizes,
                         testing::Values(std::pair("MissionOfPlayers", server::Json::Object({{"mId", 1}})),
                                         std::pair("Contest", server::Json::Object({{"ctId", 818040}}))));
