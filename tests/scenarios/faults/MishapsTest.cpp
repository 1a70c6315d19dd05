// Single faults and odd moments that the long runs have turned up.
#include "scenarios/faults/PatientPlayer.h"

#include "common/marketing/IMSController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/table/TableViews.h"
#include "server/Files.h"
#include "server/World.h"

using namespace std::chrono_literals;
using namespace rummy;
using server::North;

namespace {

constexpr int pointsTable = 222; // quitting costs more than the buy-in

class Mishaps : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(game); }
    void Quit()
    {
        game.Key(Key::Back);
        game.Click("QuitPopup/Quit");
    }
    static void Search(const char* table)
    {
        LobbyController::Instance()->ConnectToTable(Models().GetSingleRummyMatch(table));
    }
    void WaitForRequest()
    {
        game.WaitUntil([] { return GameServer().m_connected; }, "the request for a table");
        game.Run(0.1);
    }
    // Returns when there is a new connection, on which the table has not been asked for yet.
    void LoseTheSeat()
    {
        server.DropConnections();
        game.Wait("DisconnectedPopup");
        game.WaitUntil([] { return GameServer().m_connected; }, "the new connection");
    }
    void ExpectSoundLobby()
    {
        patient.ReachLobby();
        patient.CheckLobby();
    }

    PatientPlayer patient{game};
};

}

TEST_F(Mishaps, TheLobbyShowsWhatQuittingCostAlsoWhenTheAnswerWasLost)
{
    StartInLobby();
    player.Join(pointsTable, {.firstMover = North});
    player.WaitForTurn();
    server.Inject({.where = "C7", .cutAfter = true});
    Quit();
    ExpectSoundLobby();
    EXPECT_EQ(Account().coins, 50'000 - 750 - 25 * 15);
}

TEST_F(Mishaps, AQuitThatCrossesTheReconnectEndsTheMatchAndTheWaiting)
{
    StartInLobby();
    player.Join(pointsTable, {.firstMover = North});
    player.WaitForTurn();
    LoseTheSeat();
    Ending().SendQuitGameCommand(); // as the question does while it gives way to the notice
    ExpectSoundLobby();
    EXPECT_EQ(Account().coins, 50'000 - 750 - 25 * 15);
}

TEST_F(Mishaps, ASearchThatWaitedBehindAPopupDoesNotComeBackAtTheTable)
{
    StartInLobby();
    Search("7");
    game.Wait("SearchingForPlayerPopup/FoundTitle");
    Popups().ShowMessagePopup("News", AddMode::ShowAndKeep);
    game.Wait("Table/Header");
    game.Click("MessagePopup/[OK]");
    game.Run(1);
    EXPECT_FALSE(Popups().IsPopupShown());
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, ADealThatArrivesWhileTheSearchGivesWayIsNotHeldBack)
{
    StartInLobby();
    Search("7");
    WaitForRequest();
    game.Run(0.75); // the bot sits down a second after the request
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    ASSERT_FALSE(patient.IsMatchRunning());
    game.Run(0.2);
    ASSERT_TRUE(patient.IsMatchRunning());
    game.Wait("Table/Header");
}

TEST_F(Mishaps, APopupThatReplacesTheSearchDoesNotKeepThePlayerFromTheTable)
{
    StartInLobby();
    Search("7");
    game.Wait("SearchingForPlayerPopup/FoundTitle");
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    game.Click("MessagePopup/[OK]");
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, ARematchWhoseDealWasLostIsFoundAgain)
{
    StartInLobby();
    for (const bool leavesAtOnce : {false, true}) {
        SCOPED_TRACE(leavesAtOnce);
        patient.wantsToQuit = false;
        patient.SitDown(110);
        patient.FinishMatch();
        patient.ReachResults();
        const int first = player.Match().id;
        server.Inject(leavesAtOnce ? server::Fault{.where = ">CE", .delay = 60s}
                                   : server::Fault{.where = ">C3", .cut = true});
        game.Click("Controls/Rematch");
        game.WaitUntil([&] { return player.Match().id != first; }, "the rematch");
        if (leavesAtOnce)
            game.Click("Controls/Lobby");
        game.WaitGone("Results");
        EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
        patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, TheStoreStillShowsItsDeckAfterABonus)
{
    StartInLobby();
    game.Click("DailyBonus/Collect");
    game.Click("DailyBonusPopup/Collect");
    ExpectSoundLobby();
    ASSERT_GT(Account().coins, 50'000);
    game.Click("BuyCoins");
    game.Wait("CardDeckGoodsViewItem");
}

TEST_F(Mishaps, ASecondSearchShowsTheRunningOneWhichCannotBeCancelled)
{
    StartInLobby();
    // While somebody else might come, the server waits longer before it seats a bot.
    server.Access([](server::World& world) { world.players.OpenSession(world.players.Create({})); });
    Search("7");
    WaitForRequest();
    Popups().RemoveAllPopups();
    game.Run(1);
    Search("11");
    game.Run(1);
    EXPECT_TRUE(game.IsVisible("SearchingForPlayerPopup"));
    EXPECT_FALSE(game.IsVisible("SearchingForPlayerPopup/Cancel"));
    game.Key(Key::Back);
    game.Wait("Table/Header");
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
    EXPECT_EQ(player.Match().table.id, 7);
    EXPECT_EQ(game.Log().find("AlreadyConnected"), std::string::npos);
}

TEST_F(Mishaps, ASearchWithoutItsPopupNoticesThatTheDealWasLost)
{
    StartInLobby();
    server.Inject({.where = ">C2", .cut = true});
    Search("7");
    WaitForRequest();
    Popups().RemoveAllPopups();
    game.WaitUntil([&] { return patient.IsMatchRunning(); }, "the match");
    patient.FinishMatch();
    EXPECT_TRUE(WinnerByScore(player.Match()));
}

TEST_F(Mishaps, ASearchThatEndsWithoutAMatchMakesWayForTheNext)
{
    StartInLobby();
    const auto expectFreshSearch = [&] {
        patient.ReachLobby();
        Search("7");
        game.Click("SearchingForPlayerPopup/Cancel");
    };
    server.Inject({.where = "C1", .reply = "C1{4,100}"}); // too few coins
    Search("7");
    game.Wait("*InsufficientFundsPopup");
    expectFreshSearch();
    patient.ReachLobby();
    server.Inject({.where = "C1", .reply = "C1{1}"}); // no such table
    Search("7");
    game.Click("MessagePopup/Button", 5);
    expectFreshSearch();

    // The session ends while the deal waits for the popup, and the match is lost on time.
    patient.ReachLobby();
    Search("7");
    game.Wait("SearchingForPlayerPopup/FoundTitle");
    game.Minimise();
    game.Skip(400);
    game.Restore();
    game.Run(1);
    EXPECT_FALSE(IsAtTable());
    ExpectSoundLobby();
    expectFreshSearch();
}

TEST_F(Mishaps, ATableThatIsBeingLeftTakesNoInput)
{
    StartInLobby();
    player.Join(7, {.firstMover = North});
    player.WaitForTurn();
    game.Minimise();
    game.Skip(400); // ends the session and the match
    game.Restore();
    game.Key(Key::Back); // would reconnect in order to ask about quitting
    game.Run(0.2);
    EXPECT_FALSE(GameServer().m_connected);
    EXPECT_FALSE(Popups().IsPopupShown());
    ExpectSoundLobby();
}

TEST_F(Mishaps, AMoveThatCrossesTheReconnectIsTakenBack)
{
    StartInLobby();
    player.Join(7, {.firstMover = North});
    player.WaitForTurn();
    LoseTheSeat();
    Moves().SendPickUpCardFromDiscardPile(); // as the end of a drag does
    game.Run(2);
    EXPECT_EQ(player.WaitForTurn(), Turn::PassOrTake);
}

TEST_F(Mishaps, CoinsThatAreBoughtWhileTheLastRoundIsShownStay)
{
    StartInLobby({.campaigns = {"table-offer"}});
    patient.SitDown(112); // one round of Rummy 51
    patient.FinishMatch();
    for (const char* path : {"TableOffer/btn_tooltip", "TableOffer/Item_1/Button", "TestStoreDialog/Buy"})
        game.Click(path);
    game.Wait("GoodsReceivedPopup");
    ASSERT_FALSE(Ending().Result());
    ExpectSoundLobby();
}

TEST_F(Mishaps, AnInvitationThatWaitedBehindTheSearchDoesNotEndTheMatch)
{
    StartInLobby({.campaigns = {"invitation"}});
    Search("7");
    game.Wait("SearchingForPlayerPopup");
    IMSController::Instance()->TriggerEvent(IMSController::EVENT_BACK_TO_LOBBY, false);
    game.Click("Invitation/Button_2");
    game.Run(2);
    EXPECT_TRUE(IsAtTable());
}

TEST_F(Mishaps, ATimeBankThatOvertakesTheWaitingMovesIsNoError)
{
    StartInLobby();
    player.Join(7, {.firstMover = North});
    player.Pass();
    game.Skip(45); // the program stands still while the bot moves and the player's turn runs out
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, ATimeBankThatOvertakesTheNextDealIsNoError)
{
    StartInLobby();
    player.Join(131, {.firstMover = North, .deals = {{.north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
    patient.FinishRound();
    game.WaitUntil([] { return TableViews::Knock()->IsInKnockAnimation; }, "the knock");
    game.Minimise();
    game.Skip(65);
    game.Restore();
    game.Run(20);
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Mishaps, AStoreThatClosesWithTheSessionOpensNoOfferOverTheLogin)
{
    StartInLobby({.level = 20, .campaigns = {"gem-swap"}});
    game.Click("BuyCoins");
    game.Wait("IMSCashierPopup");
    game.Minimise();
    game.Skip(400);
    game.Restore();
    game.Run(0.7);
    EXPECT_TRUE(game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AnOfferThatWaitsBehindAnotherPopupEndsWithTheSession)
{
    StartInLobby({.level = 20, .gems = 100, .campaigns = {"gem-swap"}});
    IMSController::Instance()->TriggerEvent(IMSController::EVENT_CLOSE_CASHIER, false);
    game.Wait("ViewExchange");
    Popups().ShowMessagePopup("In front", PopupManager::AddMode::ShowAndKeep);
    game.Wait("MessagePopup");
    game.Run(1);
    ASSERT_NE(Popups().GetBasePopup(), Popups().GetOpenPopup());
    game.Minimise();
    game.Skip(400);
    game.Restore();
    game.Run(0.7);
    EXPECT_TRUE(game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(Popups().IsPopupShown());
}

TEST_F(Mishaps, AnOfferThatComesWithTheResultsCanBeBought)
{
    server.AddCampaign("starter-purse",
                       server::ReadData("campaigns/starter-purse.json").Set("afterGames", 51));
    StartInLobby({.games = 25}); // of each game
    patient.SitDown(110);
    patient.FinishMatch();
    game.Click("Results/StarterPurse/ActionButton");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
}

TEST_F(Mishaps, ASearchThatIsReplacedWhileItCanBeCancelledCostsNothing)
{
    StartInLobby();
    Search("7");
    game.Wait("SearchingForPlayerPopup");
    Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    game.Run(10);
    EXPECT_FALSE(server.MatchOf(app::Driver::PlayerId));
}

TEST_F(Mishaps, AQuestionGoesWithThePopupThatAsked)
{
    StartInLobby();
    for (const char* path :
         {"LobbyHeaderView/Player", "EditAvatar", "Skin/Dark", "AvatarCreationPopup/CloseButton"})
        game.Click(path);
    game.Wait("OverPopups", "Keep your new*");
    Popups().RemoveAllPopups();
    game.WaitGone("OverPopups", 2);
}

TEST_F(Mishaps, ADealThatIsLostOrUnreadableIsMadeUpFor)
{
    StartInLobby();
    game.IgnoreErrors("code=C2");
    game.IgnoreErrors("code=C3");
    const auto hideUpCard = [](std::string deal) { return deal.replace(deal.find(",2C,"), 4, ",ZZ,"); };
    const auto shareSeat = [](std::string seats) { return seats.replace(seats.find(",W,4,"), 5, ",N,4,"); };
    const std::vector<server::Fault> cases[] = {
        {{.where = ">C2", .change = shareSeat}},  {{.where = ">C3", .copies = 0}},
        {{.where = ">C3", .change = hideUpCard}}, {{.where = ">C3", .isOvertaken = true}},
        {{.where = ">C2", .copies = 0}},          {{.where = ">C2", .isOvertaken = true}},
    };
    for (const auto& faults : cases) {
        SCOPED_TRACE(&faults - cases);
        for (const server::Fault& fault : faults)
            server.Inject(fault);
        server.PrepareMatch({.firstMover = North, .deals = {{.upCard = "2C"}}});
        patient.wantsToQuit = false;
        patient.SitDown(7);
        EXPECT_EQ(player.WaitForTurn(), Turn::PassOrTake);
        patient.wantsToQuit = true;
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ANextRoundWhoseDealWasLostGoesOn)
{
    StartInLobby();
    game.IgnoreErrors("without its deal");
    const server::FixedCards gin{.north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"};
    for (const server::Seat first : server::bothSeats) {
        SCOPED_TRACE(first);
        player.Join(131, {.firstMover = first, .deals = {gin}});
        server.Inject({.where = ">C3", .copies = 0});
        patient.FinishRound(); // its result is queued until the knock has been shown
        game.Run(35);
        EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
        patient.wantsToQuit = true;
        ExpectSoundLobby();
        patient.wantsToQuit = false;
    }
}

TEST_F(Mishaps, AMoveGoesOnWhenItsAnswerIsLostOrImpossible)
{
    StartInLobby();
    game.IgnoreErrors("code=C4");
    const auto dealPhase = [](std::string answer) { return answer.replace(answer.find(",2,30,"), 3, ",0,"); };
    const server::Fault cases[] = {{.where = ">C4", .copies = 0}, {.where = ">C4", .change = dealPhase}};
    for (const int table : {7, 4}) {
        for (const server::Fault& fault : cases) {
            SCOPED_TRACE(Format("table {0}, fault {1}", table, &fault - cases));
            player.Join(table, {.firstMover = North});
            if (player.WaitForTurn() == Turn::PassOrTake)
                player.TakeFromPile();
            else
                player.Draw();
            server.Inject(fault);
            const auto card = player.Hand().back().ToString();
            player.Drag(player.PointOn(card), player.PilePoint());
            game.Run(15); // the opponent moves, too
            EXPECT_EQ(player.WaitForTurn(), Turn::Draw);
            EXPECT_EQ(player.Match().round.turnsPlayed, 2);
            patient.wantsToQuit = true;
            ExpectSoundLobby();
            patient.wantsToQuit = false;
        }
    }
}

TEST_F(Mishaps, ASnapshotOfAnotherMatchIsRefused)
{
    StartInLobby();
    game.IgnoreErrors("that of another match");
    player.Join(7, {.firstMover = North});
    player.WaitForTurn();
    server.Inject({.where = ">C8", .change = [](std::string table) { return table.replace(5, 1, "99"); }});
    LoseTheSeat();
    game.Click("MessagePopup/Button", 5);
    EXPECT_FALSE(IsAtTable());
}

TEST_F(Mishaps, ASnapshotThatIsLostIsAskedForAgain)
{
    StartInLobby();
    player.Join(7, {.firstMover = North});
    player.WaitForTurn();
    server.Inject({.where = ">C8", .copies = 0});
    game.Restart(Exit::Kill);
    game.Run(30);
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);

    server.Inject({.where = ">C8", .times = 9, .copies = 0});
    game.Restart(Exit::Kill);
    game.Click("MessagePopup/Button", 60); // in the lobby
    EXPECT_FALSE(IsAtTable());
}

TEST_F(Mishaps, TheResultsComeAlsoIfTheirMessageWasLost)
{
    StartInLobby();
    game.IgnoreErrors("code=C5");
    const server::Fault cases[] = {{.where = ">C5", .copies = 0}, {.where = ">C5", .reply = "C5{1}"}};
    for (const server::Fault& fault : cases) {
        SCOPED_TRACE(&fault - cases);
        server.Inject(fault);
        patient.SitDown(110); // one round
        patient.FinishMatch();
        game.Wait("Controls/Lobby", 60);
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, AQuitIsAlwaysPossible)
{
    StartInLobby();
    for (const char* stray : {"C1{4,-1}", "C2{1,{}}", ""}) {
        SCOPED_TRACE(stray);
        player.Join(7, {.firstMover = North});
        player.WaitForTurn();
        if (*stray)
            server.SendToAll(stray);
        else
            server.Inject({.where = ">C7", .copies = 0});
        game.Run(1);
        game.Key(Key::Back);
        game.Click("QuestionPopup/[Quit]");
        ExpectSoundLobby();
    }
}

TEST_F(Mishaps, ARematchFollowsAQuitDuringTheDeal)
{
    StartInLobby();
    player.Join(7, {.firstMover = North});
    game.WaitUntil([] { return TableScreen()->IsDealing(); }, "the deal");
    const int first = player.Match().id;
    Ending().SendQuitGameCommand(); // as a question does that has been open since the last round
    game.Click("Controls/Rematch");
    game.WaitUntil([&] { return player.Match().id != first; }, "the rematch");
    game.WaitGone("Results", 2);
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}
