// The course of a match around its moves: joining, refusals, time-outs, quitting, chat and interruptions.
#include "cardGames/contests/ContestCommands.h"
#include "cardGames/decks/DeckController.h"
#include "common/comm/CommManager.h"
#include "engine/device/Machine.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/ScenePainter.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchGate.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "support/GinPlayer.h"
#include "support/WirePlayer.h"

using server::North;
using server::West;
using namespace std::chrono_literals;

namespace {

constexpr int regularTable = 7; // 50 points for 100 coins
// A single knock decides a match here, which the rematch test and the test of chat after the last
// hand rely on. Table 130 is used where play must go on into a second round.
constexpr int singleRoundTable = 110;

// The player with these cards can knock with 5 after taking the up card.
constexpr char nearKnock[] = "2S3S4SKHKDKC7D7H9H5C";
// Two characters make a card, rank and then suit, with 0 for the ten. All ten ranks differ and no
// suit has three in a row, so there is no meld. By the usual count of gin the hand holds
// 1+3+5+7+9+10+10+2+8+10 = 65 points of deadwood.
constexpr char scattered[] = "AC3D5H7C9DJHQS2H8S0C";
// The player sits at North and is offered the 7S first. It makes a set with 7D and 7H, beside
// 2S3S4S and the three kings. Discarding 9H then leaves only 5C, the 5 points of the knock. The
// two hands and the up card share no card, so a change to one hand must respect the other.
const server::MatchSetup playerCanKnock{.firstMover = North,
                                        .deals = {{.west = scattered, .north = nearKnock, .upCard = "7S"}}};
// The mirror of the setup above: West gets the strong hand and the first move, so the bot can end
// the round before the player has had a turn.
const server::MatchSetup botKnocks{.firstMover = West,
                                   .deals = {{.west = nearKnock, .north = scattered, .upCard = "7S"}}};
// Neither hand holds a meld, and the 6D completes none for the player. Nobody can knock in the
// first moves, which leaves room for tests that need a round to go on. Many of them discard the
// QS, so it has to stay in the player's hand.
const server::MatchSetup playerStarts{
    .firstMover = North, .deals = {{.west = "AD4C6H8CJDQH2C9S0HKS", .north = scattered, .upCard = "6D"}}};

// Hands the request straight to the joiner, without the lobby's buttons, and doesn't wait for a
// match. The caller has to wait for the popup, the table or the turn that it needs.
void AskForTable(int table)
{
    rummy::TableJoiner::Instance()->ConnectToTable(
        rummy::Models().GetSingleRummyMatch(std::to_string(table)));
}

// Ends at the player's first turn.
void StartAgainst(server::WirePlayer& other, app::Driver& game, GinPlayer& player)
{
    // The seat opposite is kept for a person, so the match can't begin until the other player
    // joins below.
    game.Server().PrepareMatch({.seat = North, .firstMover = North, .waitsForPerson = true});
    AskForTable(regularTable);
    // The player's request needs time to go out before the other one joins, so that the player is
    // the one who waits.
    game.Run(3);
    other.Join(regularTable);
    game.Wait("Table/Header");
    player.WaitForTurn();
}

// Listens for the result while the game runs, then compares it with the expected one. The event
// can come later than Ending().Result(): ThePlayersCanTalkOfTheLastHand sees the result there
// first, chats, and still calls this afterwards. Call it before the event is raised, for the
// listener is only added here.
void AwaitOutcome(app::Driver& game, rummy::MatchResult::Outcome expected)
{
    std::optional<rummy::MatchResult::Outcome> outcome;
    // The handler writes into a local variable. Its owner is declared after that variable and is
    // therefore destroyed before it.
    const engine::Owner listener;
    rummy::Ending().OnMatchResult.Add(&listener,
                                      [&](const rummy::MatchResult& result) { outcome = result.outcome; });
    game.WaitUntil([&] { return outcome.has_value(); }, "the end of the match");
    EXPECT_EQ(outcome, expected);
    // The client keeps its own count of coins, so it is compared with the server's account once
    // the match is over.
    EXPECT_EQ(rummy::Models().user->GetCoins(), game.Server().Account(app::Driver::playerId).coins);
}

using Outcome = rummy::MatchResult::Outcome;

}

// --- joining

TEST_F(Gin, TheSearchCanBeCancelledUntilTheRequestGoesOut)
{
    StartInLobby({.coins = 1000});
    AskForTable(regularTable);
    m_game.Click("SearchingForPlayerPopup/Cancel");
    m_game.WaitGone("SearchingForPlayerPopup");
    // Ten seconds give a request that went out in spite of the cancelling time to show up as a
    // match on the server.
    m_game.Run(10);
    EXPECT_FALSE(m_server.MatchOf(app::Driver::playerId));

    m_server.PrepareMatch(playerStarts);
    AskForTable(regularTable);
    m_game.Wait("SearchingForPlayerPopup/Cancel");
    m_game.Screenshot("searching");
    // The button goes when the request is out. From then on the Back key must not end the search,
    // so the opponent is still found after it.
    m_game.WaitGone("SearchingForPlayerPopup/Cancel");
    m_game.Key(Key::Back);
    m_game.Wait("SearchingForPlayerPopup/FoundTitle");
    m_game.Run(0.6);
    m_game.Screenshot("found");
    m_game.Wait("WhoStarts", "You start");
    m_game.Run(0.6);
    m_game.Screenshot("deal");
    m_player.WaitForTurn();
    m_game.Wait("Header/Match/Target", "50 points");
    // 1000 - 100: the cancelled search has cost nothing and the bet for the second one was taken
    // once.
    EXPECT_EQ(rummy::Models().user->GetCoins(), 900);
}

// Judges the drawing order by the picture itself. If the popup lay beneath the transition, hiding
// it would leave the pixels as they were and both readings would be equal.
TEST_F(Gin, TheOpponentFadesOutAboveTheTransitionToTheTable)
{
    StartInLobby();
    m_server.PrepareMatch(playerStarts);
    AskForTable(regularTable);
    m_game.Wait("Transition/Mark");
    const auto popups = app::FindObjects("SearchingForPlayerPopup");
    ASSERT_EQ(popups.size(), 1u);
    // No frame is run between the two readings, so hiding the popup is the only change the test
    // makes to the scene.
    const auto with = engine::ui::ScenePainter::Instance()->Read();
    popups[0]->SetActive(false);
    EXPECT_NE(engine::ui::ScenePainter::Instance()->Read().bytes, with.bytes);
}

TEST_F(Gin, TheSearchIsGivenUpOnlyWhileNobodyIsFound)
{
    StartInLobby();
    m_server.PrepareMatch({.firstMover = West, .waitsForPerson = true});
    AskForTable(regularTable);
    // The other player comes late in the search, after 28.5 seconds, and must still be accepted.
    // The second half of the test shows that a search without anybody ends within 35 seconds.
    m_game.Run(28.5);
    server::WirePlayer other(m_server);
    other.Join(regularTable);
    m_game.Wait("Table/Header");
    m_player.WaitForTurn();
    // The first match has to be left completely, since the second search starts from the lobby.
    m_game.Click("OpenMenu");
    m_game.Click("Drawer/Quit");
    m_game.Click("QuestionPopup/[Leave]");
    m_game.Click("Controls/Lobby");
    m_game.WaitGone("Results");
    WaitForLobby();

    m_server.PrepareMatch({.waitsForPerson = true});
    m_game.Run(3);
    AskForTable(regularTable);
    m_game.Wait("DisconnectPopup", "No opponent", 35);
    // Giving up must also close the connection to the game server, not just show the popup.
    EXPECT_FALSE(rummy::GameServer().connected);
}

// A balancer in front of a server that is down accepts the connection and closes it.
TEST_F(Gin, ASearchWhoseConnectionIsClosedEndsWithAReason)
{
    StartInLobby();
    m_server.PrepareMatch({.waitsForPerson = true});
    AskForTable(regularTable);
    // The connections may only be dropped once the search is running, otherwise the loss would
    // strike the lobby instead.
    m_game.WaitUntil([] { return rummy::Search().IsSearchRunning(); }, "the search");
    // The condition has a side effect on purpose: it drops the connections at every check, so that
    // each new attempt of the client is closed as well until it gives up and shows the reason.
    m_game.WaitUntil(
        [&] {
            m_server.DropConnections();
            return m_game.IsVisible("MessagePopup");
        },
        "the reason", 60);
    m_game.Wait("MessagePopup", "The server did not answer*");
    m_game.Run(0.5);
    m_game.Screenshot("reason");
    // The failure belongs to the search alone and must not throw the player back to the welcome
    // screen.
    EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));
}

// --- disagreements

TEST_F(Gin, ARefusedMoveIsRepairedFromTheServer)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.TakeFromPile();
    // The server's answer to the next move is replaced by a refusal, which the client logs as
    // IllegalCard. The match on the server is unchanged, so the client has to take back what it
    // has already shown.
    m_server.Inject({.where = "C4", .reply = "C4{" + std::to_string(m_player.Match().id) + ",1}"});
    m_game.ExpectError("IllegalCard response status received");
    m_player.WaitForTurn();
    // The card is dragged directly, because this discard is going to be refused. The player's
    // helper makes the same move below, when it can succeed.
    m_game.Drag("Hand/Card QS", "Centre/Pile");
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    // Ten cards and the 6D from the pile: the refused QS is back in the hand.
    EXPECT_EQ(m_player.Hand().size(), 11U);
    m_player.Discard("QS");
    m_player.PlayMove();
}

TEST_F(Gin, AMoveThatThePlayerDidNotMakeRebuildsTheTable)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    // The move goes out behind the table's back.
    rummy::GameServer().Send(
        common::Decoder::Decode("C4{" + std::to_string(m_player.Match().id) + ",{{2}}}"));
    // The server has accepted a take that the table knows nothing of. The turn must therefore have
    // moved on to the discard, with the up card 6D in the hand.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    EXPECT_TRUE(m_player.Hand().Contains(rummy::Card("6D")));
}

TEST_F(Gin, APassThatThePlayerDidNotMakeReturnsTheHeldCardToThePile)
{
    StartInLobby();
    // The bot is told to pass too. After two passes the first card has to come from the stock,
    // which is what the hints below check.
    m_player.Join(regularTable, {.firstMover = North, .botMoves = {"{{0}}"}});
    m_player.WaitForTurn();
    // The card is picked up and held between pile and stock without a release, so that the pass
    // arrives in the middle of the drag.
    m_game.Press(m_player.PilePoint());
    m_game.MoveTo(m_player.StockPoint());
    rummy::GameServer().Send(
        common::Decoder::Decode("C4{" + std::to_string(m_player.Match().id) + ",{{0}}}"));
    // Time for the server's answer to reach the table while the card is still held. The release
    // after it must not count as a take.
    m_game.Run(0.2);
    m_game.Release();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Draw);
    m_player.Tap(m_player.PilePoint());
    m_game.Wait("[Draw a card from the stock]");

    m_game.Restart(Exit::Kill); // A new program has not seen which card was open at first.
    m_player.WaitForTurn();
    m_game.Run(1);
    m_player.Tap(m_player.PilePoint());
    m_game.Wait("[Draw a card from the stock]");
}

// The client hears neither of the second deal nor of the passes that follow it. After the outage
// it has only the server's state to learn from that the pile is closed for the first draw.
TEST_F(Gin, AnOutageMayHideADealAndBothPasses)
{
    StartInLobby();
    server::FixedCards deal = slowDeal;
    deal.upCard = "8C";
    // The first deal is left open and the second one is fixed, so the faults below begin after a
    // complete round.
    m_player.Join(regularTable, {.firstMover = West, .deals = {{}, deal}});
    m_player.PlayRound();
    // A leading > marks what the server sends out, and zero copies means that the message is lost.
    // The player's own commands still reach the server.
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) {
        return where == ">C3" || where == ">C4" ? std::optional(server::Fault{.copies = 0}) : std::nullopt;
    });
    // Looks at the phase on the server, since the client can't follow the round while its messages
    // are lost.
    const auto waitFor = [this](server::Phase phase) {
        m_game.WaitUntil([=, this] { return m_player.Match().round.phase == phase; }, "the next phase", 60);
    };
    waitFor(server::Phase::Pass);
    rummy::GameServer().Send(common::Decoder::Decode("C4{" + m_player.Match().Name() + ",{{0}}}"));
    waitFor(server::Phase::Play);
    // The faults must end before the connections are dropped, or the news after the new login
    // could be lost too.
    m_server.SetFaultPolicy({});
    m_server.DropConnections();
    m_player.WaitForTurn();
    m_player.Tap(m_player.PilePoint());
    m_game.Wait("[Draw a card from the stock]");
}

TEST_F(Gin, AHandThatWasDealtWhileThePlayerWasAwayIsSorted)
{
    // The match has to outlast the first round. The bot knocks with 5 against at most 65 points,
    // which earns no more than 60 of the hundred, so a second deal follows.
    constexpr int hundredPoints = 130;
    StartInLobby();
    server::MatchSetup setup = botKnocks;
    // The cards are dealt out of order, to tell a sorted hand from one that is shown as it came.
    setup.deals.push_back({.north = "2S7DKH3S7HKD4S7CKC9H"});
    m_player.Join(hundredPoints, setup);
    m_game.Run(5);
    // The bot's knock, the score and the second deal all fall into these thirty seconds, so the
    // client meets the new hand only in the server's state.
    m_game.Sleep(30);
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Match().roundNumber, 2);
    // The melds come first, 2S3S4S and then the sevens and the kings by suit, and the loose 9H
    // stands at the end.
    EXPECT_EQ(m_player.Hand().ToString(), "2S3S4S7C7D7HKCKDKH9H");
}

TEST_F(Gin, AHandWhoseDealWasInterruptedIsSorted)
{
    StartInLobby();
    m_player.Join(regularTable, {.firstMover = North, .deals = {{.north = "2S7DKH3S7HKD4S7CKC9H"}}});
    // With five of ten cards on the table, the deal is cut off halfway and can't do the sorting at
    // its end.
    m_game.WaitUntil([&] { return m_player.Hand().size() == 5; }, "the middle of the deal");
    m_game.Sleep(3);
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Hand().ToString(), "2S3S4S7C7D7HKCKDKH9H");
}

TEST_F(Gin, ASnapshotThatMakesNoSenseLeadsToTheLobby)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_game.ExpectError("illegal hand");
    // The snapshot gives the player a hand of two cards, 2S and 3S, which can't occur in a running
    // round. The client must reject it instead of building a table from it.
    m_server.SendToAll("C8{0," + std::to_string(m_player.Match().id) +
                       ",{},2S3S,,W,N,2,20,30,1,31,6D,0,{0,0},QC,3,{60,60},60,10,,0,,0}");
    m_game.Wait("MessagePopup", "Your match can't be reached at the moment.*");
    // A client that asked for the same state again would be caught in a loop, so the attempt must
    // be over.
    EXPECT_FALSE(rummy::Game().IsInReconnect());
}

// --- time

TEST_F(Gin, ATurnThatRunsOutSpendsTheBankAndThenTheMatch)
{
    // The bank belongs to the whole match and not to a turn. The test uses up part of it, moves,
    // and checks that the next turn goes on from what was left before it runs out.
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_game.Wait("[Your extra time is running out*]", 50);
    m_game.Run(1);
    m_game.Screenshot("bank");
    m_player.TakeFromPile();
    m_game.Run(12);
    m_player.Discard("QS");
    // Read from the server after the discard, when the bank stands still again.
    const auto bank = std::chrono::duration<double>(m_player.Match().timeBanks[North]).count();
    m_game.WaitGone("Ring/BankSeconds");

    m_player.WaitForTurn();
    m_game.Wait("Ring/BankSeconds", 35);
    m_game.Run(2);
    // Two seconds into the bank, the ring should show two less than the server kept, give or take
    // two: with 30 left, between 26 and 30. A bank that was refilled after the move would show
    // more.
    EXPECT_NEAR(std::stoi(m_game.Text("Ring/BankSeconds")), bank - 2, 2);
    m_game.Wait("AutoMessagePopup", "Your extra time is used up: 1 minute*", 70);
    // Running out of time counts as leaving the match, hence Quit and not Lose.
    AwaitOutcome(m_game, Outcome::Quit);
}

// The server has the move and stops the bank, but its answer is lost.
TEST_F(Gin, AnOutageAfterTheLastMoveCostsNoExtraTime)
{
    StartInLobby();
    // A person sits opposite, so the turn stays with the opponent after the discard and no quick
    // move by a bot changes the state that is compared below.
    m_server.PrepareMatch(
        {.seat = North, .firstMover = North, .deals = playerStarts.deals, .waitsForPerson = true});
    AskForTable(regularTable);
    m_game.Run(3);
    server::WirePlayer other(m_server);
    other.Join(regularTable);
    // The discard has to be made while the bank is already running, or there would be no extra
    // time to lose.
    m_game.Wait("Ring/BankSeconds", 60);
    m_player.TakeFromPile();
    m_server.Inject({.where = ">C4", .times = 2, .copies = 0}); // one for each player
    // The first tap picks the card and the second discards it. Its confirmation won't arrive, so
    // the move is made without the helper for a whole discard.
    m_player.Tap(m_player.PointOn("QS"));
    m_player.Tap(m_player.PointOn("QS"));
    // To the client, its own turn seems to go on for these eight seconds. They must be given back
    // when the real state arrives.
    m_game.Run(8);
    m_server.DropConnections();
    const auto table = rummy::Models().GetTable();
    m_game.WaitUntil([&] { return table->IsOpponentTurn(); }, "the table's state");
    const auto bank = std::chrono::duration<double>(m_player.Match().timeBanks[North]).count();
    // One second of tolerance is far less than the eight seconds of the outage, so charging them
    // to the player would fail here.
    EXPECT_NEAR(table->globalTimers.at(North), bank, 1);
}

TEST_F(Gin, TheTurnKeepsRealTimeWhenFramesAreLate)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    // Twice as much real time passes as the frames account for: twenty seconds of frames are about
    // forty real ones. A turn that was counted in frames would bring the bank too late for the
    // limit below.
    m_game.WrapFrames([](const std::function<void()>& frame) {
        frame();
        engine::Clock::PassReal(engine::Clock::step); // each frame takes twice its time
    });
    m_game.Wait("Ring/BankSeconds", 20);
}

// --- leaving

TEST_F(Gin, QuittingAsksFirstAndCostsTheBet)
{
    StartInLobby({.coins = 1000});
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_game.Key(Key::Back);
    m_game.Wait("QuestionPopup", "*lose*100.*");
    m_game.Click("QuestionPopup/[Stay]");
    // After Stay the match must go on as before, so a normal move is made before the player really
    // leaves.
    m_player.Pass();

    m_game.Click("OpenMenu");
    m_game.Run(0.5);
    m_game.Screenshot("menu");
    m_game.Click("Drawer/Quit");
    m_game.Click("QuestionPopup/[Leave]");
    m_game.WaitUntil([] { return rummy::Ending().Result().has_value(); }, "the server's answer");
    EXPECT_EQ(rummy::Ending().Result()->outcome, Outcome::Quit);
    // 1000 - 100. The bet was taken at the start of the match, and quitting takes nothing more.
    EXPECT_EQ(rummy::Models().user->GetCoins(), 900);
}

// A voucher pays for the first match at each table.
TEST_F(Gin, SpecialTablesShowWhatQuittingCosts)
{
    // Names the text that shows the price of quitting, or null where quitting is free and the
    // plain question appears instead.
    struct Case {
        int table;
        const char* amount;
    };
    m_game.Start();
    // One voucher for the price of each seat, 750 at table 222 and 1500 at table 321. They are
    // granted before the lobby is reached.
    m_server.Grant(app::Driver::playerId,
                   engine::data::Json::Parse(
                       R"([{"gTe": "V", "vae": 750, "vTe": "C"}, {"gTe": "V", "vae": 1500, "vTe": "C"}])"));
    WaitForLobby();
    // Keeps only the digits, so that signs, separators and words around the amount don't matter:
    // "-1,500" gives 1500. A text without any digit makes stoll throw.
    const auto amountIn = [this](const char* path) {
        std::string amount = m_game.Text(path);
        std::erase_if(amount, [](char letter) { return letter < '0' || letter > '9'; });
        return std::stoll(amount);
    };
    const Case forPoints{222, "C4PQuitPopup/Total"};
    const Case stars{321, "StarsQuitPopup/Amount"};
    const Case starsByVoucher{321, nullptr}; // costs nothing, so no amount is named
    int match = 0;
    // The order matters, since the first match at each table uses up its voucher and the second is
    // paid in coins.
    for (const auto& [table, amount] : {forPoints, forPoints, starsByVoucher, stars}) {
        SCOPED_TRACE(++match);
        // Taken before joining, because the named amount includes the price of the seat and not
        // just what is lost on leaving.
        const int64_t before = Account().coins;
        m_player.Join(table, playerStarts);
        m_player.WaitForTurn();
        m_game.Screenshot("table-" + std::to_string(match));
        m_game.Key(Key::Back);
        const int64_t named = amount ? amountIn(amount) : 0;
        m_game.Run(1);
        m_game.Screenshot("quit-" + std::to_string(match));
        // Where an amount is named, the popup is closed and opened once more, to show that staying
        // leaves the match playable and the question available.
        if (amount) {
            m_game.Click("QuitPopup/Stay");
            m_game.WaitGone("QuitPopup");
            m_game.Run(0.2);
            m_game.Key(Key::Back);
        }
        m_game.Click(amount ? "QuitPopup/Quit" : "QuestionPopup/No");
        m_game.Wait("Controls/Lobby", 60);
        m_game.Screenshot("result-" + std::to_string(match));
        // The popup's promise is checked against the account on the server. With the voucher at
        // the stars table both sides are 0.
        EXPECT_EQ(named, before - Account().coins);
        rummy::Scenes().LoadLobbyScene({}, false);
        m_game.Wait("Lobby");
        m_game.Run(2);
    }
    EXPECT_EQ(Owned("V"), 0);
}

TEST_F(Gin, LeavingCostsWhatTheScoreSaysAndTheQuestionNamesIt)
{
    m_game.Start({.level = 20, .coins = 10'000});
    m_server.Grant(app::Driver::playerId,
                   engine::data::Json::Parse(R"([{"gTe": "V", "vae": 1500, "vTe": "C"}])"));
    WaitForLobby();
    m_player.comparesWithServer = false; // The client takes every match to begin at 0:0.
    // At table 222 the gap of 45 points costs 15 coins each on top of the seat: 750 + 675 = 1425.
    // The voucher of 1500 doesn't pay there, so the seat itself is part of the loss.
    const std::tuple<int, const char*, int> cases[] = {
        {222, "C4PQuitPopup/Total", 750 + 45 * 15},
        {321, "StarsQuitPopup/Amount", 1500}, // A voucher pays the seat, and the stars double its price.
    };
    for (const auto& [table, place, loss] : cases) {
        SCOPED_TRACE(table);
        const int64_t before = Account().coins;
        m_player.Join(table, {.firstMover = server::North, .scores = {45, 0}});
        m_player.WaitForTurn();
        m_game.Key(Key::Back);
        // The amount is written by the game's own wording, so the test doesn't depend on how
        // numbers are grouped.
        m_game.Wait(place, "*" + foundation::wording::Amount(loss));
        m_game.Click("QuitPopup/Quit");
        m_game.Wait("Controls/Lobby", 60);
        m_game.Screenshot(std::to_string(table));
        EXPECT_EQ(Account().coins, before - loss);
        rummy::Scenes().LoadLobbyScene({}, false);
        WaitForLobby();
        m_game.Run(2);
    }
}

TEST_F(Gin, AVoucherThatEndsDuringTheSearchStillPays)
{
    StartInLobby();
    m_game.IgnoreErrors("Couldn't find voucher"); // The client has removed it already.
    // The vouchers are granted while the game is stopped, so it finds them when it signs in again.
    m_game.Stop();
    // The two differ only in their life: the first one ends after 60 seconds, the second has no
    // end given. That makes it visible which of them was spent.
    m_server.Grant(app::Driver::playerId,
                   engine::data::Json::Parse(R"([{"gTe": "V", "vae": 100, "vTe": "C", "quy": 1, "tLt": 60},
                                                 {"gTe": "V", "vae": 100, "vTe": "C", "quy": 1}])"));
    const int64_t end = engine::Clock::UnixSeconds() + 60;
    m_game.Restart();
    WaitForLobby();
    const int64_t coins = Account().coins;
    // Joins one second before the voucher ends. It is valid when the search begins and has run out
    // by the time the match is found.
    m_game.Run(double(end - engine::Clock::UnixSeconds()) - 1);
    m_player.Join(regularTable, playerStarts);
    // No coins were taken, so the server has still accepted the voucher that was running out.
    EXPECT_EQ(Account().coins, coins);
    EXPECT_EQ(rummy::Models().vouchers.front()->Count(), 1) << "the other one has not been spent";
}

TEST_F(Gin, TheStarsAreExplainedUntilThePlayerPressesElsewhere)
{
    StartInLobby();
    m_player.Join(321, playerStarts);
    m_player.WaitForTurn();
    m_game.Click("Header/Stars");
    m_game.Wait("StarsTooltip/PointGap/Winner", "*You*");
    m_game.Run(0.5);
    m_game.Screenshot("stars");
    // The stock lies outside the tooltip. It is the player's turn to take or pass, so the press
    // has no move to make and only closes the explanation.
    m_player.Tap(m_player.StockPoint());
    m_game.WaitGone("StarsTooltip", 1);
}

TEST_F(Gin, AnEndThatWentToADeadConnectionIsShownAfterTheOutage)
{
    StartInLobby();
    server::WirePlayer other(m_server);
    StartAgainst(other, m_game, m_player);
    // The message about the end of the match is lost, as it would be on a connection that died
    // unnoticed.
    m_server.Inject({.where = ">C5", .copies = 0});
    other.Tell("C7");
    // The client believes for twenty seconds that the match goes on. Only the new login after the
    // drop can tell it of the end.
    m_game.Run(20);
    m_server.DropConnections();
    AwaitOutcome(m_game, Outcome::OpponentQuit);
    m_game.Wait("Results");
}

TEST_F(Gin, TheOpponentsAbsenceIsShownAndQuittingWinsTheMatch)
{
    StartInLobby();
    server::WirePlayer other(m_server);
    StartAgainst(other, m_game, m_player);

    other.Disconnect();
    m_game.Wait("Opponent/Plate/Disconnected");
    Save("disconnected");
    // The notice of the opponent's return is lost as well, should it still be sent after the
    // player is back. The plate can then be cleared only by the state that comes with the new
    // connection.
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) {
        return where == ">C6" ? std::optional(server::Fault{.copies = 0}) : std::nullopt;
    });
    m_server.DropConnections(); // So the player doesn't hear of the return.
    // A moment for the server to notice the player's lost connection before the opponent returns.
    m_game.Run(0.05);
    other.Reconnect();
    m_game.WaitGone("Opponent/Plate/Disconnected", 10);
    other.Tell("C7");
    m_game.Wait("AutoMessagePopup", "Your opponent left the table,*");
    AwaitOutcome(m_game, Outcome::OpponentQuit);
}

TEST_F(Gin, AnOpponentWhoIsGoneBeforeTheTableAppearsIsShownAsAbsent)
{
    StartInLobby();
    m_server.PrepareMatch({.firstMover = North, .waitsForPerson = true});
    // Here the other player is the one who waits, so the match starts as soon as the player asks.
    server::WirePlayer other(m_server);
    other.Join(regularTable);
    AskForTable(regularTable);
    // The opponent leaves between being found and the table's appearance. There is no plate yet to
    // mark, so the absence has to be remembered until there is one.
    m_game.WaitUntil([] { return rummy::Game().progress == rummy::MatchProgress::Dealing; }, "the opponent");
    other.Disconnect();
    m_player.WaitForTurn();
    EXPECT_TRUE(m_game.IsVisible("Opponent/Plate/Disconnected"));
}

TEST_F(Gin, SigningInElsewhereEndsTheSessionAtTheTable)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    // Only the value 1 means a sign-in elsewhere, so 0 must pass without a popup.
    m_server.SendToAll("RH{0}");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("DisconnectPopup"));
    m_server.SendToAll("RH{1}");
    m_game.Wait("DisconnectPopup", "*playing somewhere else*");
    // The turn runs on behind the popup and reaches the bank, but a warning would be useless to a
    // player who can't move.
    m_game.Wait("Ring/BankSeconds", 40);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("[Your extra time is running out*]")) << "nobody can move here";
    m_game.Click("DisconnectPopup/[Reconnect]");
    m_game.Wait("WelcomeOverlay");
    m_game.Wait("Table/Header");
    // A move shows that the connection really works again and that the table isn't just a picture
    // of the old state.
    m_player.Pass();
}

TEST_F(Gin, OneClickLeadsBackFromAnotherDeviceAtTheTableAndAfterTheMatch)
{
    m_game.IgnoreErrors("Race Server has not answered"); // if the session ends while it is asked
    // Ending the sessions on the server is not noticed by itself. A request is sent right after,
    // and its refusal brings up the popup. The helper leaves the game at the welcome screen, and
    // the caller waits for what follows.
    const auto comeBack = [this] {
        m_server.EndSessions();
        cardGames::CommManager::Instance()->SendRequest(
            cardGames::ContestCommands::GetContestAwards().request);
        m_game.Wait("DisconnectPopup/Message", "*another device*");
        m_game.Click("DisconnectPopup/[Reconnect]");
        m_game.Wait("WelcomeOverlay");
    };
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    comeBack();
    m_game.Wait("Table/Header");
    m_player.WaitForTurn();
    m_game.Key(Key::Back);
    m_game.Click("QuestionPopup/[Leave]");
    m_game.Click("Controls/Lobby");
    m_game.WaitGone("Results");
    WaitForLobby();
    comeBack();
    WaitForLobby();
    // Late answers to requests of the old session could open the popup a second time, so the lobby
    // is watched for a while.
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("DisconnectPopup"));
}

TEST_F(Gin, AfterASignInElsewhereDuringASearchTheNextTableIsReached)
{
    StartInLobby();
    // The second identity lets another device sign in to the same account, which ends the session
    // of the running game.
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.identities.push_back("eUy:friendly"); });
    AskForTable(regularTable);
    m_game.WaitUntil([] { return rummy::Search().IsSearchRunning(); }, "the search");
    server::WireClient(m_server).SignIn(server::Json::Object({{"dId", "tablet"}, {"eUy", "friendly"}}));
    m_game.Click("DisconnectPopup/[Reconnect]");
    m_game.Wait("WelcomeOverlay");
    WaitForLobby();
    // The interrupted search must not leave anything behind that blocks the next one.
    AskForTable(regularTable);
    m_game.Wait("Table/Header", 15);
}

TEST_F(Gin, TheServerMovesTheMatchOrSendsThePlayerAway)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_server.SendToAll("CF{2}"); // partial maintenance: the match goes on over a new connection
    m_game.Run(3);
    // Taking the card proves that the move went through after the change of connection.
    m_player.TakeFromPile();

    m_server.SendToAll("CF{0}");
    m_game.WaitGone("Table/Header");
    m_game.Wait("DisconnectPopup");
}

// --- the end of a round and of the match

TEST_F(Gin, TheNextRoundLeavesTimeToReadTheScoreAfterManyLayOffs)
{
    StartInLobby();
    // Five of West's ten cards can be laid off: AS, 5S and 6S on the run, 7C on the sevens and KS
    // on the kings. That makes the showing of the melds long and would eat into the time for
    // reading if both shared one limit.
    m_player.Join(130, {.firstMover = North,
                        .deals = {{.west = "AS5S6S7CKSJH9DQS2H8H", .north = nearKnock, .upCard = "7S"}}});
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    m_game.Wait("OverlayEndRound/Winner");
    m_game.Run(2.9);
    EXPECT_TRUE(m_game.IsVisible("OverlayEndRound/Winner"));
    m_game.Wait("Countdown", "Next round in", 4);
    m_game.Wait("Header/Match/Round", "2", 4);
}

TEST_F(Gin, TheScoreIsCountedOnceAlsoWhenThePlayerTapsItAway)
{
    StartInLobby();
    m_player.Join(130, playerCanKnock);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    // The 5C is all that is left of the player's hand after the knock.
    m_game.Wait("OverlayEndRound/Player/Points", "5");
    m_game.Wait("OverlayEndRound/Total");
    m_game.Run(0.4);
    m_game.Screenshot("score");
    const int points = m_player.Match().scores[North];
    EXPECT_EQ(m_game.Text("OverlayEndRound/Total"), "+" + std::to_string(points));
    // Two quick presses try to skip the counting twice. The plate must show the points a single
    // time, and within half a second.
    m_game.DoubleClick("OverlayEndRound");
    m_game.Wait("Table/Player/Plate/Points", std::to_string(points) + " points", 0.5);
    m_game.Wait("Header/Match/Round", "2", 5); // without another click
    m_player.PlayMove();
}

TEST_F(Gin, TheProfileCountsTheRoundsOfTheRunningMatch)
{
    StartInLobby();
    m_player.Join(130, playerCanKnock);
    // Needs the player's turn, opens the profile from the portrait and closes it again, so that
    // play can go on after each check.
    const auto expectWonRounds = [this](const char* rounds) {
        m_player.WaitForTurn();
        m_game.Click("Player/Portrait");
        m_game.Wait("RummyPlayerProfilePopup/RoundsWon/Value", rounds);
        m_game.Key(Key::Back);
        m_game.WaitGone("RummyPlayerProfilePopup");
    };
    expectWonRounds("0");
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    m_player.WaitForNextRound();
    expectWonRounds("1");
}

TEST_F(Gin, APressHurriesTheMeldsButNotTheResult)
{
    StartInLobby();
    m_player.Join(130, playerCanKnock);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    // Measured in real time, because the press speeds up the game's own clock.
    const double start = engine::Clock::RealNow();
    m_game.Run(0.5);
    m_player.Tap(m_player.PilePoint());
    m_game.Wait("OverlayEndRound");
    EXPECT_LT(engine::Clock::RealNow() - start, 3) << "without a press, it takes more than five seconds";
    m_game.Run(0.1);
    // The faster pace must end with the melds, so that the result is shown at normal speed.
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
}

TEST_F(Gin, ARematchBeginsAtTheSameTable)
{
    StartInLobby();
    m_player.Join(singleRoundTable, playerCanKnock);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    AwaitOutcome(m_game, Outcome::Win);

    const int first = m_player.Match().id;
    rummy::Ending().SendRequestRematch();
    // The new id is the sign that the server has opened another match and isn't just showing the
    // old one.
    m_game.WaitUntil([&] { return m_player.Match().id != first; }, "the rematch");
    m_player.PlayMove();
    m_player.PlayMove();
    // The first match's result must be cleared, or the rematch would count as finished from the
    // start.
    EXPECT_FALSE(rummy::Ending().Result());
    m_game.Click("OpenChat");
}

TEST_F(Gin, AMatchThatEndedWhileThePlayerWasAwayEndsOnTheScreen)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    // Nobody moves for 115 seconds, which uses up the turn and the bank. The callback checks that
    // the server has decided the match and cuts the connection, so the client learns of the end
    // only when it wakes.
    m_game.Sleep(115, [this] {
        m_server.DropConnections();
        EXPECT_TRUE(m_player.Match().winner);
    });
    AwaitOutcome(m_game, Outcome::Quit);
}

TEST_F(Gin, AMinimisedWindowKeepsTheSearchAndTheMatchRunningAndCallsThePlayer)
{
    const auto isCalled = [] { return engine::device::Machine::Instance()->TakeCallOfPlayer(); };
    // Goes through the sources that are playing and looks for the clip by name, no matter which
    // object plays it.
    const auto isHeard = [](std::string_view clip) {
        return std::ranges::any_of(engine::FindAll<engine::sound::AudioSource>(), [&](const auto& source) {
            return source->IsPlaying() && source->Clip()->Name() == clip;
        });
    };
    StartInLobby();
    m_server.PrepareMatch(playerStarts);
    AskForTable(regularTable);
    m_game.Wait("SearchingForPlayerPopup/Cancel");
    m_game.Minimise();
    m_game.WaitUntil(isCalled, "the player's turn");
    m_game.WaitUntil([&] { return isHeard("hurry"); }, "the warning");
    // Emptied here so that the later search of the log covers only what happens when the window is
    // restored.
    m_game.ClearLog();
    m_game.Restore();
    // It is still the first decision of the round, so the turn was neither lost nor played while
    // the window was hidden.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::PassOrTake);
    m_game.Run(1);
    EXPECT_EQ(m_game.Log().find("sending reconnect"), std::string::npos) << "the table was never left";

    m_game.Minimise();
    m_game.WaitUntil([] { return rummy::Ending().Result().has_value(); }, "the end of the match", 200);
    m_game.Run(1);
    // The frame number stands still although the game is run for a second: once the match is over,
    // a minimised program stops its work.
    const int64_t frame = engine::Clock::Frame();
    m_game.Run(1);
    EXPECT_EQ(engine::Clock::Frame(), frame) << "nothing needs the player any more";
    m_game.Restore();
    m_game.Wait("Results");
}

// Each step on the way to a match can take long or fail, and the server's clock runs on.
class MinimisedGin : public Gin, public testing::WithParamInterface<std::string> {
protected:
    // Minimises half a second after asking, so the rest of the way to the table happens with the
    // window hidden.
    void Search()
    {
        m_server.PrepareMatch(playerStarts);
        AskForTable(regularTable);
        m_game.Run(0.5);
        m_game.Minimise();
    }
    void Join()
    {
        m_player.Join(regularTable, playerStarts);
        m_player.WaitForTurn();
    }
    // The delay decides how far the new start has come when the window is hidden.
    void RestartAndMinimiseAfter(double seconds)
    {
        Join();
        m_game.Restart(Exit::Kill);
        m_game.Run(seconds);
        m_game.Minimise();
    }

    // Maps each parameter of the test to its trouble. The names must be the ones listed in
    // INSTANTIATE_TEST_SUITE_P, because a missing one makes at() throw.
    const std::map<std::string, std::function<void()>> m_ways{
        {"LostDeal",
         [this] {
             Search();
             // Waits for the match on the server, so that the connection is lost after the match
             // exists but while the client may not know of it.
             const auto isPaid = [this] { return m_server.MatchOf(app::Driver::playerId).has_value(); };
             m_game.WaitUntil(isPaid, "the match on the server");
             m_server.DropConnections();
         }},
        {"SlowCloth",
         [this] {
             // Only requests for the table's graphics are held up, by three seconds each. The
             // policy has to be in place before the search starts loading them.
             m_server.SetFaultPolicy([](std::string_view where, auto) -> std::optional<server::Fault> {
                 if (where.find("tableGraphics") == where.npos)
                     return std::nullopt;
                 return server::Fault{.delay = 3s};
             });
             Search();
         }},
        {"LostState",
         [this] {
             Join();
             m_game.Minimise();
             // The first state after the new login is lost, so the client has to get to its table
             // without it.
             m_server.Inject({.where = ">C8", .copies = 0});
             m_server.DropConnections();
             m_game.WaitUntil([] { return !rummy::IsAtTable(); }, "the new login", 60);
         }},
        {"Loader", [this] { RestartAndMinimiseAfter(0.5); }},
        {"SignIn", [this] { RestartAndMinimiseAfter(5); }},
    };
};

TEST_P(MinimisedGin, ReachesItsMatch)
{
    StartInLobby({.settings = {{"TableVersion_room1", engine::data::Json("2")}}});
    m_game.IgnoreErrors("");
    m_ways.at(GetParam())();
    const auto isSeated = [] {
        return rummy::IsAtTable() && rummy::Game().progress == rummy::MatchProgress::Playing;
    };
    // The window stays minimised until the player is seated. Restoring it earlier could hide a
    // step that only works while the window is shown.
    m_game.WaitUntil(isSeated, "the match", 60);
    m_game.Restore();
    m_player.WaitForTurn();
}

INSTANTIATE_TEST_SUITE_P(OnEachWay, MinimisedGin,
                         testing::Values("LostDeal", "SlowCloth", "LostState", "Loader", "SignIn"),
                         [](const auto& way) { return way.param; });

TEST_F(Gin, ATesterCanForceAnOutcome)
{
    StartInLobby({.isTester = true});
    m_player.Join(130, playerStarts);
    m_player.WaitForTurn();
    // Sent during the first choice between taking and passing, which doesn't count as a normal
    // turn, so the server refuses. The same command works after the take below.
    rummy::Game().SendDebugEndRoundCommand(rummy::EndRoundResult::WinRoundGin);
    m_game.Wait("AutoMessagePopup", "you can only cheat during your normal play turn");
    m_player.TakeFromPile();
    rummy::Game().SendDebugEndRoundCommand(rummy::EndRoundResult::WinRoundGin);
    m_game.Run(1);
    m_player.Sort();
    m_game.Click("PassKnock/Button");
    m_game.Wait("OverlayEndRound/Title", "Gin!");
    m_game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(m_game.Text("OverlayEndRound/Total"), "+" + std::to_string(m_player.Match().scores[North]));
    m_game.Screenshot("gin");

    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    rummy::Game().SendDebugEndRoundWithGapCommand(false, 12);
    AwaitOutcome(m_game, Outcome::Lose);
    // The pair holds the player's score first. The command asked for a loss by 12, so the
    // opponent's lead is exactly that.
    const auto [own, opponents] = rummy::LiveTable().score;
    EXPECT_EQ(opponents - own, 12);
}

TEST_F(Gin, DecksCannotBeChosenWhileTheHandIsLocked)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    // The same call is made under the lock and after it, so the lock is shown to be the reason why
    // no popup opens.
    rummy::TableViews::Hand()->LockHand();
    cardGames::DeckController::Instance()->ShowSelection(rummy::AddMode::ShowAndRemove);
    EXPECT_FALSE(rummy::Popups().IsPopupShown());
    rummy::TableViews::Hand()->UnlockHand();
    cardGames::DeckController::Instance()->ShowSelection(rummy::AddMode::ShowAndRemove);
    EXPECT_TRUE(rummy::Popups().IsPopupShown());
}

// --- chat

TEST_F(Gin, ChatShowsWhatTheServerSendsBack)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_game.Click("OpenChat");
    m_game.Run(0.4);
    m_game.Screenshot("chat");
    m_game.Click("Chat/[Good luck]");
    m_game.Wait("Table/Player/Speech", "Good luck");

    // A second line so soon only closes the panel.
    m_game.Click("OpenChat");
    m_game.Click("Chat/[Thanks]");
    m_game.WaitGone("Chat/Panel");
    // The bubble keeps the first line, so the second one was neither sent nor shown.
    EXPECT_EQ(m_game.Text("Table/Player/Speech"), "Good luck");
    m_game.WaitGone("Table/Player/Speech");

    const std::string fromOpponent = "CA{" + std::to_string(m_player.Match().id) + ",W,";
    m_game.Run(8);
    m_server.SendToAll(fromOpponent + "{free chat!!!,<size=200>you BASTARD}}");
    // The size tag appears as plain text instead of changing the letters, and the seven letters of
    // the bad word become seven signs.
    m_game.Wait("Opponent/Speech", "<size=200>you #######");
    m_game.Run(0.4);
    m_game.Screenshot("bubble");
    m_game.ExpectError("wrong id passed in chat command: 7");
    m_server.SendToAll(fromOpponent + "{T7}}");
    // An unknown phrase is logged and takes the old bubble away at once, well before it would fade
    // by itself.
    m_game.WaitGone("Opponent/Speech", 0.5);
}

TEST_F(Gin, ThePlayersCanTalkOfTheLastHand)
{
    StartInLobby();
    m_player.Join(singleRoundTable, playerCanKnock);
    const std::string match = std::to_string(m_player.Match().id);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    // Waits for the result and not for AwaitOutcome, because the talk has to take place before the
    // end of the match is announced.
    m_game.WaitUntil([] { return rummy::Ending().Result().has_value(); }, "the end of the match");
    m_server.SendToAll("CA{" + match + ",W,{T21}}");
    m_game.Wait("Opponent/Speech", "Good game", 1);
    m_game.Click("OpenChat");
    m_game.Click("Chat/[Thanks]");
    m_game.Wait("Table/Player/Speech", "Thanks", 2);
    AwaitOutcome(m_game, Outcome::Win);
}

// --- interruptions

TEST_F(Gin, ATableThatIsRebuiltAfterItsMatchLeadsToTheLobby)
{
    StartInLobby();
    m_player.Join(regularTable, playerStarts);
    m_player.WaitForTurn();
    m_game.IgnoreErrors("shine effect"); // The pile is gone then.
    m_game.ExpectError("game scene loaded during end game");
    // The state is forced while a round is still running. Rebuilding the table must reject this
    // contradiction, and only the real end of the game below leads to the lobby.
    rummy::Game().gameState = rummy::GameState::BetweenRounds;
    EXPECT_THROW(rummy::TableViews::Screen()->RefreshViews(), engine::Error) << "A round is running.";
    rummy::LiveTable().SetState(rummy::RummyGameState::EndGame);
    rummy::TableViews::Screen()->RefreshViews();
    m_game.Wait("AutoMessagePopup", "The match has ended.");
    WaitForLobby();
}

namespace {

enum class Interruption { LostConnection, Sleep, Restart };
// The points of a round at which a test can be cut off. OwnTake stops before the player has taken
// a card, OwnDiscard after the take and before the discard.
enum class Moment { Deal, OwnTake, OwnDiscard, OpponentsTurn, OwnKnock, OpponentsKnock, BetweenRounds };
ENUM_NAMES(Interruption, LostConnection, Sleep, Restart)
ENUM_NAMES(Moment, Deal, OwnTake, OwnDiscard, OpponentsTurn, OwnKnock, OpponentsKnock, BetweenRounds)

using InterruptedAt = std::tuple<Interruption, Moment>;

// Gives names such as SleepInOwnKnock. GoogleTest needs them to be unique and without spaces or
// punctuation.
std::string NameOfInterruption(const testing::TestParamInfo<InterruptedAt>& info)
{
    return engine::NameOf(std::get<0>(info.param)) + "In" + engine::NameOf(std::get<1>(info.param));
}

class GinInterrupted : public Gin, public testing::WithParamInterface<InterruptedAt> {
protected:
    // Plays up to the given moment and half a second into it, so that the interruption falls into
    // the movement on the table and not into a resting state.
    void Reach(Moment moment)
    {
        // The pause between rounds can only be reached through a knock, so both moments share the
        // same cards and steps.
        const bool playerKnocks = moment == Moment::OwnKnock || moment == Moment::BetweenRounds;
        m_player.Join(130, playerKnocks                       ? playerCanKnock
                           : moment == Moment::OpponentsKnock ? botKnocks
                                                              : playerStarts);
        if (moment == Moment::Deal) {
            m_game.Wait("WhoStarts/Banner");
            return m_game.Run(0.5);
        }
        // The bot moves first and knocks, so waiting for the player's turn would miss the moment.
        if (moment == Moment::OpponentsKnock) {
            m_game.Wait("Play/Knock");
            return m_game.Run(0.5);
        }
        m_player.WaitForTurn();
        if (moment != Moment::OwnTake)
            m_player.TakeFromPile();
        if (moment == Moment::OpponentsTurn)
            m_player.Discard("QS");
        if (playerKnocks) {
            m_player.Sort();
            m_player.Knock();
        }
        if (moment == Moment::BetweenRounds)
            m_game.Wait("OverlayEndRound");
        m_game.Run(0.5);
    }

    // Returns when the client is on its way back, not when the player can move. The test waits for
    // the turn itself, as that depends on the moment that was cut off.
    void Interrupt(Interruption interruption)
    {
        if (interruption == Interruption::LostConnection) {
            m_game.IgnoreErrors("Cannot send to socket");
            m_server.DropConnections();
            // The popup has to appear before it can be awaited to go, otherwise the wait could end
            // before the loss was noticed.
            m_game.Wait("DisconnectedPopup");
            m_game.WaitGone("DisconnectedPopup");
        } else if (interruption == Interruption::Sleep) {
            m_game.Sleep(4);
        } else {
            m_game.Restart(Exit::Kill);
            m_game.Wait("Table/Header");
        }
    }
};

}

TEST_P(GinInterrupted, ThePlayerIsBackAtTheSameTableAndPlaysOn)
{
    const auto [interruption, moment] = GetParam();
    StartInLobby();
    Reach(moment);
    const int match = m_player.Match().id;
    Interrupt(interruption);

    // After a knock the round may be over by the time the player is back, and the checks below
    // need a running one.
    if (m_player.WaitForTurn() == Turn::RoundOver)
        m_player.WaitForNextRound();
    m_player.WaitForTurn();
    m_game.Screenshot("back");
    // On the player's turn the opponent holds ten cards. A different number would show that the
    // table was rebuilt from a half-finished move.
    EXPECT_EQ(m_game.Text("OpponentHand/Number"), "10");
    // Several moves, because a table with a wrong state may accept the first one and fail later.
    for (int move = 0; move < 3; ++move)
        m_player.PlayMove();
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Match().id, match);
}

// Every interruption is combined with every moment: 3 * 7 = 21 tests.
INSTANTIATE_TEST_SUITE_P(Gin, GinInterrupted,
                         testing::Combine(testing::Values(Interruption::LostConnection, Interruption::Sleep,
                                                          Interruption::Restart),
                                          testing::Values(Moment::Deal, Moment::OwnTake, Moment::OwnDiscard,
                                                          Moment::OpponentsTurn, Moment::OwnKnock,
                                                          Moment::OpponentsKnock, Moment::BetweenRounds)),
                         NameOfInterruption);
