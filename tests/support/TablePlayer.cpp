/*
 * Plays a table through the screen and compares what it shows with the server's match. A move
 * waits for its turn in Expect, makes a gesture and then waits for the server's answer.
 * CurrentTurn is the gate for this: it joins the server's state with the client's views and names
 * a turn to play only when both agree and nothing is in motion. PlayRound, PlayMatch and
 * PlayUntilTurn repeat PlayMove, which derived players can define for their game.
 */
#include "support/TablePlayer.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "rummy/match/GameController.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hud/PlayerView.h"

using namespace rummy;
using engine::Screen;

namespace {

constexpr double frame = Clock::step;
constexpr double cardsComeToRest = 0.3;
constexpr double longestWait = 120;

CardsList FacesOf(const CardViews& views)
{
    CardsList cards;
    for (const auto& view : views) {
        // A card counts as itself only if its picture matches its model. One that lies face down
        // or shows a wrong picture becomes an empty Card, which then differs from the server's.
        const bool showsIt =
            view->GetImage()->Sprite() == TableGraphicsLoader::Instance()->CardModelToSprite(view->cardModel);
        cards.push_back(showsIt ? view->cardModel : Card());
    }
    return cards;
}

std::string Sorted(CardsList cards)
{
    // Puts hands into a common order, as the player may arrange the cards differently from the
    // server.
    std::ranges::sort(cards, {}, &Card::GetHashCode);
    return cards.ToString();
}

}

void TablePlayer::Join(int table, const server::MatchSetup& setup)
{
    // Must come before the connection, so that the match is dealt by this setup.
    m_game.Server().PrepareMatch(setup);
    const auto offer = RummyModelManager::Instance()->GetSingleRummyMatch(std::to_string(table));
    if (!offer)
        throw app::DriverFailure(Format("the lobby has no table {0}", table));
    TableJoiner::Instance()->ConnectToTable(offer);
    m_game.WaitUntil([] { return TableViews::Screen() && !GameController::Instance()->GameEnded(); },
                     "the table");
}

// --- waiting

std::optional<TablePlayer::Turn> TablePlayer::CurrentTurn() const
{
    // The server is asked first, so the end of a round or match is reported even while cards still
    // move or a popup is open. A missing match counts as over.
    const auto match = m_game.Server().MatchOf(app::Driver::playerId);
    if (!match || match->winner)
        return Turn::MatchOver;
    if (match->round.phase == server::Phase::BetweenRounds)
        return Turn::RoundOver;

    // No value means that it is not the player's turn or that the table is still busy; callers ask
    // again later.
    const auto view = TableViews::Animation();
    if (!view || !view->GetTableModel() || GameController::Instance()->IsInReconnect() ||
        view->cardInTransit || view->shuffleView->IsOpponentDiscarding() ||
        PopupManager::Instance()->IsPopupShown() || match->round.toMove != OwnSeat() || IsTableBusy())
        return std::nullopt;
    switch (view->GetTableModel()->State()) {
    case RummyGameState::PlayerPass:
        return Turn::PassOrTake;
    case RummyGameState::PlayerTurnDraw:
        return Turn::Draw;
    case RummyGameState::PlayerTurnDiscard:
        return Turn::Discard;
    default:
        return std::nullopt;
    }
}

TablePlayer::Turn TablePlayer::WaitForTurn()
{
    std::optional<Turn> turn;
    while (!turn) {
        m_game.WaitUntil([this] { return CurrentTurn().has_value(); }, "the player's turn", longestWait);
        m_game.Run(cardsComeToRest);
        // Asked again after the pause, because a popup or an animation may have started meanwhile.
        // In that case the loop waits once more.
        turn = CurrentTurn();
    }
    // Turns in play are compared here, so tests that wait for a turn check the table as well.
    if (comparesWithServer && turn < Turn::RoundOver)
        ExpectScreenEqualsServer();
    return *turn;
}

void TablePlayer::WaitForNextRound()
{
    const auto isDealt = [this] {
        const auto view = TableViews::Animation();
        const auto table = view ? view->GetTableModel() : nullptr;
        // The server may be ahead of the screen, so the table must also show that it is somebody's
        // turn.
        return Match().round.phase != server::Phase::BetweenRounds && table &&
               (table->IsPlayerTurn() || table->IsOpponentTurn());
    };
    m_game.WaitUntil(isDealt, "the next round", longestWait);
}

void TablePlayer::Expect(std::initializer_list<Turn> turns)
{
    const Turn turn = WaitForTurn();
    // The end of a round or match is a turn kind too, so a move attempted then fails here unless
    // it is listed.
    if (std::ranges::find(turns, turn) == turns.end())
        throw app::DriverFailure(Format("the move does not fit the turn, which is of kind {0}", int(turn)));
}

void TablePlayer::WaitForAnswer()
{
    const auto table = TableViews::Animation()->GetTableModel();
    // Any other state ends the wait, so this returns at once if no answer is due.
    m_game.WaitUntil([&] { return table->State() != RummyGameState::WaitingForAck; }, "the server's answer");
}

// --- gestures

void TablePlayer::Press(Vector2 point)
{
    const auto takesPresses = [] { return engine::ui::Input::Instance()->TakesPresses(); };
    m_game.WaitUntil(takesPresses, "a look at the table");
    m_game.Press(point);
}

void TablePlayer::Tap(Vector2 point)
{
    Press(point);
    m_game.Release();
}

void TablePlayer::Drag(Vector2 from, Vector2 to)
{
    constexpr int steps = 8;
    Press(from);
    // Moves in eighths of the way, so the pointer passes over what lies between: from 0 to 80 it
    // stops at 10, 20 and so on up to 80.
    for (int step = 1; step <= steps; ++step)
        m_game.MoveTo(from + (to - from) * (float(step) / steps));
    // Lets the game see the pointer at the target before the release.
    m_game.Run(frame);
    m_game.Release();
}

void TablePlayer::Take(Vector2 source, By by)
{
    // Also picks the target of a drag, the middle of the hand: with 10 cards that is the card at
    // index 5.
    const size_t before = Hand().size();
    if (by == By::Tap)
        Tap(source);
    else
        Drag(source, PointOn(Hand().at(before / 2).ToString()));
    WaitForAnswer();
    ASSERT_EQ(Hand().size(), before + 1);
}

// --- single moves

void TablePlayer::Draw(By by)
{
    Expect({Turn::Draw});
    Take(StockPoint(), by);
}

void TablePlayer::TakeFromPile(By by)
{
    // The pile may be used in a pass-or-take turn as well, whereas Draw insists on a draw turn.
    Expect({Turn::PassOrTake, Turn::Draw});
    Take(PilePoint(), by);
}

void TablePlayer::DrawAndDiscard()
{
    Expect({Turn::Draw});
    // A single gesture from stock to pile, so the card never joins the hand and its count is not
    // checked.
    Drag(StockPoint(), PilePoint());
    WaitForAnswer();
}

void TablePlayer::Discard(std::string_view card, By by)
{
    Expect({Turn::Discard});
    const Vector2 point = PointOn(card);
    if (by == By::Drag) {
        Drag(point, PilePoint());
    } else {
        Tap(point);
        Tap(point);
    }
    WaitForAnswer();
    // The pile is read by its pictures, so a card that arrives with the wrong face fails here too.
    if (Pile().back() != Card(card))
        throw app::DriverFailure(std::string(card) + " was not discarded");
}

void TablePlayer::Sort()
{
    m_game.Click("SortButton");
    m_game.Run(cardsComeToRest);
}

// --- playing by itself

void TablePlayer::PlayRound()
{
    // Also stops at the first failed check, since further moves on a faulty table would just add
    // failures.
    while (PlayMove() < Turn::RoundOver && !testing::Test::HasFailure())
        continue;
}

void TablePlayer::PlayMatch()
{
    for (PlayRound(); CurrentTurn() == Turn::RoundOver && !testing::Test::HasFailure(); PlayRound())
        WaitForNextRound();
}

void TablePlayer::PlayUntilTurn(int turn)
{
    // Counts the turns that the server has given to this seat. If the number is already reached,
    // nothing is played.
    while (Match().turnsReceived[OwnSeat()] < turn) {
        const auto current = CurrentTurn();
        if (current == Turn::MatchOver)
            throw app::DriverFailure(Format("the match was over before the player's turn {0}", turn));
        if (current == Turn::RoundOver)
            WaitForNextRound();
        else if (current)
            PlayMove();
        else
            m_game.Run(frame);
    }
}

// --- the screen and the server

CardsList TablePlayer::Hand() const
{
    return FacesOf(TableViews::Hand()->Cards());
}

CardsList TablePlayer::Pile() const
{
    return FacesOf(CardsUnder(*TableViews::Animation()->pileView->pileHolder));
}

int TablePlayer::Stock() const
{
    return std::stoi(TableViews::Animation()->deckView->Need<ui::Label>("Count/Number")->Text());
}

Vector2 TablePlayer::PointOn(const CardView& card)
{
    // Aims a third of the width to the left of the card's origin, so a neighbour may overlap its
    // right side without catching the press.
    return Screen::FromWorld(card.Object()->ToWorld({-card.Object()->Width() / 3, 0}));
}

Vector2 TablePlayer::PointOn(std::string_view card) const
{
    for (const auto& view : TableViews::Hand()->Cards())
        if (view->cardModel == Card(card))
            return PointOn(*view);
    throw app::DriverFailure(std::string(card) + " is not in the hand " + Hand().ToString());
}

Vector2 TablePlayer::StockPoint() const
{
    return Screen::FromWorld(TableViews::Animation()->deckView->Object()->Position());
}

Vector2 TablePlayer::PilePoint() const
{
    return Screen::FromWorld(TableViews::Animation()->pileView->Object()->Position());
}

server::MatchState TablePlayer::Match() const
{
    // Throws if the player has no match. CurrentTurn therefore asks the server itself before it
    // calls anything that relies on this.
    return m_game.Server().MatchOf(app::Driver::playerId).value();
}

server::Seat TablePlayer::OwnSeat() const
{
    // A player who is not in the west seat is taken to sit in the north.
    return Match().seats[server::West].player == app::Driver::playerId ? server::West : server::North;
}

void TablePlayer::ExpectScreenEqualsServer()
{
    // One copy serves the comparisons below, so that they refer to the same moment.
    const server::MatchState match = Match();
    const server::Seat own = OwnSeat();
    const server::Round& round = match.round;
    EXPECT_EQ(Sorted(Hand()), Sorted(CardsList(server::ToText(round.hands[own]))));
    // Unlike the hand, the pile is compared in its exact order.
    EXPECT_EQ(Pile().ToString(), server::ToText(round.pile));
    EXPECT_EQ(Stock(), int(round.stock.size()));
    // Of the opponent's hand just the number of cards is compared.
    EXPECT_EQ(OppoHandCardsInfo::Instance()->Count(), int(round.hands[Other(own)].size()));

    const auto contents = TableViews::Contents();
    const auto pointsOn = [](const auto& panel) {
        return std::stoi(panel->template Need<ui::LabelBase>("Plate/Points")->Text());
    };
    EXPECT_EQ(pointsOn(contents->userPlayerView), match.scores[own]);
    EXPECT_EQ(pointsOn(contents->opponentPlayerView), match.scores[Other(own)]);
    EXPECT_EQ(GameController::Instance()->GetPlayerTurnNumber(), match.turnsReceived[own]);
}
