// The cards at the gin table: every move and gesture, and the end of a round.
#include "support/GinPlayer.h"
#include "support/LeaveOut.h"

#include "cardGames/table/MarkedCards.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Random.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Theme.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/DeadwoodView.h"
#include "rummy/table/gin/MeldView.h"

namespace {

using namespace rummy;
using server::North;
using server::West;

// The table number that most tests here hand to Join. The list of whole matches at the end uses
// the same 7 under the name ByPoints.
constexpr int toFiftyPoints = 7;

// With the seven of spades, north can knock with 5. West then lays off its five and six of spades.
const std::string closeHand = "2S3S4SKHKDKC7D7H5C9H";
const std::string layOffHand = "8D8H8S2D3D4D5S6SJDQH";

// North knocks with 5, and the player keeps one point after laying off.
const server::MatchSetup undercutByPlayer{
    .seat = West,
    .firstMover = North,
    .deals = {{.west = "8D8H8S2D3D4D5S6SASAH", .north = closeHand, .upCard = "7S"}},
    .botMoves = {"{{2}}", "{{6,5C},{4,2S3S4S},{4,KHKDKC},{4,7D7H7S},{3,9H}}"}};

// The queen of clubs is the first card the player draws. It fits no meld of closeHand, so the
// tests that use this setup can rely on a hand that still has to discard.
const server::MatchSetup northDrawsTheQueen{
    .firstMover = North, .deals = {{.north = closeHand, .stock = "QC"}}, .botMoves = {"{{0}}"}};

// The melds of one player's row from left to right, and then the deadwood: "2S3S4S KHKDKC | 5C".
std::string Row(const std::string& player)
{
    // Cards are sorted by their x position on the table and not by their order in the view, so the
    // string shows what a player would see. A card that belongs to the right meld but lies in the
    // wrong place changes the result.
    const auto text = [](CardViews cards) {
        std::ranges::sort(cards, {}, [](const auto& card) { return card->Object()->Position().x; });
        std::string codes;
        for (const auto& card : cards)
            codes += card->cardModel.ToString();
        return codes;
    };
    // Both rows hang below one "Melds" object, each under its player's name, and the deadwood is a
    // separate view named after the player, such as "OpponentDeadwood". A row without melds or
    // deadwood comes out as "| ", which the tests compare against after a new deal.
    const auto melds = TableViews::Animation()->Need("Melds");
    std::string row;
    // Each meld is put in front of the text so far, because the children are stored from right to
    // left. Appending instead would turn "2D3D4D 8D8H8S" into "8D8H8S 2D3D4D".
    for (const auto& meld : melds->Need(player)->Children())
        row = text(CardsUnder(*meld)) + " " + row;
    return row + "| " + text(melds->Need<DeadwoodView>(player + "Deadwood")->Cards());
}

TEST_F(Gin, EveryMoveOfARoundEndsInAKnockWithLayOffs)
{
    StartInLobby();
    // The stock is listed in the order of drawing and both sides share it. The player gets QC, the
    // opponent 0H, which its scripted move then names, and the player gets 0C, which is discarded
    // by name below. Adding or removing a draw shifts every later card.
    m_player.Join(toFiftyPoints,
                  {.firstMover = North,
                   .deals = {{.west = layOffHand, .north = closeHand, .upCard = "8C", .stock = "QC0H0C6CJC"}},
                   .botMoves = {"{{0}}", "{{1}}", "{{3,0H}}", "{{8}}", "{{2}}", "{{3,JD}}"}});
    m_player.WaitForTurn();
    m_game.Screenshot("pass");
    m_player.Pass();
    m_player.DrawAndDiscard();
    m_player.Draw(By::Drag);
    m_player.Discard("0C", By::Tap);
    m_player.TakeFromPile();
    m_player.Discard("9H");
    m_player.PlayRound();
}

TEST_F(Gin, AServerMayHideTheStockUntilTheDraw)
{
    // The policy is set before the lobby starts, so it already applies when the match is joined.
    // The draws below then have to end with the right cards, QC by the default gesture and 0C by a
    // drag, although the top of the stock was left out beforehand.
    m_server.SetFaultPolicy(LeaveOutTopOfStock);
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North,
                                  .deals = {{.north = closeHand, .upCard = "8C", .stock = "QC0H0C"}},
                                  .botMoves = {"{{0}}", "{{1}}", "{{3,0H}}"}});
    m_player.Pass();
    m_player.Draw();
    m_player.Discard("QC");
    m_player.Draw(By::Drag);
    m_player.Discard("0C");
}

TEST_F(Gin, AKnockLaysBothHandsOpenAndTheOpponentLaysOff)
{
    StartInLobby();
    m_player.Join(toFiftyPoints,
                  {.firstMover = North, .deals = {{.west = layOffHand, .north = closeHand, .upCard = "7S"}}});
    m_player.TakeFromPile(By::Drag);
    m_player.Sort();
    // Taking 7S completes the three sevens beside 2S3S4S and the kings. That leaves 5C and 9H, and
    // with 9H as the discard the knock counts 5.
    m_game.Wait("PassKnock", "with 5");
    m_game.Screenshot("turn");
    m_player.Knock();

    m_game.Wait("Knock/Title");
    Save("knock", 0.6);
    m_game.Wait("OverlayEndRound");
    // The row of the knocker also holds what the opponent laid off: 5S and 6S have joined 2S3S4S.
    // They are therefore missing from the opponent's row, whose deadwood is QH and JD, 10 + 10 =
    // 20.
    EXPECT_EQ(Row("Player"), "2S3S4S5S6S 7D7H7S KCKDKH | 5C");
    EXPECT_EQ(Row("Opponent"), "2D3D4D 8D8H8S | QHJD");
    EXPECT_EQ(m_game.Text("OpponentDeadwood/Caption"), "Deadwood 20");
    m_game.WaitGone("OverlayEndRound");
    m_game.Screenshot("melds");

    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    // The opponent's 20 less the knocker's 5 gives 15. The empty rows checked next show that the
    // melds of the last round were cleared before the new turn began.
    EXPECT_EQ(m_player.Match().scores[North], 15);
    EXPECT_EQ(Row("Player") + Row("Opponent"), "| | ");
}

TEST_F(Gin, ThePlayerLaysOffAndUndercuts)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, undercutByPlayer);
    m_game.Wait("OverlayEndRound");
    // The player sits at West here, so "Opponent" is the knocking North. AS, 5S and 6S were laid
    // off at both ends of 2S3S4S, which leaves the player only AH, 1 point against 5.
    EXPECT_EQ(Row("Opponent"), "AS2S3S4S5S6S KHKDKC 7D7H7S | 5C");
    EXPECT_EQ(Row("Player"), "2D3D4D 8D8H8S | AH");
    m_game.Wait("Countdown", "Next round in");
    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    // The difference in deadwood is 5 - 1 = 4, and 25 more come for the undercut.
    EXPECT_EQ(m_player.Match().scores[West], 4 + 25);
}

TEST_F(Gin, TheFirstUndercutIsExplainedToANewPlayer)
{
    // The number of games played is what makes this player new: with 12 the board shows its
    // explanation. The bonus has to stay hidden until the click on the explanation lets the board
    // go on to the total, 4 + 25 = 29.
    StartInLobby({.games = 12});
    m_player.Join(toFiftyPoints, undercutByPlayer);
    m_game.Wait("OverlayEndRound/Board/Explanation");
    m_game.Run(1);
    m_game.Screenshot("explanation");
    EXPECT_FALSE(m_game.IsVisible("OverlayEndRound/Board/Bonus"));
    m_game.Click("OverlayEndRound/Board/Explanation");
    m_game.Wait("OverlayEndRound/Board/Total", "+29");
    EXPECT_FALSE(m_game.IsVisible("OverlayEndRound/Board/Explanation"));
    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    EXPECT_EQ(m_player.Match().scores[West], 4 + 25);
}

TEST_F(Gin, AnExplanationThatIsNotClickedAwayLeavesTimeForTheWinner)
{
    StartInLobby({.games = 12});
    m_player.Join(toFiftyPoints, undercutByPlayer);
    m_game.Wait("OverlayEndRound/Board/Explanation");
    // Nothing clicks the explanation here, so the board has to move on by itself. The extra Run
    // then checks that the winner's line stays up for a while and doesn't just flash by before the
    // board closes.
    m_game.Wait("OverlayEndRound/Board/Winner", "You win the round", 7);
    m_game.Run(1);
    m_game.Screenshot("explained");
    EXPECT_TRUE(m_game.IsVisible("OverlayEndRound/Board/Winner"));
}

TEST_F(Gin, TheResultsFollowALongLastHand)
{
    constexpr int oneRound = 110;
    StartInLobby({.games = 3});
    // Only West's hand is replaced in the copy, so North's cards and its scripted knock still
    // match. Five cards can be laid off: AS, 5S and 6S on the spades, KS on the kings and 7C on
    // the sevens. AH and 2C remain, 3 points against 5, so it is still an undercut and the
    // explanation still appears.
    server::MatchSetup manyLayOffs = undercutByPlayer;
    manyLayOffs.deals[0].west = "2D3D4D5S6SASKS7CAH2C";
    m_player.Join(oneRound, manyLayOffs);
    m_game.Wait("OverlayEndRound/Board/Explanation");
    m_game.Wait("Results");
    m_game.Wait("Controls/Lobby", 60);
}

TEST_F(Gin, ADrawnCardLiesAtTheRightAndTheKnockIsOfferedAtOnce)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North,
                                  .deals = {{.west = layOffHand, .north = closeHand, .stock = "7S"}},
                                  .botMoves = {"{{0}}"}});
    m_player.Pass();
    // The hand is copied before the draw, since the later comparison needs the old order with 7S
    // added at its end. A hand that sorts the new card in at once would fail there.
    CardsList hand = m_player.Hand();
    m_player.Draw();
    // There is no wait for the turn and no sorting before this line, and the short limit makes
    // sure the button comes with the draw. The 5 already assumes that 9H will be the discard.
    m_game.Wait("PassKnock", "with 5", 0.5);
    EXPECT_EQ(m_game.Text("Player/Deadwood/Points"), "5/10");
    EXPECT_EQ(m_player.Hand(), hand += CardsList("7S"));
    m_game.Screenshot("drawn");
    m_player.Knock();
    m_game.Wait("OverlayEndRound");
    EXPECT_EQ(Row("Player"), "2S3S4S5S6S 7D7H7S KCKDKH | 5C");
}

TEST_F(Gin, GinLeavesNoDeadwoodAndAllowsNoLayOffs)
{
    StartInLobby();
    // With 7S North has AS2S3S4S, three kings and three sevens, and discards 9H. West holds 5S, 6S
    // and KS, which would all fit those melds after an ordinary knock, so the test would notice a
    // lay-off.
    m_player.Join(
        toFiftyPoints,
        {.firstMover = North,
         .deals = {{.west = "8D9D5S6SJDQHKS2C4H9C", .north = "2S3S4SASKHKDKC7D7H9H", .upCard = "7S"}}});
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    m_player.Sort();
    m_game.Wait("PassKnock", "Gin");
    m_player.Knock();
    m_game.Wait("OverlayEndRound");
    EXPECT_TRUE(Row("Player").ends_with("| "));
    // Ten cards of two characters each make 20. A meld would add a space and a card laid off would
    // take two characters away, so this one number shows that all ten cards still lie in the
    // deadwood.
    EXPECT_EQ(Row("Opponent").size(), std::string("| ").size() + 20);
    m_game.Screenshot("gin");
}

TEST_F(Gin, TheStockRunsOutAndTheRoundIsDealtAgain)
{
    StartInLobby();
    // The script has to hold enough moves for the opponent to last until the stock is used up. The
    // player's side is a loop that draws and discards for as long as WaitForTurn reports a draw,
    // so it ends with the round and not after a fixed number of turns.
    server::MatchSetup setup{.firstMover = North, .botMoves = {"{{0}}"}};
    for (int turn = 0; turn < 14; ++turn)
        setup.botMoves.insert(setup.botMoves.end(), {"{{8}}"});
    m_player.Join(toFiftyPoints, setup);
    m_player.Pass();
    while (m_player.WaitForTurn() == Turn::Draw)
        m_player.DrawAndDiscard();
    // The result must exist, as value() throws without one, but it names no winner: nobody scores
    // in this round.
    EXPECT_FALSE(m_player.Match().round.result.value().winner);
    m_player.WaitForNextRound();
    m_player.WaitForTurn();
    // Ten cards for each player and the open card leave 52 - 21 = 31 in a fresh stock. The limit
    // of 30 leaves room for one card drawn before the player's turn.
    EXPECT_GE(m_player.Stock(), 30);
}

TEST_F(Gin, WrongMovesAreExplainedAndChangeNothing)
{
    StartInLobby();
    m_player.Join(
        toFiftyPoints,
        {.firstMover = North, .deals = {{.north = closeHand, .upCard = "8C"}}, .botMoves = {"{{0}}"}});
    const auto refused = [&](Vector2 point, const std::string& text) {
        m_game.Press(point);
        m_game.Release();
        m_game.Wait("Toast", text, 1);
    };
    // The old toast has to be gone before the next wrong move, or the next Wait could run into it.
    // Waiting for the turn as well means that the following press meets a settled table.
    const auto waitForQuiet = [&] {
        m_game.WaitGone("Toast");
        m_game.Run(2);
        m_player.WaitForTurn();
    };
    m_player.WaitForTurn();
    refused(m_player.StockPoint(), "Take the open card, or pass");
    waitForQuiet();
    m_player.Pass();
    // This press comes straight after the pass, without waiting for the turn, because the message
    // belongs to the moment when the opponent is still to move.
    refused(m_player.PilePoint(), "It's almost your turn");
    waitForQuiet();
    refused(m_player.PilePoint(), "Draw a card from the stock");
    waitForQuiet();

    // Before the draw no card can be discarded, by either gesture.
    m_game.DoubleClick("Hand/Card 9H");
    m_game.Drag("Hand/Card 9H", "Centre/Pile");
    m_game.Wait("Toast", "Take a card from the stock or the pile first", 1);
    waitForQuiet();
    // The turn is still a draw, so neither the double-click nor the drag onto the pile has moved
    // the game on.
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Draw);

    m_player.Draw();
    m_player.WaitForTurn();
    refused(m_player.StockPoint(), "Discard a card first");
    waitForQuiet();
    refused(m_player.PilePoint(), "Drag a card here, or double-click it");
    waitForQuiet();
}

TEST_F(Gin, ASlowDoubleClickDiscards)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand}}});
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    const Card card = m_player.Hand().front();
    const Vector2 point = m_player.PointOn(card.ToString());
    // Each click is held for 0.25 and followed by a pause of 0.15, so the second press comes 0.4
    // after the first. The point is taken once beforehand, so both clicks hit the same spot even
    // if the card moves in between.
    for (int click = 0; click < 2; ++click) {
        m_game.Press(point);
        m_game.Run(0.25);
        m_game.Release();
        m_game.Run(0.15);
    }
    m_game.Run(0.5);
    EXPECT_EQ(m_player.Pile().back(), card);
}

TEST_F(Gin, TheFanClosesAfterADiscardWithoutATwitch)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand}}});
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    m_game.Run(1);
    const Vector2 point = m_player.PointOn(m_player.Hand().front().ToString());
    const auto neighbour = TableViews::Hand()->Cards()[1]->Object();
    const float start = neighbour->Position().x;
    float before = start;
    float way = 0;
    // Adds up every step the neighbour makes along x, whatever its direction. The sum equals the
    // distance between start and end only if the card never turns back: 12 forward and 3 back
    // would give 15 against 9. It is called after each press and release too, so that a twitch
    // during the clicks counts.
    const auto follow = [&] {
        way += std::abs(neighbour->Position().x - before);
        before = neighbour->Position().x;
    };
    for (int click = 0; click < 2; ++click) {
        m_game.Press(point);
        follow();
        m_game.Release();
        follow();
    }
    for (int frame = 0; frame < 30; ++frame) {
        m_game.Run(Clock::step);
        follow();
    }
    // Without this check a card that never moved would pass the next line with 0 on both sides.
    EXPECT_GT(way, 10);
    EXPECT_NEAR(way, std::abs(before - start), 0.1) << "it went back and forth";
}

TEST_F(Gin, TheFanMakesRoomForADraggedCardAndKeepsTheNewOrder)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand}}});
    m_player.WaitForTurn();
    CardsList expected = m_player.Hand();
    // A copy of the list, so that each index keeps meaning the same card while the hand is
    // reordered. That is why cards[1] below is still the dragged card after it has gone to the
    // sixth place.
    const CardViews cards = TableViews::Hand()->Cards();
    const Vector3 sixth = cards[5]->Object()->Position();
    const Vector3 seventh = cards[6]->Object()->Position();
    EXPECT_TRUE(cards[0]->MeldIndication());

    m_game.Press(m_player.PointOn(expected[1].ToString()));
    m_game.MoveTo(m_player.PointOn(expected[5].ToString()) + Vector2{20, 60});
    m_game.Run(0.5);
    m_game.Screenshot("drag");
    // While the card is held over the gap, the neighbour on its right is lifted and the one on its
    // left has moved over to fill the place that was left behind.
    EXPECT_NEAR(cards[6]->Object()->Position().y - seventh.y, BaseHandView::neighborsExtraHeight, 1);
    EXPECT_LT(cards[5]->Object()->Position().x, sixth.x - 100);
    m_game.Release();
    m_game.Run(0.3);

    // The second card goes to the sixth place and the four between move one to the left: A B C D E
    // F G becomes A C D E F B G. In closeHand this pulls 3S out of 2S3S4S, so the first card loses
    // its meld indication.
    std::rotate(expected.begin() + 1, expected.begin() + 2, expected.begin() + 6);
    EXPECT_EQ(m_player.Hand(), expected);
    EXPECT_LT((cards[1]->Object()->Position() - sixth).Length(), 0.01);
    EXPECT_FALSE(cards[0]->MeldIndication());
}

TEST_F(Gin, AQuickPlayerLosesNoGestureAndDoublesNone)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, northDrawsTheQueen);
    m_player.Pass();
    m_player.WaitForTurn();
    const auto tap = [&](Vector2 point) {
        m_game.Press(point);
        m_game.Release();
    };
    // Three taps may draw only one card. The stock count further down proves it: 31 cards are left
    // after the deal, and 30 after a single draw.
    for (int taps = 0; taps < 3; ++taps)
        tap(m_player.StockPoint());

    // The drag begins while the drawn card still flies.
    const Vector2 grip = m_player.PointOn("5C");
    m_game.Press(grip);
    // The way to the pile is cut into 40 small moves, so the hand keeps changing under the drag
    // while the drawn card arrives. The grip point was read before that and is not updated.
    for (int step = 1; step <= 40; ++step)
        m_game.MoveTo(grip + (m_player.PilePoint() - grip) * (float(step) / 40));
    m_game.Release();
    m_game.Run(0.5);
    EXPECT_EQ(m_player.Pile().back(), Card("5C"));
    EXPECT_EQ(m_player.Stock(), 30);

    // Quick taps on two different cards are no double tap.
    m_player.Draw();
    m_player.WaitForTurn();
    tap(m_player.PointOn("9H"));
    tap(m_player.PointOn("QC"));
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Gin, NoNoticeAsksForADrawThatOnlyTheServerHasToConfirm)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, northDrawsTheQueen);
    m_player.Pass();
    m_player.WaitForTurn();
    m_game.Wait("Notice/Line", "Your turn: draw a card");
    // The delay of three seconds has to be injected before the tap. The old notice must then go
    // within the limit of 1, so the client can't be waiting for the delayed message to take it
    // away.
    m_server.Inject({.where = ">C4", .delay = std::chrono::seconds(3)});
    m_player.Tap(m_player.StockPoint());
    m_game.WaitGone("Notice/Line", 1);
    m_game.Wait("Notice/Line", "Your turn: discard a card");
}

TEST_F(Gin, AGestureWaitsForTheOpponentsCardToLand)
{
    StartInLobby();
    m_player.Join(toFiftyPoints,
                  {.firstMover = North, .deals = {{.north = closeHand}}, .botMoves = {"{{0}}"}});
    m_player.Pass();
    for (const By by : {By::Tap, By::Drag}) {
        m_player.DrawAndDiscard();
        // The wait ends at the narrow moment when the turn is already the player's but the
        // opponent's discard is still flying. A press at any other time would not test anything
        // new.
        m_game.WaitUntil(
            [] {
                const auto table = TableViews::Animation();
                return table->IsIn(RummyGameState::PlayerTurnDraw) &&
                       table->shuffleView->IsOpponentDiscarding();
            },
            "the opponent's card in the air");
        m_game.Press(m_player.StockPoint());
        // The pointer moves 6 further with each step, 59 * 6 = 354 in the end. The slow drag gives
        // the opponent's card time to land while the button is still down, whereas the tap is
        // pressed and released at once.
        if (by == By::Drag)
            for (int frame = 0; frame < 60; ++frame)
                m_game.MoveTo(m_player.StockPoint() - Vector2{0, 6 * float(frame)});
        m_game.Release();
        EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
        m_player.Discard(m_player.Hand().front().ToString());
        m_player.WaitForTurn();
    }
}

TEST_F(Gin, ClicksThatHurryTheDealPassNothing)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North});
    // The Pass button appears between the stock and the pile, so a player who clicks here to hurry
    // the deal is already pointing at it. The distance check further down keeps this true if the
    // layout changes.
    const Vector2 middle = (m_player.StockPoint() + m_player.PilePoint()) * 0.5F;
    const auto clickFor = [&](int clicks) {
        for (int click = 0; click < clicks; ++click) {
            m_game.Press(middle);
            m_game.Release();
            m_game.Run(0.3);
        }
    };
    while (!m_game.IsVisible("PassKnock/[Pass]"))
        clickFor(1);
    // These clicks follow each other every 0.3 and must be ignored although the button is already
    // there. Only after the additional pause of 0.5 does one click count as a pass.
    clickFor(7);
    EXPECT_EQ(m_player.WaitForTurn(), Turn::PassOrTake);
    EXPECT_LT((m_game.PointOn("PassKnock/[Pass]") - middle).Length(), 50);
    m_game.Run(0.5);
    clickFor(1);
    EXPECT_FALSE(m_game.IsVisible("PassKnock/[Pass]"));
}

TEST_F(Gin, ACardIsSortedNearTheHandAndDiscardedBeyondIt)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand, .upCard = "8C"}}});
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    // The points are read anew for each drag, since the first one moves 2S to another place in the
    // hand. Both drags go sideways to KD, and only the heights decide between sorting, which keeps
    // 11 cards, and discarding, which leaves 10.
    const auto drag = [&](float from, float to) {
        const float right = m_player.PointOn("KD").x;
        m_player.Drag({m_player.PointOn("2S").x, from}, {right, to});
        m_game.Run(1);
    };
    drag(320, 410);
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
    EXPECT_EQ(m_player.Hand().size(), 11u);
    drag(70, 480);
    EXPECT_EQ(m_player.Hand().size(), 10u);
}

TEST_F(Gin, AClickThatHurriesTheDealTakesNoCard)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North});
    const auto click = [&] {
        m_game.Press(m_player.PilePoint());
        m_game.Release();
    };
    m_game.WaitUntil([] { return TableViews::Animation()->shuffleView->inDealAnimation; }, "the deal");
    click();
    // CurrentTurn is polled here so that the second click falls as early as possible in the turn.
    // That click must be ignored, as it may still be meant for the deal, and the third one, after
    // a pause, takes the card.
    m_game.WaitUntil([&] { return m_player.CurrentTurn() == Turn::PassOrTake; }, "the turn");
    click();
    m_game.Run(0.6);
    EXPECT_EQ(m_player.WaitForTurn(), Turn::PassOrTake);
    click();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Gin, ASlowClickTakesACardUnlessAPopupHasOpenedMeanwhile)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand, .upCard = "8C"}}});
    // Leaves the button pressed: each caller has to release it. This is what lets the second case
    // open a popup between the press and the release.
    const auto hold = [&](Vector2 point) {
        m_player.WaitForTurn();
        m_game.Press(point);
        m_game.Run(1);
    };
    hold(m_player.PilePoint());
    m_game.Release();
    ASSERT_EQ(m_player.WaitForTurn(), Turn::Discard);
    m_player.Discard("9H");

    hold(m_player.StockPoint());
    m_game.Key(Key::Back);
    m_game.Wait("QuestionPopup");
    // The release comes while the popup is open, so it must not count as a click on the stock. The
    // turn is still a draw once the popup has closed, and the next hold shows that the stock works
    // as before.
    m_game.Release();
    m_game.Click("QuestionPopup/[Stay]");
    m_game.WaitGone("QuestionPopup");
    ASSERT_EQ(m_player.WaitForTurn(), Turn::Draw);

    hold(m_player.StockPoint());
    m_game.Release();
    EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
}

TEST_F(Gin, NoCardJumpsFromTheDealToTheNextRound)
{
    StartInLobby();
    m_player.Join(toFiftyPoints,
                  {.firstMover = West, .deals = {{.west = closeHand, .north = layOffHand, .upCard = "7S"}}});
    std::map<const CardView*, std::pair<Ref<CardView>, Vector2>> seen;
    float longest = 0;
    // Compares each card's place on the screen with its place one frame earlier, and returns true
    // once the second round is dealt. Cards are matched by their view. For a view not seen in the
    // last frame, operator[] creates an entry with an empty Ref, so new cards are not compared.
    const auto watch = [&] {
        auto before = std::exchange(seen, {});
        for (const auto& card : TableViews::Screen()->Object()->GetAllBelow<CardView>()) {
            const Vector2 point = engine::Screen::FromWorld(card->Object()->Position());
            if (const auto& [same, last] = before[card.Get()]; same) {
                EXPECT_LT((point - last).Length(), 300)
                    << card->Object()->Name() << " under " << card->Object()->Parent()->Name();
                longest = std::max(longest, (point - last).Length());
            }
            seen[card.Get()] = {card, point};
        }
        return m_player.Match().roundNumber == 2 && TableViews::Hand()->NumOfCardsInHand() == 10;
    };
    for (int frame = 0; !watch(); ++frame) {
        ASSERT_LT(frame, 60 * 60) << "the second deal never came";
        m_game.Run(Clock::step);
    }
    // Guards against a pass without any comparison: some card must have been seen moving.
    EXPECT_GT(longest, 0);
}

TEST_F(Gin, APopupEndsADragAndCompletesADrawThatWasSeen)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .botMoves = {"{{0}}"}});
    // Starts a drag, opens a popup in the middle of it and releases only afterwards. The open card
    // stays on the pile and a card from the hand stays in the hand, but a draw from the stock is
    // completed, because the player has already seen that card.
    const auto interrupt = [&](Vector2 source) {
        m_player.WaitForTurn();
        m_game.Press(source);
        m_game.MoveTo(source + Vector2{0, 200});
        PopupManager::Instance()->ShowAutoMessagePopup("A message", 1, PopupManager::AddMode::ShowAndRemove);
        m_game.Run(0.5);
        m_game.Release();
        return m_player.WaitForTurn();
    };
    EXPECT_EQ(interrupt(m_player.PilePoint()), Turn::PassOrTake);
    m_player.Pass();
    EXPECT_EQ(interrupt(m_player.StockPoint()), Turn::Discard);
    EXPECT_EQ(interrupt(m_player.PointOn(m_player.Hand().front().ToString()) + Vector2{0, 100}),
              Turn::Discard);
}

TEST_F(Gin, ACardIsNotDiscardedByADragThatIsInterruptedOrLeavesTheWindow)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North});
    while (m_player.WaitForTurn() == Turn::PassOrTake)
        m_player.Pass();
    m_player.Draw();
    // Two ways to end a drag without a drop on the pile: a release outside the window, at a
    // negative y, and minimising the window with the button still down. Each starts with the card
    // over the pile, where an ordinary release would discard it.
    const std::function<void()> ends[] = {
        [this] {
            m_game.MoveTo({800, -60});
            m_game.Release();
        },
        [this] {
            m_game.Minimise();
            m_game.Run(1);
            m_game.Restore();
        },
    };
    for (const auto& end : ends) {
        const CardsList hand = m_player.Hand();
        const Vector2 card = m_player.PointOn(hand.front().ToString());
        m_game.Press(card);
        m_game.MoveTo(card + Vector2{0, 150});
        m_game.MoveTo(m_player.PilePoint());
        m_game.Run(0.3);
        end();
        m_game.Run(2);
        EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
        EXPECT_EQ(m_player.Hand().size(), hand.size());
    }
    m_player.Discard(m_player.Hand().front().ToString());
}

// The client counts from the end of the deal, and the server from its beginning.
TEST_F(Gin, TheFirstTurnEndsWhenItsClockSaysSo)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North});
    m_player.WaitForTurn();
    bool hasEnded = false;
    // Notes that the server has ended the turn and then drops the message by sending zero copies
    // of it. Everything else passes unchanged.
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (where != ">CM")
            return std::nullopt;
        hasEnded = true;
        return server::Fault{.copies = 0}; // The client has to know it by itself.
    });
    std::optional<double> shown, ended;
    constexpr double step = 0.1;
    for (double time = 0; time < 40 && !(shown && ended); time += step) {
        m_game.Run(step);
        if (!ended && hasEnded)
            ended = time;
        if (!shown && m_game.IsVisible("BankSeconds"))
            shown = time;
    }
    // The policy refers to hasEnded, a local variable, so it is removed before the ASSERT, which
    // would leave the function at once if it failed.
    m_server.SetFaultPolicy({});
    ASSERT_TRUE(shown && ended);
    EXPECT_NEAR(*shown, *ended, 1.5);
}

TEST_F(Gin, TheOpponentKnocksWhileThePlayerHoldsACard)
{
    StartInLobby();
    // The knock is worth 20 - 5 = 15, which takes the opponent from 45 to 60 and so past the fifty
    // points of this table. The player holds 2D in the air at that moment, and it still has to end
    // up in its meld.
    m_player.Join(toFiftyPoints, {.firstMover = West,
                                  .deals = {{.west = closeHand, .north = layOffHand, .upCard = "7S"}},
                                  .botMoves = {"{{2}}", "{{6,5C},{4,2S3S4S},{4,KHKDKC},{4,7D7H7S},{3,9H}}"},
                                  .scores = {45, 0}});
    m_game.Press(m_game.PointOn("Hand/Card 2D"));
    m_game.MoveTo(m_player.PilePoint());
    m_game.Wait("OverlayEndRound");
    m_game.MoveTo(m_player.StockPoint());
    m_game.Release();
    EXPECT_EQ(Row("Player"), "2D3D4D 8D8H8S | JDQH");
    // This knock ends the match, which clears the controls away as the end of any round does.
    EXPECT_FALSE(m_game.IsVisible("SortButton") || m_game.IsVisible("Table/Player/Deadwood"));
}

TEST_F(Gin, RandomGesturesNeverPutTheTableOutOfStep)
{
    StartInLobby();
    m_player.Join(130, {.firstMover = North});
    // The fixed seed gives the same gestures in every run, so a failure can be repeated. Changing
    // the order or number of calls to random changes all gestures that follow.
    engine::data::Random random(5);
    // Half of the points are exactly on the stock or the pile, where a gesture is most likely to
    // do something. The others are spread over two areas that overlap between 300 and 320.
    const auto anywhere = [&]() -> Vector2 {
        const Vector2 places[]{m_player.StockPoint(),
                               m_player.PilePoint(),
                               {random.Between(450, 1480), random.Between(60, 320)},
                               {random.Between(450, 1480), random.Between(300, 900)}};
        return places[random.Next(4)];
    };
    int turnsCompared = 0;
    for (int burst = 0; burst < 25 && !HasFailure(); ++burst) {
        const Turn turn = m_player.WaitForTurn();
        if (turn == Turn::MatchOver)
            break;
        if (turn == Turn::RoundOver)
            m_player.WaitForNextRound();
        else
            ++turnsCompared;
        for (int gesture = 0; gesture < 20; ++gesture) {
            const Vector2 start = anywhere();
            m_game.Press(start);
            const int moves = random.Next(4);
            for (int move = 0; move < moves; ++move)
                m_game.MoveTo(anywhere());
            m_game.Release();
            // A press without moves is repeated at the same point about half of the time, which
            // gives double-clicks among the single ones.
            if (moves == 0 && random.Next(2) == 0) {
                m_game.Press(start);
                m_game.Release();
            }
            m_game.Run(random.Between(0, 0.25F));
        }
    }
    // Makes sure that the gestures were checked against enough turns, in case the match ends
    // early.
    EXPECT_GT(turnsCompared, 10);
    EXPECT_EQ(m_game.Log().find("code=C8"), std::string::npos) << "the table had to be fetched again";
}

TEST_F(Gin, TheStepsOfARoundsEndPlayOneAtATimeAlsoWhenTheyComeLate)
{
    m_game.Start({.view = "GinTable"});
    const auto screen = TableView::Instance();
    std::string played;
    // The name is captured by value, because the event may run long after this call has returned,
    // while played has to be a reference to collect the letters.
    const auto add = [&](char name) { screen->AddAnimationEvent([&played, name] { played += name; }); };

    screen->ResetAnimationSequence();
    add('a');
    screen->AddDelayBetweenAnimationEvents(0.2);
    add('b');
    EXPECT_EQ(played, "");
    screen->PlayNextAnimationEvent();
    // The second call must not start anything, since a is still playing. Only AnimationEventDone
    // lets the queue go on, and then the delay of 0.2 holds b back: nothing at 0.15, but b has
    // played at 0.25.
    screen->PlayNextAnimationEvent();
    screen->AnimationEventDone("a");
    m_game.Run(0.15);
    EXPECT_EQ(played, "a");
    m_game.Run(0.1);
    EXPECT_EQ(played, "ab");

    screen->AnimationEventDone("b");
    // A report for an event that doesn't exist must do no harm. After it the queue counts as
    // ended, and c then plays as soon as it is added, without another call to
    // PlayNextAnimationEvent.
    screen->AnimationEventDone("nobody");
    EXPECT_TRUE(screen->DidAnimationQueueEnded());
    add('c');
    EXPECT_EQ(played, "abc");
}

// Marks every king.
class KingMarker final : public Owner, public CardMarker {
public:
    SpritePointer MarkOf(Card card) const override
    {
        return card.rank == Card::King ? ui::Theme::GetSprite("icon/star") : nullptr;
    }
    // Returns whole melds, not just their kings: one king is enough for all cards of a meld to
    // count as used.
    CardsList UsedIn(const std::vector<CardsList>& melds) override
    {
        CardsList used;
        for (const CardsList& meld : melds)
            if (std::ranges::count(meld, Card::King, &Card::rank) > 0)
                used += meld;
        return used;
    }
};

TEST_F(Gin, AFeaturesMarksShowOnItsCards)
{
    StartInLobby();
    m_player.Join(toFiftyPoints, {.firstMover = North, .deals = {{.north = closeHand, .upCard = "KS"}}});
    m_player.WaitForTurn();
    EXPECT_EQ(m_game.Count("Hand/Mark"), 0);
    {
        KingMarker marker;
        MarkedCards::Add(&marker);
        // Adding a marker doesn't redraw the cards by itself in this test, so the event is raised
        // for the views to ask again. The three kings in the hand and KS on the pile then get
        // their marks.
        MarkedCards::Changed.Raise();
        EXPECT_EQ(m_game.Count("Hand/Mark"), 3);
        EXPECT_TRUE(m_game.IsVisible("Pile/Shine/Mark")) << "above the open card";
        m_game.Screenshot("marks");
        // The meld uses up KH and KD, so only KC keeps its mark.
        TableViews::Hand()->UseMarkedCards({CardsList("KHKD")});
        m_game.Run(0.5);
        EXPECT_EQ(m_game.Count("Hand/Mark"), 1);
    }
    // The marker was destroyed at the end of the block without being removed by hand. Raising the
    // event again shows that its marks go with it.
    MarkedCards::Changed.Raise();
    EXPECT_EQ(m_game.Count("Hand/Mark"), 0);
}

struct WholeMatch {
    const char* name;
    int table;
    server::Seat seat;
    std::string sign{}; // on the cloth
};

class GinMatch : public Gin, public testing::WithParamInterface<WholeMatch> {};

TEST_P(GinMatch, IsPlayedToItsEnd)
{
    StartInLobby({.level = 60, .coins = 5'000'000});
    m_player.Join(GetParam().table, {.seat = GetParam().seat});
    m_player.WaitForTurn();
    m_game.Screenshot("table");
    // A table whose entry gives no sign expects none to be visible, so a sign that appears at the
    // wrong table fails as well.
    EXPECT_EQ(m_game.IsVisible("Centre/Sign") ? m_game.Text("Centre/Sign") : "", GetParam().sign);
    m_player.PlayMatch();
    EXPECT_TRUE(m_player.Match().winner);
    // The match already has its winner here, but the result for the ending may come later, so it
    // is waited for.
    m_game.WaitUntil([] { return MatchEnding::Instance()->Result().has_value(); }, "the result");
}

// The seats alternate from entry to entry, so whole matches are played from both sides. The name
// of each entry becomes the last part of the test's name and therefore has to be unique and free
// of spaces.
INSTANTIATE_TEST_SUITE_P(Gin, GinMatch,
                         testing::Values(WholeMatch{"ByPoints", 7, North}, WholeMatch{"ByRounds", 110, West},
                                         WholeMatch{"Turbo", 111, North},
                                         WholeMatch{"Go7", 113, West, "7 Go"},
                                         WholeMatch{"Oklahoma", 211, North, "Oklahoma"},
                                         WholeMatch{"Faceless", 311, West, "Faceless"},
                                         WholeMatch{"GinOnly", 411, North, "Gin Only"},
                                         WholeMatch{"Jokers", 512, West, "Jokers"},
                                         WholeMatch{"JokersGinOnly", 521, North, "Jokers Gin Only"}),
                         [](const auto& info) { return info.param.name; });

}
