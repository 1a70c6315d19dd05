// A Rummy 51 match through the real table.
#include "support/LeaveOut.h"
#include "support/Rummy51Player.h"
#include "support/WirePlayer.h"

#include "engine/data/Random.h"
#include "engine/scene/Closing.h"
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

// These are table numbers for Join, named after the length of the match there: table 4 plays two
// rounds.
constexpr int twoRounds = 4;
constexpr int oneRound = 112;
constexpr int threeRounds = 133;

// A card is its rank and its suit, with 0 for the ten; *J and $J are the jokers. The twos and the
// fours are sets here, but they count 6 + 12 = 18, far from the 51 needed to open. The whole hand
// counts 76, on which the results below build.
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

// The player draws 3H, lays the four melds and has 3H left to discard. A hunt scores the
// opponent's 76 points and 50 more, hence the 126 in the tests.
const server::MatchSetup playerHunts{
    .firstMover = North, .deals = {{.west = scattered, .north = hunting, .upCard = "3C", .stock = "3H"}}};

server::MatchSetup PlayerHuntsWithin(std::chrono::seconds turnTime)
{
    server::MatchSetup setup = playerHunts;
    setup.turnTime = turnTime;
    return setup;
}

// The melds count 30 + 33 = 63, enough to open. A meld's name is its owner's seat and a number
// that runs on across both players: after W1 and W2 these are N3 and N4, on an empty table N1 and
// N2. The hand must hold both melds.
void Open(Rummy51Player& player)
{
    player.Draw();
    player.Lay("0HJHQH");
    player.Lay("ACADAH", TablePlayer::By::Tap);
}

// Builds the server's answer to a move, such as C4{12,3} for match 12 and status 3. The outer
// braces stay outside Format, which takes braces for its placeholders. The match must have been
// joined, since its id is read here.
std::string Refusal(const Rummy51Player& player, int status)
{
    return "C4{" + Format("{0},{1}", player.Match().id, status) + "}";
}

// Waits for the client's own result and then compares its coins with the server's account, so both
// sides must have booked the same outcome.
void AwaitOutcome(app::Driver& game, MatchResult::Outcome expected)
{
    game.WaitUntil([] { return Ending().Result().has_value(); }, "the end of the match", 60);
    EXPECT_EQ(Ending().Result()->outcome, expected);
    EXPECT_EQ(Models().user->GetCoins(), game.Server().Account(app::Driver::playerId).coins);
}

// --- the moves

TEST_F(Rummy51, ThePlayerOpensAddsSwitchesAndGoesOut)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    // The players draw from the left by turns, the opponent first, so the player gets 3S, 0D, 3H
    // and 8H. The threes become a set later, and 8H is the last card.
    setup.deals[0].stock = "4C3S8C0D2H3H6H8H";
    m_player.Join(twoRounds, setup);
    m_player.Draw();
    // The hand could lay 0HJHQH for 30 and ACADAH for 33, which makes 63.
    m_game.Wait("Contract", "63/51");
    m_game.Screenshot("hand");
    m_player.Select("0HJHQH");
    EXPECT_EQ(m_game.Text("Contract"), "Selected\n30");
    m_game.Screenshot("selected");
    m_player.Tap(m_player.MeldAreaPoint());
    m_game.Wait("Contract", "30/51");
    m_player.Lay("ACADAH");
    m_game.Wait("Contract/Tick");
    m_player.Put("7S", "W1", Slot::LEFT);
    m_player.Put("QS", "W1", Slot::Right, By::Tap);
    // W1 is now 7S8S9S*JJSQS, where the joker stands for the ten, so 0S can take it.
    m_player.Put("0S", "W1", Slot::TakeJoker);
    m_player.WaitForTurn();
    // The first tap selects the joker and shows where it fits. The second one lets go of it, so
    // that Put starts with nothing selected.
    m_player.Tap(m_player.PointOn("*J"));
    m_game.Run(0.5);
    m_game.Screenshot("slots");
    m_player.Tap(m_player.PointOn("*J"));
    m_player.Put("*J", "N3", Slot::LEFT);
    m_player.Discard("5C");
    // The player's melds stand before the bar, the opponent's behind it. The joker is the nine of
    // hearts now.
    EXPECT_EQ(m_player.Melds(), "*J0HJHQH ACADAH | 7S8S9S0SJSQS KHKD$J");
    m_game.WaitGone("Contract");

    // Of two equal cards, only the one that is played leaves the hand.
    m_player.DrawAndDiscard();
    m_player.Draw(By::Drag);
    m_player.Discard("3D", By::Tap);
    m_player.Draw();
    m_player.WaitForTurn();
    m_player.Put("KS", "W2", Slot::TakeJoker, By::Tap);
    m_player.Lay("3D3S3H");
    // This leaves 8H alone in the hand, and the client discards a last card by itself.
    m_player.Put("$J", "N4", Slot::Right);
    m_game.Wait("GoingOut/Title", "Last card");
    EXPECT_FALSE(m_game.IsVisible("Table/Undo"));
    // The opponent still holds 2C4D6C8D0CQD, which count 40, and going out adds 25.
    m_game.Wait("LoserCards/Result", "+65");
    m_game.Wait("Table/Player/Plate/Points", "65 points");
}

TEST_F(Rummy51, AServerMayHideTheStockUntilTheDraw)
{
    // The policy must be set before the deal. Discarding 4C and 7D by name shows that the client
    // has learned what it drew, although the top of the stock was left out.
    m_server.SetFaultPolicy(LeaveOutTopOfStock);
    StartInLobby();
    m_player.Join(twoRounds, {.firstMover = North, .deals = {{.stock = "4C2C7D"}}, .botMoves = {"{{8}}"}});
    m_player.Draw();
    m_player.Discard("4C");
    m_player.Draw(By::Drag);
    m_player.Discard("7D");
}

TEST_F(Rummy51, TheOpponentAddsOnBothSidesAndTakesAJoker)
{
    StartInLobby();
    m_player.Join(twoRounds, {.firstMover = North,
                              .deals = {{.west = "0SJSQSKSAS9S8HQH0H2C4D6C8D",
                                         .north = "9H*JJHACADAH2D4C6D8C0D2H4H",
                                         .upCard = "3C",
                                         .stock = "3H3S"}},
                              .botMoves = {"{{1}}", "{{4,0SJSQSKSAS}}", "{{5,8H,N1,0}}", "{{5,QH,N1,1}}",
                                           "{{13,0H,N1}}", "{{14}}", "{{4,0SJSQSKSAS}}", "{{5,8H,N1,0}}",
                                           "{{5,QH,N1,1}}", "{{13,0H,N1}}", "{{5,*J,N2,1}}", "{{3,2C}}"}});
    m_player.Draw();
    // The joker stands for the ten of hearts, so the opponent's 0H can take it, and it can then go
    // to the aces. The opponent may do this because 0SJSQSKSAS counts exactly 51.
    m_player.Lay("9H*JJH");
    m_player.Lay("ACADAH");
    m_player.Discard("3H");
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Melds(), "8H9H0HJHQH ACADAH*J | 0SJSQSKSAS");
    // A card that still hangs here would be left over from the opponent's moves.
    EXPECT_EQ(TableViews::Animation()->opponentHolder->ChildCount(), 0);
}

TEST_F(Rummy51, UndoTakesBackEveryMoveOfTheTurn)
{
    StartInLobby();
    m_player.Join(twoRounds, opponentOpens);
    Open(m_player);
    m_player.Put("7S", "W1", Slot::LEFT);
    m_player.Put("KS", "W2", Slot::TakeJoker);
    // One Undo gives back the opening melds, the added 7S and the exchanged joker, so W1 and W2
    // must look as the opponent laid them.
    m_player.Undo();
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Melds(), "| 8S9S*JJS KHKD$J");
    EXPECT_FALSE(m_game.IsVisible("Table/Undo"));
    EXPECT_FALSE(m_game.IsVisible("Contract/Tick"));
    // With nothing laid, the turn may end with a discard again.
    m_player.Discard("5C");
    m_player.WaitForTurn();
}

TEST_F(Rummy51, ADrawnCardGoesStraightToAMeldButNotBackToThePile)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    // The player takes 4C from the pile, so the opponent draws 6D and 9H, and the player 8C
    // between them. The 9H then lies on the pile and fits to the left of N3.
    setup.deals[0].stock = "4C6D8C9H";
    m_player.Join(twoRounds, setup);
    m_player.WaitForTurn();
    // One press carries the card from the pile over the meld area and back. It counts as the draw,
    // but letting go over the pile must not discard the card at once.
    m_game.Press(m_player.PilePoint());
    m_game.MoveTo(m_player.MeldAreaPoint());
    m_game.MoveTo(m_player.PilePoint());
    m_game.Release();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    m_player.Lay("0HJHQH");
    m_player.Lay("ACADAH");
    m_player.Select("5C");
    m_player.Tap(m_player.PilePoint());
    m_player.DrawAndDiscard();
    m_player.WaitForTurn();
    m_player.Drag(m_player.PilePoint(), Screen::FromWorld(m_player.MeldView("N3")->Object()->Position()));
    m_player.WaitForTurn();
    EXPECT_TRUE(m_player.Melds().starts_with("9H0HJHQH "));
}

TEST_F(Rummy51, ASlowClickOnTheStockDraws)
{
    StartInLobby();
    m_player.Join(twoRounds, playerHunts);
    m_player.WaitForTurn();
    m_game.Press(m_player.StockPoint());
    m_game.Run(1);
    m_game.Release();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Rummy51, TheSelectionIsAlwaysAMeldOrItsBeginning)
{
    StartInLobby();
    m_player.Join(twoRounds, opponentOpens);
    m_player.Draw();
    m_player.WaitForTurn();
    // A card that does not fit replaces a mere beginning, as 5C does after 0HJH, but leaves a
    // whole meld alone, as after 0HJHQH. Without JH that run would be 0H and QH, so tapping it
    // empties the selection. The cards are listed in the order of the hand, not of the taps.
    const std::pair<const char*, const char*> taps[] = {{"0H", "0H"},     {"JH", "0HJH"}, {"5C", "5C"},
                                                        {"QH", "QH"},     {"JH", "JHQH"}, {"0H", "0HJHQH"},
                                                        {"5C", "0HJHQH"}, {"JH", ""}};
    for (const auto& [card, selected] : taps) {
        m_player.Tap(m_player.PointOn(card));
        m_game.Run(0.6);
        EXPECT_EQ(m_player.Selected(), selected) << "after " << card;
    }
    for (const char* selected : {"5C", ""}) { // A card of no meld takes a slow click.
        m_game.Press(m_player.PointOn("5C"));
        m_game.Run(0.6);
        m_game.Release();
        m_game.Run(0.6);
        EXPECT_EQ(m_player.Selected(), selected) << "after a slow click";
    }

    // A press that was held is no second click.
    m_player.Tap(m_player.PointOn("5C"));
    // The pause is short enough for a second click, so that just the length of the second press
    // makes the difference.
    m_game.Run(0.3);
    m_game.Press(m_player.PointOn("5C"));
    m_game.Run(1);
    m_game.Release();
    m_game.Run(0.6);
    EXPECT_EQ(m_player.Selected(), "");

    // A player who holds one of several selected cards, and lets go of it, throws none away.
    for (const char* card : {"0H", "JH"}) {
        m_player.Tap(m_player.PointOn(card));
        m_game.Run(0.3);
    }
    m_game.Press(m_player.PointOn("JH"));
    m_game.Run(0.5);
    m_game.Release();
    m_game.Run(1);
    // Holding JH and letting go deselects it, and 0H stays.
    EXPECT_EQ(m_player.Selected(), "0H");

    // Holding a card selects its meld, and the same gesture carries it to the table.
    m_game.Press(m_player.PointOn("AD"));
    m_game.Run(0.4);
    // Six characters are three cards, the set of aces.
    EXPECT_EQ(m_player.Selected().size(), 6u);
    m_game.MoveTo(m_player.MeldAreaPoint());
    m_game.Run(0.3);
    m_game.Screenshot("group");
    m_game.Release();
    m_game.Wait("Contract", "33/51");
}

TEST_F(Rummy51, ARaisedMeldCountsTowardsTheOpening)
{
    StartInLobby();
    server::MatchSetup setup = playerHunts;
    // The run JCQCKCAC counts 41 and the fours 12, which makes 53. Neither of them opens alone.
    setup.deals[0].north = "4H4D4SJCQCKCAC2C3C8H9D6SQS";
    setup.deals[0].stock = "0S";
    m_player.Join(twoRounds, setup);
    m_player.Draw();
    m_player.WaitForTurn();
    m_player.Sort();
    m_game.Run(1);
    const auto marked = [] { return rummy::TableViews::Hand()->GetMeldList().size(); };
    EXPECT_EQ(marked(), 2) << "the long run and the fours open together";
    for (const char* card : {"4H", "4D", "4S"}) {
        m_player.Tap(m_player.PointOn(card));
        m_game.Run(0.6);
    }
    // The raised fours are no longer marked, but their 12 points must still count, or the run with
    // its 41 would lose its mark too.
    EXPECT_EQ(marked(), 1);
}

TEST_F(Rummy51, ARunMayLieInAnyOrderInTheHand)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.deals[0].stock = "4C9H";
    m_player.Join(twoRounds, setup);
    m_player.Draw();
    m_player.WaitForTurn();
    for (const char* card : {"0H", "JH", "QH", "9H"}) {
        m_player.Tap(m_player.PointOn(card));
        m_game.Run(0.6);
    }
    // The drawn 9H lies at the end of the hand, and the selection keeps that order. It still
    // counts 30 + 9 = 39, and the run is put in order when it is laid.
    EXPECT_EQ(m_player.Selected(), "0HJHQH9H");
    EXPECT_EQ(m_game.Text("Contract"), "Selected\n39");
    m_player.Tap(m_player.MeldAreaPoint());
    m_game.Wait("Contract", "39/51");
    EXPECT_TRUE(m_player.Melds().starts_with("9H0HJHQH |"));
    m_player.ExpectScreenEqualsServer();
}

TEST(Rummy51Selection, HasAValue)
{
    // The order decides what an ace counts: before a two it is 1, so AH2H gives 3, and behind it
    // 11, so 2HAH gives 13. Jokers have no value alone. Beside other cards they count as what they
    // stand for, so AH*J gives 3 like AH2H, and QH*J gives 10 + 10.
    const std::pair<const char*, const char*> cases[] = {
        {"*J", "–"},   {"*J$J", "–"},  {"AH", "11"},   {"AH2H", "3"},   {"2HAH", "13"},  {"AHAS", "22"},
        {"AH*J", "3"}, {"*JKH", "21"}, {"QH*J", "20"}, {"AH2H3H", "6"}, {"AHKH*J", "31"}};
    for (const auto& [cards, value] : cases)
        EXPECT_EQ(Rummy51SelectedCardController::ValueOf(CardsList(cards)), value) << cards;
}

TEST(Rummy51Selection, IsRefusedWithTheReason)
{
    // The reason depends on the cards other than jokers. If they share one rank, the repeated suit
    // is named, with or without a joker. Mixed ranks, as in 5H5H6H, and jokers alone get the
    // general answer.
    const std::pair<const char*, const char*> cases[] = {
        {"KSKS", "A set needs different suits"},   {"KHKSKS", "A set needs different suits"},
        {"KS*JKS", "A set needs different suits"}, {"KHKSKDKS", "A set needs different suits"},
        {"KHKS5S", "These cards are no meld"},     {"5H5H6H", "These cards are no meld"},
        {"*J$J", "These cards are no meld"}};
    for (const auto& [cards, reason] : cases)
        EXPECT_EQ(Rummy51MeldManager::WhyNoMeld(CardsList(cards)), reason) << cards;
}

TEST_F(Rummy51, WrongMovesAreExplainedAndChangeNothing)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.turnTime = 120s; // The player reads many explanations in one turn.
    m_player.Join(twoRounds, setup);
    // Tries one forbidden drag and checks the explanation and the hand. The toast has to be gone
    // before the next try, or an old one could be taken for the new one.
    const auto drop = [&](const char* card, Vector2 point, const char* text) {
        m_player.WaitForTurn();
        const CardsList before = m_player.Hand();
        m_player.Drag(m_player.PointOn(card), point);
        m_game.Wait("Toast", text, 1);
        m_game.WaitGone("Toast");
        EXPECT_EQ(m_player.Hand(), before);
    };
    drop("5C", m_player.PilePoint(), "Take a card from the stock or the pile first");
    m_player.Draw();
    // 7S would fit W1, so what forbids the move is that the player has not opened.
    drop("7S", Screen::FromWorld(m_player.MeldView("W1")->Object()->Position()),
         "Open with your own melds first");
    // Two equal cards cannot be told apart by name, so both are tapped through their views.
    for (const auto& card : TableViews::Hand()->Cards())
        if (card->cardModel == Card("3D")) {
            m_player.Tap(TablePlayer::PointOn(*card));
            m_game.Run(0.6);
        }
    m_game.Wait("Toast", "A set needs different suits", 1);
    m_game.WaitGone("Toast");
    m_player.Select("ACAD");
    drop("AC", m_player.MeldAreaPoint(), "These cards are no meld");
    m_player.Select("ACAD");
    drop("AC", m_player.PilePoint(), "Choose one card to discard");
    m_player.Lay("0HJHQH");
    drop("5C", m_player.MeldAreaPoint(), "This card belongs to no meld yet");
    // The table holds 30 of the player's points here, which is less than 51. The aces then make it
    // 63, and the refusals that follow have other reasons.
    drop("5C", m_player.PilePoint(), "Lay more points, or undo, before you discard");
    m_player.Lay("ACADAH");
    m_player.Select("0S");
    m_game.Screenshot("joker");
    m_player.Put("KS", "W2", Slot::TakeJoker);
    // KS has taken $J from W2, and a joker that was taken must be replaced by one laid in the same
    // turn.
    drop("5C", m_player.PilePoint(), "Lay the joker again before you discard");
    m_player.Select("$J5C");
    drop("$J", Screen::FromWorld(m_player.MeldView("W1")->Object()->Position()), "Add one card at a time");
    // The joker becomes the fourth card of the aces, which fills the set.
    m_player.Put("$J", "N4", Slot::Right);
    drop("5C", Screen::FromWorld(m_player.MeldView("N4")->Object()->Position()), "This set is complete");
    m_player.Discard("5C");
}

TEST_F(Rummy51, AnotherJokerMayBeLaidForTheOneThatWasTaken)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    // The player holds $J from the start, so the opponent's second meld gets KC in its place, and
    // botMoves[2] has to name the changed cards.
    setup.deals[0].west = "8S9S*JJSKHKDKC2C4D6C8D0CQD";
    setup.deals[0].north = "0HJHQHACADAH7SQS0SKS3D3D$J";
    setup.botMoves[2] = "{{4,KHKDKC}}";
    m_player.Join(twoRounds, setup);
    Open(m_player);
    m_player.Put("0S", "W1", Slot::TakeJoker);
    // The taken *J stays in the hand while $J is laid, and the discard is still allowed: the rule
    // asks for a joker, not for the same one.
    m_player.Put("$J", "N3", Slot::LEFT);
    m_player.Discard("3D");
}

TEST_F(Rummy51, EveryRefusalPutsTheCardsBackWhereTheyWere)
{
    StartInLobby();
    m_player.Join(twoRounds, opponentOpens);
    // Makes a move that the server refuses, and compares hand and melds before, during and after
    // it. The client shows a move at once, and the delay of 200 ms keeps the refusal away long
    // enough to see that. Then the old state must return.
    const auto refuse = [&](int status, const std::function<void()>& move) {
        SCOPED_TRACE(status);
        m_player.WaitForTurn();
        const std::string before = m_player.Hand().ToString() + m_player.Melds();
        // C4 is the client's move, and >C4 in other tests is the server's answer to it. The status
        // goes into that answer.
        m_server.Inject({.where = "C4", .delay = 200ms, .reply = Refusal(m_player, status)});
        move();
        EXPECT_NE(m_player.Hand().ToString() + m_player.Melds(), before);
        // Of the statuses tried here, 3 brings a popup, which has to be closed before the turn
        // goes on.
        if (status == 3)
            m_game.Click("MessagePopup/[OK]");
        EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
        EXPECT_EQ(m_player.Hand().ToString() + m_player.Melds(), before);
    };
    m_player.Draw();
    refuse(3, [&] { m_player.Lay("0HJHQH"); });
    m_player.Lay("0HJHQH");
    m_player.Lay("ACADAH");
    for (const int status : {4, 5})
        refuse(status, [&] { m_player.Put("7S", "W1", Slot::LEFT); });
    refuse(1, [&] { m_player.Put("QS", "W1", Slot::Right, By::Tap); });
    refuse(8, [&] { m_player.Put("0S", "W1", Slot::TakeJoker); });
    for (const int status : {2, 9})
        refuse(status, [&] { m_player.Drag(m_player.PointOn("3D"), m_player.PilePoint()); });
    // Status 6 leaves an error in the log, which has to be expected beforehand. Undo follows it
    // here instead of the comparison above.
    m_game.ExpectError("IllegalMoveOrder");
    m_server.Inject({.where = "C4", .reply = Refusal(m_player, 6)});
    m_player.Put("7S", "W1", Slot::LEFT);
    m_player.Undo();
    m_player.Discard("5C");
    m_player.WaitForTurn();
}

TEST_F(Rummy51, ALastCardThatTheServerRefusesIsNotPlayedAgainAndCanBeUndone)
{
    StartInLobby();
    // The long turn leaves time for three hunts.
    m_player.Join(oneRound, PlayerHuntsWithin(120s));
    m_player.Draw();
    for (const int status : {6, 7, 10}) {
        SCOPED_TRACE(status);
        m_player.WaitForTurn();
        m_game.Click("HuntButton");
        m_game.Wait("GoingOut/Title");
        // The title comes when the melds are laid, so the next C4 is the discard of the last card.
        // Injected earlier, the refusal would hit a meld.
        m_server.Inject({.where = "C4", .reply = Refusal(m_player, status)});
        m_game.Wait("Toast", "*discard*");
        // A client that played the card again in this time would end the round, and Undo would
        // have nothing to take back.
        m_game.Run(5);
        m_player.Undo();
    }
    m_player.Discard("3H");
}

TEST_F(Rummy51, RandomGesturesNeverPutTheTableOutOfStep)
{
    StartInLobby();
    m_player.Join(threeRounds, opponentOpens);
    Open(m_player);
    // The fixed seed repeats the same gestures in every run, so a failure can be reproduced.
    engine::data::Random random(5);
    const auto anywhere = [&]() -> Vector2 {
        const Vector2 inHand{random.Between(500, 1400), random.Between(60, 300)};
        // The hand is listed twice, so it gets two of five points on average.
        const Vector2 places[]{m_player.StockPoint(),
                               m_player.PilePoint(),
                               inHand,
                               inHand,
                               {random.Between(340, 1000), random.Between(440, 900)}};
        return places[random.Next(5)];
    };
    int turnsCompared = 0;
    for (int burst = 0; burst < 40 && !HasFailure() && m_player.PlayMove() < Turn::RoundOver; ++burst) {
        ++turnsCompared;
        // Moves are held back for 300 ms, so that gestures fall between a move and its answer.
        m_server.Inject({.where = "C4", .delay = 300ms});
        for (int gesture = 0; gesture < 12; ++gesture) {
            m_game.Press(anywhere());
            m_game.Run(random.Next(4) == 0 ? 0.35 : 0);
            for (int moves = random.Next(3); moves > 0; --moves)
                m_game.MoveTo(anywhere());
            m_game.Release();
            m_game.Run(random.Between(0, 0.25F));
        }
        m_server.ClearFaults();
        // The player's own moves begin with nothing selected.
        if (m_player.WaitForTurn() == Turn::Discard && !m_player.Selected().empty())
            m_player.Sort();
    }
    // A loop that ended early would otherwise pass without having tested much.
    EXPECT_GT(turnsCompared, 5);
    // A client that is out of step fetches the table with C8 and looks right again afterwards, so
    // the log is searched for it.
    EXPECT_EQ(m_game.Log().find("code=C8"), std::string::npos) << "the table had to be fetched again";
}

// --- the end of a round

TEST_F(Rummy51, AHuntLaysTheWholeHandEvenWhenTheServerIsSlow)
{
    StartInLobby();
    m_player.Join(twoRounds, playerHunts);
    m_player.Draw();
    m_player.WaitForTurn();
    m_game.Run(0.5);
    m_game.Screenshot("button");
    // The hand holds four melds, and the move for each of them is held back for a second.
    m_server.Inject({.where = "C4", .times = 4, .delay = 1s});
    m_game.Click("HuntButton");
    m_game.Wait("GoingOut/Title", "Hunt");
    m_player.ExpectMeldsEqualServer();
    m_game.Run(0.5);
    m_game.Screenshot("hunt");
    m_game.Wait("LoserCards/Result", "+126");
    m_game.Wait("Table/Player/Plate/Points", "126 points");
    m_game.Wait("Countdown");
    m_game.Screenshot("result");

    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    EXPECT_FALSE(m_game.IsVisible("LoserCards/Frame"));
    m_game.Screenshot("second-round");
    m_player.PlayMove();
    m_player.Sort();
}

TEST_F(Rummy51, AfterAHuntTheWindowAsksBeforeItCloses)
{
    StartInLobby();
    m_player.Join(twoRounds, playerHunts);
    m_player.Draw();
    m_player.WaitForTurn();
    m_game.Click("HuntButton");
    m_game.Run(1);
    engine::Closing::Request(); // The hunt is shown first.
    m_game.Wait("GoingOut/Title", "Hunt");
    // The question stays open while the next round is dealt, and Stay leads back into the match.
    m_game.Wait("QuestionPopup", 20);
    m_player.WaitForNextRound();
    m_game.Click("QuestionPopup/[Stay]");
    m_player.WaitForTurn();
    m_player.PlayMove();
}

TEST_F(Rummy51, AHuntKeepsACardToDiscardAndStopsAtARefusal)
{
    StartInLobby();
    server::MatchSetup setup = playerHunts;
    // With 8S from the pile, the fourteen cards form melds of 4 + 4 + 3 + 3 and none is left over.
    // Going out needs a card to discard, so the hunt must hold one back.
    setup.deals[0].upCard = "8S";
    m_player.Join(oneRound, setup);
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    const CardsList hand = m_player.Hand();
    // Drops 8S on the card that follows 7S, so that 5S6S7S8S lie together. There is such a card,
    // because the drawn one lies behind 7S.
    m_player.Drag(m_player.PointOn("8S"), m_player.PointOn(hand.at(hand.IndexOf(Card("7S")) + 1).ToString()));
    ASSERT_NE(m_player.Hand().ToString().find("5S6S7S8S"), std::string::npos);
    // The refusal meets the first meld of the hunt, which must stop there with the turn still
    // open. The second click then starts it anew.
    m_server.Inject({.where = "C4", .reply = Refusal(m_player, 3)});
    m_game.Click("HuntButton");
    m_game.Click("MessagePopup/[OK]");
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    m_game.Click("HuntButton");
    AwaitOutcome(m_game, MatchResult::Outcome::Win);

    // A rematch finds nothing of this match on the table.
    const int first = m_player.Match().id;
    m_game.Click("Controls/Rematch", 60);
    // The new id shows that the rematch has replaced the finished match. Before that, Draw would
    // act on the old table.
    m_game.WaitUntil([&] { return m_player.Match().id != first; }, "the rematch");
    m_player.Draw();
    m_player.WaitForTurn();
    m_game.Screenshot("rematch");
    EXPECT_FALSE(m_game.IsVisible("LoserCards/Result"));
    EXPECT_TRUE(m_game.IsVisible("Contract"));
    m_player.Sort();
}

TEST_F(Rummy51, SortKeepsACardToDiscardAfterTheFirstMelds)
{
    StartInLobby();
    m_player.Join(
        twoRounds,
        {.firstMover = North,
         .deals = {
             {.west = scattered, .north = "0HJHQHACADAH2C2D2S5C6C7C8C", .upCard = "3C", .stock = "9C"}}});
    Open(m_player);
    m_player.Drag(m_player.PointOn("9C"), m_player.PointOn("2C"));
    m_player.Sort();
    // 9C could extend the run, but then 5C6C7C8C9C and the twos would use up the hand. Sort leaves
    // it at the end as the card to discard.
    EXPECT_EQ(m_player.Hand().ToString(), "5C6C7C8C2C2D2S9C");
    m_player.Lay("5C6C7C8C");
    m_player.Put("9C", "N3", Slot::Right);

    // Undo takes back the opening as well, so both melds are laid again. This time the twos go
    // first, and the cards from 5C to 9C remain, which would again be a run without a card to
    // discard.
    m_player.Undo();
    m_player.Lay("0HJHQH");
    m_player.Lay("ACADAH");
    m_player.Lay("2C2D2S");
    m_player.Sort();
    m_player.Lay("5C6C7C8C");
    // 9C is the last card and is discarded without a move from here, which ends the round.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(Rummy51, SortPutsTheMeldsTogetherThatOpen)
{
    StartInLobby();
    m_player.Join(
        twoRounds,
        {.firstMover = North,
         .deals = {
             {.west = scattered, .north = "4S6S6D4S3D2DAD4H7D7C5D7HAC", .upCard = "KS", .stock = "$J"}}});
    m_player.Draw();
    m_player.Sort();
    // ACAD$J counts 33 and the sevens count 21, together 54. A run in diamonds counts less, even
    // with the joker: from the ace to the seven it is 28.
    m_game.Wait("Contract/Value", "54/51", 2);
    m_game.Screenshot("sorted");
    m_player.Lay("ACAD$J");
    m_player.Sort();
    // After the aces 18 points are missing, and the sevens give 21.
    EXPECT_TRUE(m_player.Hand().ToString().starts_with("7C7D7H")) << "the points that are still missing";
    m_player.Lay("7C7D7H");
    m_player.Discard("6S");
}

TEST_F(Rummy51, ARoundInWhichTheStockRunsOutCountsAsPlayed)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    setup.deals.push_back(playerHunts.deals[0]);
    setup.botMoves.insert(setup.botMoves.end(), 40, "{{8}}");
    m_player.Join(twoRounds, setup);
    // When the stock is empty, the round is over and the player gets no further turn to draw,
    // which ends the loop. HasFailure keeps a broken game from looping on.
    while (m_player.WaitForTurn() == Turn::Draw && !HasFailure())
        m_player.DrawAndDiscard();
    EXPECT_FALSE(m_player.Match().round.result.value().winner);
    m_game.Wait("Countdown", "Last round in");
    m_game.WaitGone("OpponentHand/Cards", 5);
    EXPECT_FALSE(m_game.IsVisible("Contract"));

    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    // Two packs and two jokers are 106 cards; two hands of 13 and the open card leave 79.
    EXPECT_EQ(m_player.Stock(), 79);
    m_player.Draw();
    m_game.Click("HuntButton");
    AwaitOutcome(m_game, MatchResult::Outcome::Win);
}

TEST_F(Rummy51, ATieAfterTheLastRoundIsPlayedOffInAnExtraOne)
{
    StartInLobby();
    server::MatchSetup setup = playerHunts;
    // The hands are swapped, so the opponent hunts in the second round and both have 126 points.
    setup.deals.push_back({.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"});
    m_player.Join(twoRounds, setup);
    m_player.Draw();
    m_game.Click("HuntButton");
    m_game.Wait("Header/Match/Round", "2/2", 60);
    m_game.Wait("Table/Opponent/Plate/Points", "126 points", 60);
    m_game.Wait("Countdown", "Next round in");
    EXPECT_FALSE(m_game.IsVisible("LastRound"));
    m_game.Wait("Header/Match/Round", "Extra");
}

// The local server never shuffles the pile into the stock, so its messages are rewritten as if it did.
TEST_F(Rummy51, AnEmptyStockIsRefilledFromThePile)
{
    constexpr size_t stockField = 5;
    StartInLobby();
    m_player.Join(twoRounds, opponentOpens);
    m_player.DrawAndDiscard();
    m_player.WaitForTurn();
    // The pile holds the open card 2D and the discards of three turns: 4C, 6D and 8C.
    ASSERT_EQ(m_player.Pile().size(), 4U);
    int stock = 0;
    // The policy reads stock anew for every answer, so the test sets the variable before the
    // message that shall carry it. Other messages, and answers that cannot be read, pass
    // unchanged.
    m_server.SetFaultPolicy(
        [&](std::string_view where, std::string_view text) -> std::optional<server::Fault> {
            auto message = where == ">C4" ? server::Message::Read(text) : std::nullopt;
            if (!message)
                return std::nullopt;
            message->fields.at(stockField) = stock;
            return server::Fault{.reply = message->Write()};
        });
    const auto awaitTurn = [&](Turn turn) {
        m_game.WaitUntil([&] { return m_player.CurrentTurn() == turn; }, "the turn");
        m_game.Run(1.5);
    };

    m_player.Tap(m_player.StockPoint());
    awaitTurn(Turn::Discard);
    EXPECT_EQ(m_player.Stock(), 0);
    // The answer to the discard reports 27 cards after 0, which means that the pile went into the
    // stock. The opponent's draw must then report 26, so the model is awaited before the variable
    // changes again.
    stock = 27;
    m_player.Drag(m_player.PointOn("5C"), m_player.PilePoint());
    m_game.WaitUntil([&] { return Models().GetTable()->cardsRemainingInDeck == 27; }, "the answer");
    stock = 26;
    awaitTurn(Turn::Draw);
    EXPECT_EQ(m_player.Stock(), 26);
    // Of the old pile nothing is left. It starts again with the player's 5C, and the opponent's 2H
    // lies on top.
    EXPECT_EQ(m_player.Pile().ToString(), "5C2H");
    m_game.Screenshot("refilled");

    m_player.Tap(m_player.PilePoint());
    awaitTurn(Turn::Discard);
    EXPECT_EQ(m_player.Pile().ToString(), "5C");
    // The policy holds a reference to stock, which ends with this function.
    m_server.SetFaultPolicy({});
}

TEST_F(Rummy51, ALastCardThatTheServerDiscardsAfterATimeOutIsShownAndWins)
{
    StartInLobby();
    // The time runs out before the last card has left the hand, and while it is on show.
    for (const char* secondsLeft : {"1", "3"}) {
        SCOPED_TRACE(secondsLeft);
        m_player.Join(oneRound, PlayerHuntsWithin(20s));
        m_player.Draw();
        // Three of the four melds are laid in good time. The last one waits selected, so that a
        // single tap at the chosen second leaves just one card.
        for (const char* meld : {"0HJHQHKH", "5S6S7S", "9C9D9S"})
            m_player.Lay(meld);
        m_player.Select("ACADAS");
        m_game.Wait("BankSeconds", secondsLeft, 100);
        m_player.Tap(m_player.MeldAreaPoint());

        m_game.Wait("GoingOut/Title", "Hunt");
        m_game.Run(1);
        m_game.Screenshot(secondsLeft);
        m_game.Wait("LoserCards/Result", "+126");
        m_game.Wait("Outcome", "You won!");
        AwaitOutcome(m_game, MatchResult::Outcome::Win);
        m_game.Click("Controls/Lobby");
        WaitForLobby();
    }
}

TEST_F(Rummy51, AHuntIsLaidAsFastAsTheServerAnswers)
{
    StartInLobby();
    m_player.Join(oneRound, PlayerHuntsWithin(20s));
    m_player.Draw();
    // With one second left, a hunt that waited for its cards to fly would be cut off.
    m_game.Wait("BankSeconds", "1", 100);
    m_game.Click("HuntButton");
    m_game.Run(0.5);
    m_game.Screenshot("flights");
    // Fourteen cards less the thirteen in melds: half a second after the click, the server must
    // have accepted the whole hunt, whatever the screen still shows.
    EXPECT_EQ(m_player.Match().round.hands[North].size(), 1U);
    EXPECT_FALSE(m_game.IsVisible("Toast")) << "there is nothing left to do";
    AwaitOutcome(m_game, MatchResult::Outcome::Win);
}

// The contract is one long run, which the next turn extends before it is interrupted.
TEST_F(Rummy51, AnOrdinaryGoingOutIsNoHuntAfterAReconnect)
{
    StartInLobby();
    // The first run counts 51 and opens alone. The player draws 3H, the opponent 4C, and the
    // player 2S, which is left as the last card.
    m_player.Join(oneRound, {.firstMover = North,
                             .deals = {{.west = scattered,
                                        .north = "0HJHQHKHAH9H5S6S7S8S9C9D9S",
                                        .upCard = "3C",
                                        .stock = "3H4C2S"}},
                             .botMoves = {"{{8}}"}});
    m_player.Draw();
    m_player.Lay("0HJHQHKHAH");
    m_player.Discard("3H");
    m_player.Draw();
    m_player.Put("9H", "N1", Slot::LEFT);
    m_player.WaitForTurn();
    // After the table is fetched, the client must still know that the player opened in an earlier
    // turn, or this going out would be called a hunt.
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.DropConnections();
    m_game.Wait("DisconnectedPopup");
    m_game.WaitGone("DisconnectedPopup");
    m_player.WaitForTurn();
    m_player.Lay("5S6S7S8S");
    m_player.Lay("9C9D9S");
    m_game.Wait("GoingOut/Title", "Last card");
}

// Only gin's snapshot has to tell the number of turns, which is the last field before the melds.
TEST_F(Rummy51, ASnapshotNeedNotCountTheTurns)
{
    StartInLobby();
    m_player.Join(oneRound, {.firstMover = West, .deals = {{.west = scattered, .north = scattered}}});
    m_player.Draw();
    m_player.WaitForTurn();
    // The melds begin at the last ",{},{", and the number before them is cut out while its commas
    // stay: "...,7,{},{..." becomes "...,,{},{...".
    const auto leaveOutTurns = [](std::string table) {
        const size_t melds = table.rfind(",{},{");
        const size_t turns = table.rfind(',', melds - 1) + 1;
        return table.erase(turns, melds - turns);
    };
    m_server.Inject({.where = ">C8", .change = leaveOutTurns});
    m_game.IgnoreErrors("Cannot send to socket");
    m_server.DropConnections();
    m_game.Wait("DisconnectedPopup");
    m_game.WaitGone("DisconnectedPopup");
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Rummy51, OnlyThePlayerDrawsWhenTheNextCardIsEqualToTheLastOne)
{
    StartInLobby();
    server::MatchSetup setup = opponentOpens;
    // The player draws the first 6D and keeps it. After the opponent's 8C, the next card is
    // another 6D.
    setup.deals[0].stock = "4C6D8C6D";
    m_player.Join(twoRounds, setup);
    m_player.Draw();
    m_player.Discard("5C");
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Draw);
    // The sleep gives the client a chance to mistake the equal card on the stock for one that the
    // player has drawn. The turn must still wait for the draw.
    m_game.Sleep(2);
    m_game.Run(3);
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Draw);
}

TEST_F(Rummy51, ThePlayerLosesToAHuntAndToAnOpponentWhoGoesOut)
{
    StartInLobby();
    // The opponent needs several draws for this hand and opens before its last turn. So it goes
    // out without a hunt and scores 76 + 25 = 101.
    const server::FixedCards slowWin{.west = "0HJHQHKHACADAS5S6S9C9D2S3H",
                                     .north = scattered,
                                     .upCard = "3C",
                                     .stock = "QSKD7SJC9SJD3S5D4S"};
    m_player.Join(twoRounds,
                  {.firstMover = West,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}, slowWin}});
    m_game.Wait("GoingOut/Title", "Hunt", 60);
    m_game.Wait("LoserCards/Count/Points", "76");
    m_game.Wait("LoserCards/Result", "+126");
    m_game.Wait("Table/Opponent/Plate/Points", "126 points");
    m_game.Screenshot("lost");

    m_player.WaitForNextRound();
    while (m_player.WaitForTurn() == Turn::Draw)
        m_player.DrawAndDiscard();
    m_game.Wait("GoingOut/Title", "Last card");
    m_game.Run(0.5);
    m_game.Screenshot("last-card");
    m_game.Wait("LoserCards/Result", "+101");
    AwaitOutcome(m_game, MatchResult::Outcome::Lose);
}

// A server may send the table's state while it still deals.
TEST_F(Rummy51, TheLosersCardsAreGoneWhenTheTableIsFetchedDuringTheNextDeal)
{
    StartInLobby();
    m_player.Join(twoRounds,
                  {.firstMover = West,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    m_game.Wait("LoserCards/Result", 60);
    // Sets the phase in the table's state from 2 back to 0. The search starts at the first ",N,",
    // because a ",2," could also stand in an earlier field.
    const auto isDealing = [](std::string table) {
        const size_t phase = table.find(",2,", table.find(",N,"));
        return table.replace(phase, 3, ",0,");
    };
    m_server.Inject({.where = ">C8", .change = isDealing});
    // The sleep outlasts the pause between the rounds, so the client wakes up to a new deal.
    m_game.Sleep(20);
    m_player.WaitForTurn();
    EXPECT_FALSE(m_game.IsVisible("LoserCards/Frame"));
}

TEST_F(Rummy51, APopupDoesNotHideTheEndOfTheRound)
{
    StartInLobby();
    m_player.Join(twoRounds,
                  {.firstMover = North,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "4S3H"}}});
    m_player.DrawAndDiscard();
    // The popup is open while the opponent draws 3H and hunts, and the end of the round has to
    // close it.
    m_game.Click("RulesButton");
    m_game.Wait("GoingOut/Title", "Hunt", 60);
    EXPECT_FALSE(m_game.IsVisible("GameRulesPopup"));
}

TEST_F(Rummy51, TheLastThirdOfATurnIsCountedDown)
{
    StartInLobby();
    m_player.Join(twoRounds, {.firstMover = North, .deals = {{.north = scattered}}});
    m_player.WaitForTurn();
    m_game.Wait("Dial/TurnSeconds", "6", 30);
    // Counting from 6 to 1 takes five seconds, so this limit leaves one to spare.
    m_game.Wait("Dial/TurnSeconds", "1", 6);
}

TEST_F(Rummy51, TheLastRoundsResultCanBeReadBeforeTheMatchEnds)
{
    StartInLobby();
    m_player.Join(oneRound,
                  {.firstMover = West,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    m_game.Wait("LoserCards/Result", "+126", 60);
    // The results of the match have to wait while the round's result is on show.
    EXPECT_FALSE(m_game.IsVisible("Results"));
    AwaitOutcome(m_game, MatchResult::Outcome::Lose);
}

TEST_F(Rummy51, AMatchWhoseLastMessageIsWrongEndsAllTheSame)
{
    StartInLobby();
    m_game.IgnoreErrors("a message has no field");
    // Cuts off the last field and closes the braces again, so "...,1,126}}" becomes "...,1}}". The
    // client reports the missing field and must end the match nevertheless.
    const auto dropScore = [](std::string end) { return end.replace(end.rfind(','), end.npos, "}}"); };
    m_game.Server().Inject({.where = ">C5", .change = dropScore});
    m_player.Join(oneRound,
                  {.firstMover = West,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    AwaitOutcome(m_game, MatchResult::Outcome::Lose);
}

class Rummy51Match : public Rummy51, public testing::WithParamInterface<server::Seat> {};

TEST_P(Rummy51Match, IsPlayedToItsEnd)
{
    StartInLobby();
    // The seat also picks the table, so the two runs cover both seats and two lengths of a match.
    m_player.Join(GetParam() == West ? twoRounds : threeRounds, {.seat = GetParam()});
    m_player.PlayMatch();
    const server::MatchState match = m_player.Match();
    const bool won = match.winner == GetParam();
    AwaitOutcome(m_game, won ? MatchResult::Outcome::Win : MatchResult::Outcome::Lose);

    m_game.WaitUntil([&] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    m_game.Run(1);
    m_game.Screenshot("results");
    EXPECT_EQ(m_game.Text("Results/Outcome"), won ? "You won!" : "Not this time");
    // The player's own score stands first, whichever seat is played.
    EXPECT_EQ(m_game.Text("Results/Score"),
              Format("{0} : {1}", match.scores[GetParam()], match.scores[Other(GetParam())]));
    const std::string coins = wording::Amount(Account().coins);
    EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), coins);
    m_game.Click("Controls/Lobby");
    m_game.WaitGone("Results");
    m_game.Wait("Lobby Canvas/CoinBox/CoinsText", coins);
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
    // The opponent lays four runs, and the player opens with one that counts 51. The fours and
    // eights then lengthen three of the opponent's runs to five cards, and 6H frees the joker from
    // W2.
    m_player.Join(twoRounds, {.firstMover = West,
                              .deals = {{.west = "5S6S7S5H*J7H5D6D7D5C6C7C2H",
                                         .north = "0SJSQSKSAS4S8S4H8H4D8D6H2C",
                                         .upCard = "2D",
                                         .stock = "KD9CQDJD"}},
                              .botMoves = {"{{1}}", "{{4,5S6S7S}}", "{{4,5H*J7H}}", "{{4,5D6D7D}}",
                                           "{{4,5C6C7C}}", "{{3,KD}}", "{{8}}"}});
    m_player.Draw();
    m_player.WaitForTurn();
    m_game.Screenshot("fourteen");
    m_player.Lay("0SJSQSKSAS");
    for (const auto& [suit, meld] : {std::pair{"S", "W1"}, {"H", "W2"}, {"D", "W3"}}) {
        m_player.Put(std::string("4") + suit, meld, Slot::LEFT);
        m_player.Put(std::string("8") + suit, meld, Slot::Right);
    }
    m_player.Put("6H", "W2", Slot::TakeJoker);
    m_player.WaitForTurn();
    m_game.Press(m_player.PointOn("*J"));
    // The point lies to the left of the meld's middle, so the joker lands before 5C.
    m_game.MoveTo(Screen::FromWorld(m_player.MeldView("W4")->Object()->ToWorld({-90, -40})));
    m_game.Run(0.6);
    m_game.Screenshot("fullest");
    // The joker fits at both ends of the opponent's four runs, but just to the left of 0SJSQSKSAS,
    // which ends with the ace: 4 * 2 + 1 = 9.
    EXPECT_EQ(Rummy51MeldManager::Instance()->GetAllHighlights().size(), 9u);
    m_game.Release();
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Melds(), "0SJSQSKSAS | 4S5S6S7S8S 4H5H6H7H8H 4D5D6D7D8D *J5C6C7C");
}

INSTANTIATE_TEST_SUITE_P(Rummy51, Rummy51Window, testing::Values(1600, 1200),
                         testing::PrintToStringParamName());

// --- interruptions

enum class Interruption { LostConnection, Sleep, Restart };
// The tests take the end of their names from these.
ENUM_NAMES(Interruption, LostConnection, Sleep, Restart)

class Rummy51Interrupted : public Rummy51, public testing::WithParamInterface<Interruption> {
protected:
    // After a lost connection or a restart, this returns when the table is back. After a sleep it
    // returns at once, so the callers wait for what they need next. A restarted client has nothing
    // of the turn in its memory.
    void Interrupt()
    {
        if (GetParam() == Interruption::LostConnection) {
            m_game.IgnoreErrors("Cannot send to socket");
            m_server.DropConnections();
            m_game.Wait("DisconnectedPopup");
            m_game.WaitGone("DisconnectedPopup");
        } else if (GetParam() == Interruption::Sleep) {
            m_game.Sleep(4);
        } else {
            m_game.Restart(Exit::Kill);
            m_game.Wait("Table/Header");
        }
    }
};

TEST_P(Rummy51Interrupted, InATurnWithMeldsLaid)
{
    StartInLobby();
    m_player.Join(twoRounds, opponentOpens);
    Open(m_player);
    m_player.Put("7S", "W1", Slot::LEFT);
    // The interruption meets a selected card, which must not disturb the Put that follows.
    m_player.Select("QS");
    Interrupt();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    m_game.Screenshot("back");
    m_player.Put("QS", "W1", Slot::Right);
    // Undo must also reach the melds that were laid before the interruption.
    m_player.Undo();
    m_player.Lay("0HJHQH");
    m_player.Lay("ACADAH");
    m_player.Discard("5C");

    // The contract of an earlier turn still counts.
    Interrupt();
    m_player.Draw();
    // This is allowed at once because the player has opened before; otherwise the own melds would
    // have to come first.
    m_player.Put("7S", "W1", Slot::LEFT);
    m_player.WaitForTurn();
    EXPECT_FALSE(m_game.IsVisible("Contract"));
}

TEST_P(Rummy51Interrupted, WhileGoingOutAndBetweenRounds)
{
    StartInLobby();
    m_player.Join(twoRounds, playerHunts);
    m_player.Draw();
    m_game.Click("HuntButton");
    m_game.Wait("GoingOut/Title");
    Interrupt();
    // The count runs up to 76, so a number that begins with 1 is seen while it is still running.
    m_game.Wait("LoserCards/Count/Points", "1*");
    Interrupt();
    m_game.Wait("Countdown");
    m_game.Screenshot("between");
    m_player.WaitForNextRound();
    m_player.PlayMove();
    m_player.WaitForTurn();
}

// The second meld's answer is lost with the connection.
TEST_P(Rummy51Interrupted, DuringAHunt)
{
    StartInLobby();
    m_player.Join(oneRound, playerHunts);
    m_player.Draw();
    m_player.WaitForTurn();
    int answers = 0;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        // No copies means that the message is dropped. Other messages fail the first condition and
        // are not counted, so the first meld is answered and the second is not.
        return where == ">C4" && ++answers >= 2 ? std::optional(server::Fault{.copies = 0}) : std::nullopt;
    });
    m_game.Click("HuntButton");
    m_game.WaitUntil([&] { return answers == 2; }, "the second meld");
    // The policy has to go before the interruption, or the moves after it would stay unanswered
    // too.
    m_server.SetFaultPolicy({});
    Interrupt();
    m_game.Wait("GoingOut/Title", "Hunt");
    AwaitOutcome(m_game, MatchResult::Outcome::Win);
}

TEST_F(Rummy51, ALastCardThatTheServerHasMiscountedComesBackAndGoesOut)
{
    StartInLobby();
    m_player.Join(oneRound, playerHunts);
    m_player.Draw();
    for (const char* meld : {"0HJHQHKH", "ACADAS", "9C9D9S"})
        m_player.Lay(meld);
    m_player.WaitForTurn();
    // Turns the count at the end of the answer from one card into none. It is injected after three
    // melds, because the answer to the fourth is the one that tells of a single card.
    const auto leaveNoCard = [](std::string answer) { return answer.replace(answer.rfind(",1}"), 3, ",0}"); };
    m_server.Inject({.where = ">C4", .change = leaveNoCard});
    m_server.Inject({.where = "C8", .delay = 4s}); // the table, which the client fetches then
    m_player.Lay("5S6S7S");
    AwaitOutcome(m_game, MatchResult::Outcome::Win);
}

TEST_P(Rummy51Interrupted, AMatchThatEndedMeanwhileEndsOnTheScreen)
{
    StartInLobby();
    m_player.Join(oneRound,
                  {.firstMover = West,
                   .deals = {{.west = hunting, .north = scattered, .upCard = "3C", .stock = "3H"}}});
    // The opponent has drawn the card it needs, so its hunt follows directly.
    m_game.WaitUntil([&] { return m_player.Match().round.turn.hasDrawn; }, "the opponent's draw");
    // The opponent wins within these 15 s, so the match is over when the request for the table
    // gets through.
    m_server.Inject({.where = "C8", .delay = 15s});
    Interrupt();
    AwaitOutcome(m_game, MatchResult::Outcome::Lose);
    m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results", 60);
    // This is longer than the delay above, so a late answer would have arrived by now and could
    // have brought the table back.
    m_game.Run(25);

    // After that, nothing leads back to the table.
    m_game.Restart(Exit::Kill);
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(IsAtTable());
}

INSTANTIATE_TEST_SUITE_P(Rummy51, Rummy51Interrupted,
                         testing::Values(Interruption::LostConnection, Interruption::Sleep,
                                         Interruption::Restart),
                         [](const auto& info) { return engine::NameOf(info.param); });

}
