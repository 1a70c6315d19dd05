// A Rummy 51 match through the real table.
#include "support/Rummy51Player.h"

#include "engine/data/Random.h"
#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "server/net/Message.h"

namespace {

using namespace rummy;
using namespace std::chrono_literals;
using engine::Screen;
using server::North;
using server::West;

constexpr int twoRounds = 4;
constexpr int oneRound = 112;
constexpr int threeRounds = 133;

constexpr char scattered[] = "2C4D6C8D0CQD2D4C6D8C0D2H4H";
// With the ten of clubs or any other card, all but one card form melds.
constexpr char hunting[] = "0HJHQHKH5S6S7S9C9D9SACADAS";

// The opponent opens with the melds W1 and W2, which both hold a joker, and then only draws and discards.
const server::MatchSetup opponentOpens{
    .firstMover = West,
    .deals = {{.west = "8S9S*JJSKHKD$J2C4D6C8D0CQD",
               .north = "0HJHQHACADAH7SQS0SKS3D3D5C",
               .upCard = "2D",
               .stock = "4C6D8C0D2H4H6H8H"}},
    .botMoves = {"{{1}}", "{{4,8S9S*JJS}}", "{{4,KHKD$J}}", "{{3,4C}}", "{{8}}", "{{8}}", "{{8}}"}};

const server::MatchSetup playerHunts{
    .firstMover = North, .deals = {{.west = scattered, .north = hunting, .upCard = "3C", .stock = "3H"}}};

void Open(Rummy51Player& player)
{
    player.Draw();
    player.Lay("0HJHQH");
    player.Lay("ACADAH", TablePlayer::By::Tap);
}

std::string Refusal(const Rummy51Player& player, int status)
{
    return "C4{" + Format("{0},{1}", player.Match().id, status) + "}";
}

void AwaitOutcome(app::Driver& game, MatchResult::Outcome expected)
{
    game.WaitUntil([] { return Ending().Result().has_value(); }, "the end of the match", 60);
    EXPECT_EQ(Ending().Result()->outcome, expected);
    EXPECT_EQ(Models().m_user->GetCoins(), game.Server().Account(app::Driver::PlayerId).coins);
}

// --- the moves

TEST_F(Rummy51, ThePlayerOpensAddsSwitchesAndGoesOut)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.deals[0].stock = "4C3S8C0D2H3H6H8H";
    player.Join(twoRounds, setup);
    player.Draw();
    game.Wait("Contract", "63/51");
    game.Screenshot("hand");
    player.Select("0HJHQH");
    EXPECT_EQ(game.Text("Contract"), "Selected\n30");
    game.Screenshot("selected");
    player.Tap(player.MeldAreaPoint());
    game.Wait("Contract", "30/51");
    player.Lay("ACADAH");
    game.Wait("Contract/Tick");
    player.Put("7S", "W1", Slot::LEFT);
    player.Put("QS", "W1", Slot::RIGHT, By::Tap);
    player.Put("0S", "W1", Slot::TAKE_JOKER);
    player.WaitForTurn();
    player.Tap(player.PointOn("*J"));
    game.Run(0.5);
    game.Screenshot("slots");
    player.Tap(player.PointOn("*J"));
    player.Put("*J", "N3", Slot::LEFT);
    player.Discard("5C");
    EXPECT_EQ(player.Melds(), "*J0HJHQH ACADAH | 7S8S9S0SJSQS KHKD$J");
    game.WaitGone("Contract");

    // Of two equal cards, only the one that is played leaves the hand.
    player.DrawAndDiscard();
    player.Draw(By::Drag);
    player.Discard("3D", By::Tap);
    player.Draw();
    player.WaitForTurn();
    player.Put("KS", "W2", Slot::TAKE_JOKER, By::Tap);
    player.Lay("3D3S3H");
    player.Put("$J", "N4", Slot::RIGHT);
    game.Wait("GoingOut/Title", "Last card");
    EXPECT_FALSE(game.IsVisible("Table/Undo"));
    game.Wait("LoserCards/Result", "+65");
    game.Wait("Table/Player/Plate/Points", "65 points");
}

TEST_F(Rummy51, TheOpponentAddsOnBothSidesAndTakesAJoker)
{
    StartInLobby();
    player.Join(twoRounds, {.firstMover = North,
                            .deals = {{.west = "0SJSQSKSAS9S8HQH0H2C4D6C8D",
                                       .north = "9H*JJHACADAH2D4C6D8C0D2H4H",
                                       .upCard = "3C",
                                       .stock = "3H3S"}},
                            .botMoves = {"{{1}}", "{{4,0SJSQSKSAS}}", "{{5,8H,N1,0}}", "{{5,QH,N1,1}}",
                                         "{{13,0H,N1}}", "{{14}}", "{{4,0SJSQSKSAS}}", "{{5,8H,N1,0}}",
                                         "{{5,QH,N1,1}}", "{{13,0H,N1}}", "{{5,*J,N2,1}}", "{{3,2C}}"}});
    player.Draw();
    player.Lay("9H*JJH");
    player.Lay("ACADAH");
    player.Discard("3H");
    player.WaitForTurn();
    EXPECT_EQ(player.Melds(), "8H9H0HJHQH ACADAH*J | 0SJSQSKSAS");
    EXPECT_EQ(TableViews::Animation()->opponentHolder->ChildCount(), 0);
}

TEST_F(Rummy51, UndoTakesBackEveryMoveOfTheTurn)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    Open(player);
    player.Put("7S", "W1", Slot::LEFT);
    player.Put("KS", "W2", Slot::TAKE_JOKER);
    player.Undo();
    player.WaitForTurn();
    EXPECT_EQ(player.Melds(), "| 8S9S*JJS KHKD$J");
    EXPECT_FALSE(game.IsVisible("Table/Undo"));
    EXPECT_FALSE(game.IsVisible("Contract/Tick"));
    player.Discard("5C");
    player.WaitForTurn();
}

TEST_F(Rummy51, ADrawnCardGoesStraightToAMeldButNotBackToThePile)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.deals[0].stock = "4C6D8C9H";
    player.Join(twoRounds, setup);
    player.WaitForTurn();
    game.Press(player.PilePoint());
    game.MoveTo(player.MeldAreaPoint());
    game.MoveTo(player.PilePoint());
    game.Release();
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
    player.Lay("0HJHQH");
    player.Lay("ACADAH");
    player.Select("5C");
    player.Tap(player.PilePoint());
    player.DrawAndDiscard();
    player.WaitForTurn();
    player.Drag(player.PilePoint(), Screen::FromWorld(player.MeldView("N3")->Object()->Position()));
    player.WaitForTurn();
    EXPECT_TRUE(player.Melds().starts_with("9H0HJHQH "));
}

TEST_F(Rummy51, ASlowClickOnTheStockDraws)
{
    StartInLobby();
    player.Join(twoRounds, playerHunts);
    player.WaitForTurn();
    game.Press(player.StockPoint());
    game.Run(1);
    game.Release();
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
}

TEST_F(Rummy51, TheSelectionIsAlwaysAMeldOrItsBeginning)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    player.Draw();
    player.WaitForTurn();
    const std::pair<const char*, const char*> taps[] = {{"0H", "0H"},     {"JH", "0HJH"}, {"5C", "5C"},
                                                        {"QH", "QH"},     {"JH", "JHQH"}, {"0H", "0HJHQH"},
                                                        {"5C", "0HJHQH"}, {"JH", ""}};
    for (const auto& [card, selected] : taps) {
        player.Tap(player.PointOn(card));
        game.Run(0.6);
        EXPECT_EQ(player.Selected(), selected) << "after " << card;
    }

    // Holding a card selects its meld, and the same gesture carries it to the table.
    game.Press(player.PointOn("AD"));
    game.Run(0.4);
    EXPECT_EQ(player.Selected().size(), 6u);
    game.MoveTo(player.MeldAreaPoint());
    game.Run(0.3);
    game.Screenshot("group");
    game.Release();
    game.Wait("Contract", "33/51");
}

TEST(Rummy51Selection, HasAValue)
{
    const std::pair<const char*, const char*> cases[] = {
        {"*J", "--"},  {"*J$J", "--"}, {"AH", "11"},   {"AH2H", "3"},   {"2HAH", "13"},  {"AHAS", "22"},
        {"AH*J", "3"}, {"*JKH", "21"}, {"QH*J", "20"}, {"AH2H3H", "6"}, {"AHKH*J", "31"}};
    for (const auto& [cards, value] : cases)
        EXPECT_EQ(Rummy51SelectedCardController::ValueOf(CardsList(cards)), value) << cards;
}

TEST_F(Rummy51, WrongMovesAreExplainedAndChangeNothing)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    const auto drop = [&](const char* card, Vector2 point, const char* text) {
        player.WaitForTurn();
        const CardsList before = player.Hand();
        player.Drag(player.PointOn(card), point);
        game.Wait("Toast", text, 1);
        game.WaitGone("Toast");
        EXPECT_EQ(player.Hand(), before);
    };
    drop("5C", player.PilePoint(), "Take a card from the stock or the pile first");
    player.Draw();
    drop("7S", Screen::FromWorld(player.MeldView("W1")->Object()->Position()), "*score of 51 (Current: 63)");
    player.Select("ACAD");
    drop("AC", player.MeldAreaPoint(), "These cards are no meld");
    player.Lay("0HJHQH");
    drop("5C", player.PilePoint(), "Lay the missing points, or undo, before you discard");
    player.Lay("ACADAH");
    player.Select("0S");
    game.Screenshot("joker");
    player.Put("KS", "W2", Slot::TAKE_JOKER);
    drop("5C", player.PilePoint(), "Lay the joker again before you discard");
    player.Put("$J", "N4", Slot::RIGHT);
    drop("5C", Screen::FromWorld(player.MeldView("N4")->Object()->Position()), "This set is complete");
    player.Discard("5C");
}

TEST_F(Rummy51, TheNoticeNamesTheNextStepAndStaysAboveAToast)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    const auto notice = [&](const char* text) { game.Wait("Notice/Line", text, 2); };
    player.Draw();
    notice("*hold a meld*");
    player.Select("0HJHQH");
    notice("Drag this meld*");
    player.Tap(player.MeldAreaPoint());
    notice("*21 more to open*");

    player.Drag(player.PointOn("5C"), player.PilePoint());
    game.Wait("Toast");
    game.Run(0.5);
    EXPECT_TRUE(game.IsVisible("Notice/Line") && game.IsVisible("Toast"));
    game.Screenshot("toast");
    game.WaitGone("Toast");
    notice("*21 more to open*");

    player.Lay("ACADAH");
    notice("*add to the melds*");
    player.Put("KS", "W2", Slot::TAKE_JOKER);
    notice("Lay the joker again*");
    player.Select("$J");
    notice("This card fits*");
}

TEST_F(Rummy51, EveryRefusalPutsTheCardsBackWhereTheyWere)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    const auto refuse = [&](int status, const std::function<void()>& move) {
        SCOPED_TRACE(status);
        player.WaitForTurn();
        const std::string before = player.Hand().ToString() + player.Melds();
        server.Inject({.where = "C4", .delay = 200ms, .reply = Refusal(player, status)});
        move();
        EXPECT_NE(player.Hand().ToString() + player.Melds(), before);
        if (status == 3)
            game.Click("MessagePopup/[Ok]");
        EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
        EXPECT_EQ(player.Hand().ToString() + player.Melds(), before);
    };
    player.Draw();
    refuse(3, [&] { player.Lay("0HJHQH"); });
    player.Lay("0HJHQH");
    player.Lay("ACADAH");
    for (const int status : {4, 5})
        refuse(status, [&] { player.Put("7S", "W1", Slot::LEFT); });
    refuse(1, [&] { player.Put("QS", "W1", Slot::RIGHT, By::Tap); });
    refuse(8, [&] { player.Put("0S", "W1", Slot::TAKE_JOKER); });
    for (const int status : {2, 9})
        refuse(status, [&] { player.Drag(player.PointOn("3D"), player.PilePoint()); });
    game.ExpectError("Illegal_Move_Order");
    server.Inject({.where = "C4", .reply = Refusal(player, 6)});
    player.Put("7S", "W1", Slot::LEFT);
    player.Undo();
    player.Discard("5C");
    player.WaitForTurn();
}

TEST_F(Rummy51, RandomGesturesNeverPutTheTableOutOfStep)
{
    StartInLobby();
    player.Join(threeRounds, opponentOpens);
    Open(player);
    engine::data::Random random(5);
    const auto anywhere = [&]() -> Vector2 {
        const Vector2 inHand{random.Between(500, 1400), random.Between(60, 300)};
        const Vector2 places[]{player.StockPoint(),
                               player.PilePoint(),
                               inHand,
                               inHand,
                               {random.Between(340, 1000), random.Between(440, 900)}};
        return places[random.Next(5)];
    };
    int turnsCompared = 0;
    for (int burst = 0; burst < 40 && !HasFailure() && player.PlayMove() < Turn::RoundOver; ++burst) {
        ++turnsCompared;
        server.Inject({.where = "C4", .delay = 300ms});
        for (int gesture = 0; gesture < 12; ++gesture) {
            game.Press(anywhere());
            game.Run(random.Next(4) == 0 ? 0.35 : 0);
            for (int moves = random.Next(3); moves > 0; --moves)
                game.MoveTo(anywhere());
            game.Release();
            game.Run(random.Between(0, 0.25F));
        }
        server.ClearFaults();
        // The player's own moves begin with nothing selected.
        if (player.WaitForTurn() == Turn::Discard && !player.Selected().empty())
            player.Sort();
    }
    EXPECT_GT(turnsCompared, 5);
    EXPECT_EQ(game.Log().find("code=C8"), std::string::npos) << "the table had to be fetched again";
}

// --- the end of a round

TEST_F(Rummy51, AHuntLaysTheWholeHandEvenWhenTheServerIsSlow)
{
    StartInLobby();
    player.Join(twoRounds, playerHunts);
    player.Draw();
    player.WaitForTurn();
    game.Run(0.5);
    game.Screenshot("button");
    server.Inject({.where = "C4", .times = 4, .delay = 1s});
    game.Click("HuntButton");
    game.Wait("GoingOut/Title", "Hunt");
    player.ExpectMeldsEqualServer();
    game.Run(0.5);
    game.Screenshot("hunt");
    game.Wait("LoserCards/Result", "+126");
    game.Wait("Table/Player/Plate/Points", "126 points");
    game.Wait("Countdown");
    game.Screenshot("result");

    player.WaitForNextRound();
    player.WaitForTurn();
    EXPECT_FALSE(game.IsVisible("LoserCards/Frame"));
    game.Screenshot("second-round");
    player.PlayMove();
    player.Sort();
}

TEST_F(Rummy51, AHuntKeepsACardToDiscardAndStopsAtARefusal)
{
    StartInLobby();
    server::MatchSetup setup = playerHunts;
    setup.deals[0].upCard = "8S";
    player.Join(oneRound, setup);
    player.TakeFromPile();
    player.WaitForTurn();
    const CardsList hand = player.Hand();
    player.Drag(player.PointOn("8S"), player.PointOn(hand.at(hand.IndexOf(Card("7S")) + 1).ToString()));
    ASSERT_NE(player.Hand().ToString().find("5S6S7S8S"), std::string::npos);
    server.Inject({.where = "C4", .reply = Refusal(player, 3)});
    game.Click("HuntButton");
    game.Click("MessagePopup/[Ok]");
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
    game.Click("HuntButton");
    AwaitOutcome(game, MatchResult::Outcome::Win);

    // A rematch finds nothing of this match on the table.
    const int first = player.Match().id;
    game.Click("Controls/Rematch", 60);
    game.WaitUntil([&] { return player.Match().id != first; }, "the rematch");
    player.Draw();
    player.WaitForTurn();
    game.Screenshot("rematch");
    EXPECT_FALSE(game.IsVisible("LoserCards/Result"));
    EXPECT_TRUE(game.IsVisible("Contract"));
    player.Sort();
}

TEST_F(Rummy51, ARoundInWhichTheStockRunsOutCountsAsPlayed)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.deals.push_back(playerHunts.deals[0]);
    setup.botMoves.insert(setup.botMoves.end(), 40, "{{8}}");
    player.Join(twoRounds, setup);
    while (player.WaitForTurn() == Turn::Draw && !HasFailure())
        player.DrawAndDiscard();
    EXPECT_FALSE(player.Match().round.result.value().winner);
    game.Wait("Countdown", "Last round in");
    game.WaitGone("OpponentHand/Cards", 5);
    EXPECT_FALSE(game.IsVisible("Contract"));

    player.WaitForNextRound();
    player.WaitForTurn();
    EXPECT_EQ(player.Stock(), 79);
    player.Draw();
    game.Click("HuntButton");
    AwaitOutcome(game, MatchResult::Outcome::Win);
}

TEST_F(Rummy51, ATieAfterTheLastRoundIsPlayedOffInAnExtraOne)
{
    StartInLobby();
    server::MatchSetup setup = playerHunts;
    setup.deals.push_back({.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"});
    player.Join(twoRounds, setup);
    player.Draw();
    game.Click("HuntButton");
    game.Wait("Header/Match/Round", "2/2", 60);
    game.Wait("Table/Opponent/Plate/Points", "126 points", 60);
    game.Wait("Countdown", "Next round in");
    EXPECT_FALSE(game.IsVisible("LastRound"));
    game.Wait("Header/Match/Round", "Extra");
}

// The local server never shuffles the pile into the stock, so its messages are rewritten as if it did.
TEST_F(Rummy51, AnEmptyStockIsRefilledFromThePile)
{
    constexpr size_t stockField = 5;
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    player.DrawAndDiscard();
    player.WaitForTurn();
    ASSERT_EQ(player.Pile().size(), 4U);
    int stock = 0;
    server.SetFaultPolicy([&](std::string_view where, std::string_view text) -> std::optional<server::Fault> {
        auto message = where == ">C4" ? server::Message::Read(text) : std::nullopt;
        if (!message)
            return std::nullopt;
        message->fields.at(stockField) = stock;
        return server::Fault{.reply = message->Write()};
    });
    const auto awaitTurn = [&](Turn turn) {
        game.WaitUntil([&] { return player.CurrentTurn() == turn; }, "the turn");
        game.Run(1.5);
    };

    player.Tap(player.StockPoint());
    awaitTurn(Turn::Discard);
    EXPECT_EQ(player.Stock(), 0);
    stock = 27;
    player.Drag(player.PointOn("5C"), player.PilePoint());
    game.WaitUntil([&] { return Models().GetTable()->CardsRemainingInDeck == 27; }, "the answer");
    stock = 26;
    awaitTurn(Turn::Draw);
    EXPECT_EQ(player.Stock(), 26);
    EXPECT_EQ(player.Pile().ToString(), "5C2H");
    game.Screenshot("refilled");

    player.Tap(player.PilePoint());
    awaitTurn(Turn::Discard);
    EXPECT_EQ(player.Pile().ToString(), "5C");
    server.SetFaultPolicy({});
}

TEST_F(Rummy51, ALastCardThatTheServerDiscardsAfterATimeOutIsShownAndWins)
{
    StartInLobby();
    // The time runs out before the last card has left the hand, and while it is on show.
    for (const char* secondsLeft : {"1", "3"}) {
        SCOPED_TRACE(secondsLeft);
        server::MatchSetup setup = playerHunts;
        setup.turnTime = 20s;
        player.Join(oneRound, setup);
        player.Draw();
        for (const char* meld : {"0HJHQHKH", "5S6S7S", "9C9D9S"})
            player.Lay(meld);
        player.Select("ACADAS");
        game.Wait("BankSeconds", secondsLeft, 100);
        player.Tap(player.MeldAreaPoint());

        game.Wait("GoingOut/Title", "Hunt");
        game.Run(1);
        game.Screenshot(secondsLeft);
        game.Wait("LoserCards/Result", "+126");
        game.Wait("Outcome", "You won!");
        AwaitOutcome(game, MatchResult::Outcome::Win);
        game.Click("Controls/Lobby");
        WaitForLobby();
    }
}

TEST_F(Rummy51, ThePlayerLosesToAHuntAndToAnOpponentWhoGoesOut)
{
    StartInLobby();
    const server::FixedCards slowWin{.west = "0HJHQHKHACADAS5S6S9C9D2S3H",
                                     .north = scattered,
                                     .upCard = "3C",
                                     .stock = "QSKD7SJC9SJD3S5D4S"};
    player.Join(twoRounds,
                {.firstMover = West,
                 .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}, slowWin}});
    game.Wait("GoingOut/Title", "Hunt", 60);
    game.Wait("LoserCards/Count/Points", "76");
    game.Wait("LoserCards/Result", "+126");
    game.Wait("Table/Opponent/Plate/Points", "126 points");
    game.Screenshot("lost");

    player.WaitForNextRound();
    while (player.WaitForTurn() == Turn::Draw)
        player.DrawAndDiscard();
    game.Wait("GoingOut/Title", "Last card");
    game.Run(0.5);
    game.Screenshot("last-card");
    game.Wait("LoserCards/Result", "+101");
    AwaitOutcome(game, MatchResult::Outcome::Lose);
}

TEST_F(Rummy51, TheLastRoundsResultCanBeReadBeforeTheMatchEnds)
{
    StartInLobby();
    player.Join(oneRound, {.firstMover = West,
                           .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    game.Wait("LoserCards/Result", "+126", 60);
    EXPECT_FALSE(game.IsVisible("Results"));
    AwaitOutcome(game, MatchResult::Outcome::Lose);
}

TEST_F(Rummy51, AMatchWhoseLastMessageIsWrongEndsAfterTheCount)
{
    StartInLobby();
    game.IgnoreErrors("a message has no field");
    const auto dropScore = [](std::string end) { return end.replace(end.rfind(','), end.npos, "}}"); };
    game.Server().Inject({.where = ">C5", .change = dropScore});
    player.Join(oneRound, {.firstMover = West,
                           .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    game.Wait("LoserCards/Result", "+126", 60);
    AwaitOutcome(game, MatchResult::Outcome::Lose);
}

class Rummy51Match : public Rummy51, public testing::WithParamInterface<server::Seat> {};

TEST_P(Rummy51Match, IsPlayedToItsEnd)
{
    StartInLobby();
    player.Join(GetParam() == West ? twoRounds : threeRounds, {.seat = GetParam()});
    player.PlayMatch();
    const server::MatchState match = player.Match();
    const bool won = match.winner == GetParam();
    AwaitOutcome(game, won ? MatchResult::Outcome::Win : MatchResult::Outcome::Lose);

    game.WaitUntil([&] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    game.Run(1);
    game.Screenshot("results");
    EXPECT_EQ(game.Text("Results/Outcome"), won ? "You won!" : "Not this time");
    EXPECT_EQ(game.Text("Results/Score"),
              Format("{0} : {1}", match.scores[GetParam()], match.scores[Other(GetParam())]));
    const std::string coins = wording::Amount(Account().coins);
    EXPECT_EQ(game.Text("Header/CoinBox/CoinsText"), coins);
    game.Click("Controls/Lobby");
    game.WaitGone("Results");
    game.Wait("Lobby Canvas/CoinBox/CoinsText", coins);
}

INSTANTIATE_TEST_SUITE_P(Rummy51, Rummy51Match, testing::Values(West, North),
                         [](const auto& info) { return LetterOf(info.param); });

// --- the fullest table

class Rummy51Window : public Rummy51, public testing::WithParamInterface<int> {
protected:
    Rummy51Window() : Rummy51({.width = GetParam(), .height = 900}) {}
};

TEST_P(Rummy51Window, TheFullestRowCanBeReadAndHit)
{
    StartInLobby();
    player.Join(twoRounds, {.firstMover = West,
                            .deals = {{.west = "5S6S7S5H*J7H5D6D7D5C6C7C2H",
                                       .north = "0SJSQSKSAS4S8S4H8H4D8D6H2C",
                                       .upCard = "2D",
                                       .stock = "KD9CQDJD"}},
                            .botMoves = {"{{1}}", "{{4,5S6S7S}}", "{{4,5H*J7H}}", "{{4,5D6D7D}}",
                                         "{{4,5C6C7C}}", "{{3,KD}}", "{{8}}"}});
    player.Draw();
    player.WaitForTurn();
    game.Screenshot("fourteen");
    player.Lay("0SJSQSKSAS");
    for (const auto& [suit, meld] : {std::pair{"S", "W1"}, {"H", "W2"}, {"D", "W3"}}) {
        player.Put(std::string("4") + suit, meld, Slot::LEFT);
        player.Put(std::string("8") + suit, meld, Slot::RIGHT);
    }
    player.Put("6H", "W2", Slot::TAKE_JOKER);
    player.WaitForTurn();
    game.Press(player.PointOn("*J"));
    game.MoveTo(Screen::FromWorld(player.MeldView("W4")->Object()->ToWorld({-90, -40})));
    game.Run(0.6);
    game.Screenshot("fullest");
    EXPECT_EQ(Rummy51MeldManager::Instance()->GetAllHighlights().size(), 9u);
    game.Release();
    player.WaitForTurn();
    EXPECT_EQ(player.Melds(), "0SJSQSKSAS | 4S5S6S7S8S 4H5H6H7H8H 4D5D6D7D8D *J5C6C7C");
}

INSTANTIATE_TEST_SUITE_P(Rummy51, Rummy51Window, testing::Values(1600, 1200),
                         testing::PrintToStringParamName());

// --- interruptions

enum class Interruption { LostConnection, Minimising, Restart };
ENUM_NAMES(Interruption, LostConnection, Minimising, Restart)

class Rummy51Interrupted : public Rummy51, public testing::WithParamInterface<Interruption> {
protected:
    void Interrupt()
    {
        if (GetParam() == Interruption::LostConnection) {
            game.IgnoreErrors("Cannot send to socket");
            server.DropConnections();
            game.Wait("DisconnectedPopup");
            game.WaitGone("DisconnectedPopup");
        } else if (GetParam() == Interruption::Minimising) {
            game.Minimise();
            game.Run(4);
            game.Restore();
        } else {
            game.Restart(Exit::Kill);
            game.Wait("Table/Header");
        }
    }
};

TEST_P(Rummy51Interrupted, InATurnWithMeldsLaid)
{
    StartInLobby();
    player.Join(twoRounds, opponentOpens);
    Open(player);
    player.Put("7S", "W1", Slot::LEFT);
    player.Select("QS");
    Interrupt();
    EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
    game.Screenshot("back");
    player.Put("QS", "W1", Slot::RIGHT);
    player.Undo();
    player.Lay("0HJHQH");
    player.Lay("ACADAH");
    player.Discard("5C");

    // The contract of an earlier turn still counts.
    Interrupt();
    player.Draw();
    player.Put("7S", "W1", Slot::LEFT);
    player.WaitForTurn();
    EXPECT_FALSE(game.IsVisible("Contract"));
}

TEST_P(Rummy51Interrupted, WhileGoingOutAndBetweenRounds)
{
    StartInLobby();
    player.Join(twoRounds, playerHunts);
    player.Draw();
    game.Click("HuntButton");
    game.Wait("GoingOut/Title");
    Interrupt();
    game.Wait("LoserCards/Count/Points", "1*");
    Interrupt();
    game.Wait("Countdown");
    game.Screenshot("between");
    player.WaitForNextRound();
    player.PlayMove();
    player.WaitForTurn();
}

TEST_P(Rummy51Interrupted, AMatchThatEndedMeanwhileEndsOnTheScreen)
{
    StartInLobby();
    player.Join(oneRound, {.firstMover = West,
                           .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    game.WaitUntil([&] { return player.Match().round.turn.hasDrawn; }, "the opponent's draw");
    server.Inject({.where = "C8", .delay = 15s});
    Interrupt();
    AwaitOutcome(game, MatchResult::Outcome::Lose);
    game.Wait("Results");

    // After that, nothing leads back to the table.
    game.Restart(Exit::Kill);
    WaitForLobby();
    game.Run(3);
    EXPECT_FALSE(IsAtTable());
}

INSTANTIATE_TEST_SUITE_P(Rummy51, Rummy51Interrupted,
                         testing::Values(Interruption::LostConnection, Interruption::Minimising,
                                         Interruption::Restart),
                         [](const auto& info) { return std::string(engine::NameOf(info.param)); });

}
