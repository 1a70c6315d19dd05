// The course of a match around its moves: joining, refusals, time-outs, quitting, chat and interruptions.
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/table/TableViews.h"
#include "support/GinPlayer.h"
#include "support/WirePlayer.h"

using server::North;
using server::West;

namespace {

constexpr int regularTable = 7; // 50 points for 100 coins
constexpr int singleRoundTable = 110;

// The player with these cards can knock for 5 after taking the up card.
constexpr char nearKnock[] = "2S3S4SKHKDKC7D7H9H5C";
constexpr char scattered[] = "AC3D5H7C9DJHQS2H8S0C";
const server::MatchSetup playerCanKnock{.firstMover = North,
                                        .deals = {{.west = scattered, .north = nearKnock, .upCard = "7S"}}};
const server::MatchSetup botKnocks{.firstMover = West,
                                   .deals = {{.west = nearKnock, .north = scattered, .upCard = "7S"}}};
const server::MatchSetup playerStarts{
    .firstMover = North, .deals = {{.west = "AD4C6H8CJDQH2C9S0HKS", .north = scattered, .upCard = "6D"}}};

void AskForTable(int table)
{
    rummy::LobbyController::Instance()->ConnectToTable(
        rummy::Models().GetSingleRummyMatch(std::to_string(table)));
}

void AwaitOutcome(app::Driver& game, rummy::MatchResult::Outcome expected)
{
    std::optional<rummy::MatchResult::Outcome> outcome;
    const engine::Owner listener;
    rummy::Ending().OnMatchResult.Add(&listener,
                                      [&](const rummy::MatchResult& result) { outcome = result.outcome; });
    game.WaitUntil([&] { return outcome.has_value(); }, "the end of the match");
    EXPECT_EQ(outcome, expected);
    EXPECT_EQ(rummy::Models().m_user->GetCoins(), game.Server().Account(app::Driver::PlayerId).coins);
}

using Outcome = rummy::MatchResult::Outcome;

}

// --- joining

TEST_F(Gin, TheSearchCanBeCancelledUntilTheRequestGoesOut)
{
    StartInLobby({.coins = 1000});
    AskForTable(regularTable);
    game.Click("SearchingForPlayerPopup/Cancel");
    game.WaitGone("SearchingForPlayerPopup");
    game.Run(10);
    EXPECT_FALSE(server.MatchOf(app::Driver::PlayerId));

    server.PrepareMatch(playerStarts);
    AskForTable(regularTable);
    game.Wait("SearchingForPlayerPopup/Cancel");
    game.Screenshot("searching");
    game.WaitGone("SearchingForPlayerPopup/Cancel");
    game.Key(Key::Back);
    game.Wait("SearchingForPlayerPopup/FoundTitle");
    game.Run(0.6);
    game.Screenshot("found");
    game.Wait("WhoStarts", "You start");
    game.Run(0.6);
    game.Screenshot("deal");
    player.WaitForTurn();
    game.Wait("Header/Match/Target", "50 points");
    EXPECT_EQ(rummy::Models().m_user->GetCoins(), 900);
}

TEST_F(Gin, TheSearchIsGivenUpOnlyWhileNobodyIsFound)
{
    StartInLobby();
    server.PrepareMatch({.firstMover = West, .waitsForPerson = true});
    AskForTable(regularTable);
    game.Run(28.5);
    server::WirePlayer other(server);
    other.Join(regularTable);
    game.Wait("Table/Header");
    player.WaitForTurn();
    game.Click("OpenMenu");
    game.Click("Drawer/Quit");
    game.Click("QuestionPopup/[Quit]");
    game.Click("Controls/Lobby");
    game.WaitGone("Results");
    WaitForLobby();

    server.PrepareMatch({.waitsForPerson = true});
    game.Run(3);
    AskForTable(regularTable);
    game.Wait("DisconnectPopup", "Disconnected", 35);
    EXPECT_FALSE(rummy::GameServer().m_connected);
}

// --- disagreements

TEST_F(Gin, ARefusedMoveIsRepairedFromTheServer)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.TakeFromPile();
    server.Inject({.where = "C4", .reply = "C4{" + std::to_string(player.Match().id) + ",1}"});
    game.ExpectError("Illegal_Card response status received");
    player.WaitForTurn();
    game.Drag("Hand/Card QS", "Centre/Pile");
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
    EXPECT_EQ(player.Hand().size(), 11U);
    player.Discard("QS");
    player.PlayMove();
}

TEST_F(Gin, AMoveThatThePlayerDidNotMakeRebuildsTheTable)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    // The move goes out behind the table's back.
    rummy::GameServer().Send(common::Decoder::Decode("C4{" + std::to_string(player.Match().id) + ",{{2}}}"));
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
    EXPECT_TRUE(player.Hand().Contains(rummy::Card("6D")));
}

TEST_F(Gin, APassThatThePlayerDidNotMakeReturnsTheHeldCardToThePile)
{
    StartInLobby();
    player.Join(regularTable, {.firstMover = North, .botMoves = {"{{0}}"}});
    player.WaitForTurn();
    game.Press(player.PilePoint());
    game.MoveTo(player.StockPoint());
    rummy::GameServer().Send(common::Decoder::Decode("C4{" + std::to_string(player.Match().id) + ",{{0}}}"));
    game.Run(0.2);
    game.Release();
    EXPECT_EQ(player.WaitForTurn(), Turn::Draw);
    player.Tap(player.PilePoint());
    game.Wait("[Draw a card from the deck]");
}

TEST_F(Gin, ASnapshotThatMakesNoSenseLeadsToTheLobby)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.ExpectError("illegal hand");
    server.SendToAll("C8{0," + std::to_string(player.Match().id) +
                     ",{},2S3S,,W,N,2,20,30,1,31,6D,0,{0,0},QC,3,{60,60},60,10,,0,,0}");
    game.Wait("MessagePopup", "Your match could not be found any more.");
    EXPECT_FALSE(rummy::GameServer().BlockIncomingPlayCommands);
}

// --- time

TEST_F(Gin, ATurnThatRunsOutSpendsTheBankAndThenTheMatch)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.Wait("[Time's running out!*]", 50);
    game.Run(1);
    game.Screenshot("bank");
    player.TakeFromPile();
    game.Run(12);
    player.Discard("QS");
    const auto bank = std::chrono::duration<double>(player.Match().timeBanks[North]).count();
    game.WaitGone("Ring/BankSeconds");

    player.WaitForTurn();
    game.Wait("Ring/BankSeconds", 35);
    game.Run(2);
    EXPECT_NEAR(std::stoi(game.Text("Ring/BankSeconds")), bank - 2, 2);
    game.Wait("AutoMessagePopup", "Where'd you go?*60 seconds*", 70);
    AwaitOutcome(game, Outcome::Quit);
}

TEST_F(Gin, TheTurnKeepsRealTimeWhenFramesAreLate)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.WrapFrames([](const std::function<void()>& frame) {
        frame();
        engine::Clock::PassReal(engine::Clock::Step); // each frame takes twice its time
    });
    game.Wait("Ring/BankSeconds", 20);
}

TEST_F(Gin, AWarningEndsWithTheTurn)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    player.TakeFromPile();
    game.Wait("[Time's running out!*]", 50);
    player.Discard("QS");
    game.WaitGone("[Time's running out!*]", 2);
}

// --- leaving

TEST_F(Gin, QuittingAsksFirstAndCostsTheBet)
{
    StartInLobby({.coins = 1000});
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.Key(Key::Back);
    game.Wait("QuestionPopup", "*lose*100!");
    game.Click("QuestionPopup/[Stay]");
    player.Pass();

    game.Click("OpenMenu");
    game.Run(0.5);
    game.Screenshot("menu");
    game.Click("Drawer/Quit");
    game.Click("QuestionPopup/[Quit]");
    game.WaitUntil([] { return rummy::Ending().Result().has_value(); }, "the server's answer");
    EXPECT_EQ(rummy::Ending().Result()->outcome, Outcome::Quit);
    EXPECT_EQ(rummy::Models().m_user->GetCoins(), 900);
}

TEST_F(Gin, SpecialTablesShowWhatQuittingCosts)
{
    struct Case {
        int table;
        const char* amount;
    };
    StartInLobby();
    for (const auto [table, amount] : {Case{222, "C4PQuitPopup/Total"}, Case{321, "StarsQuitPopup/Amount"}}) {
        const int64_t before = Account().coins;
        player.Join(table, playerStarts);
        player.WaitForTurn();
        game.Screenshot("table-" + std::to_string(table));
        game.Key(Key::Back);
        std::string shown = game.Text(amount);
        std::erase_if(shown, [](char letter) { return letter < '0' || letter > '9'; });
        game.Run(1);
        game.Screenshot("quit-" + std::to_string(table));
        game.Click("QuitPopup/Quit");
        game.Run(1);
        EXPECT_EQ(std::to_string(before - Account().coins), shown);
        rummy::Scenes().LoadLobbyScene({}, false);
        game.Wait("Lobby");
        game.Run(2);
    }
}

TEST_F(Gin, TheStarsAreExplainedUntilThePlayerPressesElsewhere)
{
    StartInLobby();
    player.Join(321, playerStarts);
    player.WaitForTurn();
    game.Click("Header/Stars");
    game.Wait("StarsTooltip/PointGap/Winner", "*You*");
    game.Run(0.5);
    game.Screenshot("stars");
    player.Tap(player.StockPoint());
    game.WaitGone("StarsTooltip", 1);
}

TEST_F(Gin, TheOpponentsAbsenceIsShownAndQuittingWinsTheMatch)
{
    StartInLobby();
    server.PrepareMatch({.seat = North, .firstMover = North, .waitsForPerson = true});
    AskForTable(regularTable);
    game.Run(3);
    server::WirePlayer other(server);
    other.Join(regularTable);
    game.Wait("Table/Header");
    player.WaitForTurn();

    other.Disconnect();
    game.Wait("Opponent/WeakSignal");
    game.Wait("Opponent/Plate", "Disconnected");
    other.Reconnect();
    game.WaitGone("Opponent/Plate/Disconnected");
    other.Tell("C7");
    game.Wait("AutoMessagePopup", "Your opponent has left the table.");
    AwaitOutcome(game, Outcome::OpponentQuit);
}

TEST_F(Gin, SigningInElsewhereEndsTheSessionAtTheTable)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    server.SendToAll("RH{0}");
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("DisconnectPopup"));
    server.SendToAll("RH{1}");
    game.Wait("DisconnectPopup", "*playing somewhere else*");
    game.Click("DisconnectPopup/[Reconnect]");
    game.Wait("WelcomeOverlay");
    game.Wait("Table/Header");
    player.Pass();
}

TEST_F(Gin, TheServerMovesTheMatchOrSendsThePlayerAway)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    server.SendToAll("CF{2}"); // partial maintenance: the match goes on over a new connection
    game.Run(3);
    player.TakeFromPile();

    server.SendToAll("CF{0}");
    game.WaitGone("Table/Header");
    game.Wait("DisconnectPopup");
}

// --- the end of a round and of the match

TEST_F(Gin, TheScoreIsCountedOnceAlsoWhenThePlayerTapsItAway)
{
    StartInLobby();
    player.Join(130, playerCanKnock);
    player.TakeFromPile();
    player.Sort();
    player.Knock();
    game.Wait("OverlayEndRound/Player/Points", "5");
    game.Wait("OverlayEndRound/Total");
    game.Run(0.4);
    game.Screenshot("score");
    const int points = player.Match().scores[North];
    EXPECT_EQ(game.Text("OverlayEndRound/Total"), "+" + std::to_string(points));
    game.DoubleClick("OverlayEndRound");
    game.Wait("Table/Player/Plate/Points", std::to_string(points) + " points", 0.5);
    game.Wait("Countdown", "Next round in");
    game.Run(0.5);
    game.Screenshot("countdown");
    player.WaitForNextRound();
    game.Wait("Header/Match/Round", "2");
    player.PlayMove();
}

TEST_F(Gin, APressHurriesTheMeldsButNotTheResult)
{
    StartInLobby();
    player.Join(130, playerCanKnock);
    player.TakeFromPile();
    player.Sort();
    player.Knock();
    const double start = engine::Clock::RealNow();
    game.Run(0.5);
    player.Tap(player.PilePoint());
    game.Wait("OverlayEndRound");
    EXPECT_LT(engine::Clock::RealNow() - start, 3) << "without a press, it takes more than five seconds";
    game.Run(0.1);
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
}

TEST_F(Gin, ARematchBeginsAtTheSameTable)
{
    StartInLobby();
    player.Join(singleRoundTable, playerCanKnock);
    player.TakeFromPile();
    player.Sort();
    player.Knock();
    AwaitOutcome(game, Outcome::Win);

    const int first = player.Match().id;
    rummy::Ending().SendRequestRematch();
    game.WaitUntil([&] { return player.Match().id != first; }, "the rematch");
    player.PlayMove();
    player.PlayMove();
    EXPECT_FALSE(rummy::Ending().Result());
    game.Click("OpenChat");
}

TEST_F(Gin, AMatchThatEndedWhileThePlayerWasAwayEndsOnTheScreen)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.Minimise();
    game.Skip(115);
    server.DropConnections();
    ASSERT_TRUE(player.Match().winner);
    game.Restore();
    AwaitOutcome(game, Outcome::Quit);
}

TEST_F(Gin, ATesterCanForceAnOutcome)
{
    StartInLobby({.isTester = true});
    player.Join(130, playerStarts);
    player.WaitForTurn();
    rummy::Game().SendDebugEndRoundCommand(rummy::EndRoundResult::WinRoundGin);
    game.Wait("AutoMessagePopup", "you can only cheat during your normal play turn");
    player.TakeFromPile();
    rummy::Game().SendDebugEndRoundCommand(rummy::EndRoundResult::WinRoundGin);
    game.Run(1);
    player.Sort();
    game.Click("PassKnock/Button");
    game.Wait("OverlayEndRound/Title", "Gin!");
    game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(game.Text("OverlayEndRound/Total"), "+" + std::to_string(player.Match().scores[North]));
    game.Screenshot("gin");

    player.WaitForNextRound();
    player.WaitForTurn();
    rummy::Game().SendDebugEndRoundWithGapCommand(false, 12);
    AwaitOutcome(game, Outcome::Lose);
    const auto [own, opponents] = rummy::Game().currentTable->Score;
    EXPECT_EQ(opponents - own, 12);
}

TEST_F(Gin, DecksCannotBeChosenWhileTheHandIsLocked)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    rummy::TableViews::Hand()->LockHand();
    rummy::Popups().ShowCardDeckSelectionPopup(rummy::AddMode::ShowAndRemove);
    EXPECT_FALSE(rummy::Popups().IsPopupShown());
    rummy::TableViews::Hand()->UnlockHand();
    rummy::Popups().ShowCardDeckSelectionPopup(rummy::AddMode::ShowAndRemove);
    EXPECT_TRUE(rummy::Popups().IsPopupShown());
}

// --- chat

TEST_F(Gin, ChatShowsWhatTheServerSendsBack)
{
    StartInLobby();
    player.Join(regularTable, playerStarts);
    player.WaitForTurn();
    game.Click("OpenChat");
    game.Run(0.4);
    game.Screenshot("chat");
    game.Click("Chat/[Good luck]");
    game.Wait("Table/Player/Speech", "Good luck");

    // A second line so soon only closes the panel.
    game.Click("OpenChat");
    game.Click("Chat/[Thanks]");
    game.WaitGone("Chat/Panel");
    EXPECT_EQ(game.Text("Table/Player/Speech"), "Good luck");
    game.WaitGone("Table/Player/Speech");

    const std::string fromOpponent = "CA{" + std::to_string(player.Match().id) + ",W,";
    game.Run(8);
    server.SendToAll(fromOpponent + "{free chat!!!,<size=200>you BASTARD}}");
    game.Wait("Opponent/Speech", "<size=200>you #######");
    game.Run(0.4);
    game.Screenshot("bubble");
    game.ExpectError("wrong id passed in chat command: 7");
    server.SendToAll(fromOpponent + "{T7}}");
    game.WaitGone("Opponent/Speech", 0.5);
}

// --- interruptions

namespace {

enum class Interruption { LostConnection, Minimising, Restart };
enum class Moment { Deal, OwnTake, OwnDiscard, OpponentsTurn, OwnKnock, OpponentsKnock, BetweenRounds };
ENUM_NAMES(Interruption, LostConnection, Minimising, Restart)
ENUM_NAMES(Moment, Deal, OwnTake, OwnDiscard, OpponentsTurn, OwnKnock, OpponentsKnock, BetweenRounds)

class GinInterrupted : public Gin, public testing::WithParamInterface<std::tuple<Interruption, Moment>> {
protected:
    void Reach(Moment moment)
    {
        const bool playerKnocks = moment == Moment::OwnKnock || moment == Moment::BetweenRounds;
        player.Join(130, playerKnocks                       ? playerCanKnock
                         : moment == Moment::OpponentsKnock ? botKnocks
                                                            : playerStarts);
        if (moment == Moment::Deal) {
            game.Wait("WhoStarts/Banner");
            return game.Run(0.5);
        }
        if (moment == Moment::OpponentsKnock) {
            game.Wait("Play/Knock");
            return game.Run(0.5);
        }
        player.WaitForTurn();
        if (moment != Moment::OwnTake)
            player.TakeFromPile();
        if (moment == Moment::OpponentsTurn)
            player.Discard("QS");
        if (playerKnocks) {
            player.Sort();
            player.Knock();
        }
        if (moment == Moment::BetweenRounds)
            game.Wait("OverlayEndRound");
        game.Run(0.5);
    }

    void Interrupt(Interruption interruption)
    {
        if (interruption == Interruption::LostConnection) {
            game.IgnoreErrors("Cannot send to socket");
            server.DropConnections();
            game.Wait("DisconnectedPopup");
            game.WaitGone("DisconnectedPopup");
        } else if (interruption == Interruption::Minimising) {
            game.Minimise();
            game.Run(4);
            game.Restore();
        } else {
            game.Restart(Exit::Kill);
            game.Wait("Table/Header");
        }
    }
};

}

TEST_P(GinInterrupted, ThePlayerIsBackAtTheSameTableAndPlaysOn)
{
    const auto [interruption, moment] = GetParam();
    StartInLobby();
    Reach(moment);
    const int match = player.Match().id;
    Interrupt(interruption);

    if (player.WaitForTurn() == Turn::RoundOver) {
        game.Wait("Countdown");
        player.WaitForNextRound();
    }
    player.WaitForTurn();
    game.Screenshot("back");
    EXPECT_EQ(game.Text("OpponentHand/Number"), "10");
    for (int move = 0; move < 3; ++move)
        player.PlayMove();
    player.WaitForTurn();
    EXPECT_EQ(player.Match().id, match);
}

INSTANTIATE_TEST_SUITE_P(Gin, GinInterrupted,
                         testing::Combine(testing::Values(Interruption::LostConnection,
                                                          Interruption::Minimising, Interruption::Restart),
                                          testing::Values(Moment::Deal, Moment::OwnTake, Moment::OwnDiscard,
                                                          Moment::OpponentsTurn, Moment::OwnKnock,
                                                          Moment::OpponentsKnock, Moment::BetweenRounds)),
                         [](const auto& info) {
                             return engine::NameOf(std::get<0>(info.param)) + "In" +
                                    engine::NameOf(std::get<1>(info.param));
                         });
