/*
 * Plays the Rummy 51 table by taps and drags at screen points, and reads the table back as card
 * codes to compare it with the server's round. PlayMove waits for a turn, lets the server's bot
 * choose a move and hands it to the matching gesture method. Select, Put and Undo insist on the
 * discard turn, and Lay gets that check through Select. IsTableBusy feeds the base class's wait,
 * so that no gesture starts while a move is pending.
 */
#include "support/Rummy51Player.h"

#include "engine/scene/Screen.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"
#include "server/bots/Bot.h"

using namespace rummy;
using engine::Screen;

namespace {

constexpr double cardsComeToRest = 0.3;

std::string CodesOf(const CardViews& cards)
{
    return Rummy51MeldManager::GetCardListFromCurrentlySelectedView(cards).ToString();
}

// Returns fewer cards if the hand does not hold them all in this order.
CardViews FindInOrder(const CardsList& cards)
{
    // Walks the hand once and takes a card if it is the next one wanted; others may lie between.
    // With 5H6H wanted and the hand 6H5H9C, it returns just the view of 5H.
    CardViews found;
    for (const auto& view : TableViews::Hand()->Cards())
        if (found.size() < cards.size() && view->cardModel == cards[found.size()])
            found.push_back(view);
    return found;
}

}

bool Rummy51Player::IsTableBusy() const
{
    const auto table = TableAnimationsViewRummy51::Instance();
    return table->IsMovePending() || table->IsHuntWorking() || table->IsGoingOutWorking();
}

// --- single moves

CardViews Rummy51Player::Select(std::string_view codes)
{
    Expect({Turn::Discard});
    const CardsList cards(codes);
    // One missing or misplaced card makes the whole list move: the cards go to the right end one
    // after another, so the last one dragged should end up rightmost.
    if (FindInOrder(cards).size() < cards.size()) {
        const Vector2 rightEnd = Screen::FromWorld(TableViews::Hand()->Object()->ToWorld({640, 0}));
        for (const Card card : cards) {
            Drag(PointOn(card.ToString()), rightEnd);
            m_game.Run(cardsComeToRest);
        }
    }
    // Looked up again, because the drags may have changed the order of the hand.
    const CardViews views = FindInOrder(cards);
    // A copy, since the taps below change the selection. A card that was selected and is wanted
    // again gets two taps, off and on.
    const CardViews selectedBefore = Rummy51SelectedCardController::Instance()->currSelected;
    for (const CardViews& each : {selectedBefore, views}) // A second tap deselects the first ones.
        for (const auto& card : each)
            if (card) // The server may take it away between two taps.
                Tap(PointOn(*card));
    m_game.Run(cardsComeToRest);
    if (Selected() != codes)
        throw app::DriverFailure(Format("{0} is selected instead of {1}", Selected(), std::string(codes)));
    return views;
}

void Rummy51Player::Lay(std::string_view cards, By by)
{
    // The drag takes hold of the second card, so it needs at least two.
    const CardViews views = Select(cards);
    by == By::Tap ? Tap(MeldAreaPoint()) : Drag(PointOn(*views[1]), MeldAreaPoint());
    m_game.Run(2 * Clock::step);
}

void Rummy51Player::Put(std::string_view card, const std::string& meldId, Slot slot, By by)
{
    Expect({Turn::Discard});
    // By tap, the card is released at once and the slot gets a press of its own. By drag, the card
    // stays held over the meld area until the slot is on.
    m_game.Press(PointOn(card));
    by == By::Tap ? m_game.Release() : m_game.MoveTo(MeldAreaPoint());
    const auto place = MeldView(meldId)->Slots()[size_t(slot)];
    m_game.WaitUntil([&] { return place->IsOn(); },
                     Format("that slot of the meld {0} for {1}", meldId, std::string(card)), 1);
    const Vector2 point = Screen::FromWorld(place->Object()->Position());
    by == By::Tap ? m_game.Press(point) : m_game.MoveTo(point);
    // Gives the game a step with the pointer on the slot before the release.
    m_game.Run(Clock::step);
    m_game.Release();
    m_game.Run(2 * Clock::step);
}

void Rummy51Player::Undo()
{
    Expect({Turn::Discard});
    m_game.Click("Table/Undo");
}

TablePlayer::Turn Rummy51Player::PlayMove()
{
    using Kind = server::MoveKind;
    const Turn turn = WaitForTurn();
    // Relies on the order of Turn: the kinds from RoundOver on leave no move to play.
    if (turn >= Turn::RoundOver)
        return turn;
    const By by = NextGesture();
    // Chosen after the wait, so that the bot sees the round as it stands in this player's turn.
    const server::Move move = server::ChooseBotMove(Match().round);
    const std::string cards = server::ToText(move.cards);
    // An Add puts a single card of two characters, the one next to the meld. For "5H6H" on the
    // left that is 6H, for "8H9H" on the right it is 8H.
    const bool isLeft = move.side == server::Side::Left;
    if (move.kind == Kind::Draw)
        Draw(by);
    else if (move.kind == Kind::PickUp)
        TakeFromPile(by);
    else if (move.kind == Kind::Meld)
        Lay(cards, by);
    else if (move.kind == Kind::Add)
        Put(cards.substr(isLeft ? cards.size() - 2 : 0, 2), move.meldId, isLeft ? Slot::LEFT : Slot::Right,
            by);
    else if (move.kind == Kind::Switch)
        Put(cards, move.meldId, Slot::TakeJoker, by);
    else if (move.kind == Kind::Undo)
        Undo();
    else
        Discard(cards, by);
    return turn;
}

// --- the screen

std::string Rummy51Player::Melds() const
{
    std::string text;
    for (const char* row : {"PlayerRow", "OpponentRow"}) {
        for (const auto& meld : Rummy51EntireMeldView::Instance()->Need(row)->GetAllBelow<Rummy51MeldView>())
            text += CodesOf(meld->Cards()) + " ";
        text += "| ";
    }
    // Cuts the last separator: "5H6H7H | 2C3C4C | " becomes "5H6H7H | 2C3C4C".
    return text.substr(0, text.size() - 3);
}

std::string Rummy51Player::Selected() const
{
    return CodesOf(Rummy51SelectedCardController::Instance()->currSelected);
}

Ref<Rummy51MeldView> Rummy51Player::MeldView(const std::string& meldId) const
{
    const auto melds = Rummy51MeldManager::Instance();
    // The server's id is first translated into the table's own id, under which the view is found.
    const auto view = melds->GetMeldViewByMeldId(melds->GetRummy51IdByMeldID(meldId));
    if (!view)
        throw app::DriverFailure("the table has no meld " + meldId);
    return view;
}

Vector2 Rummy51Player::MeldAreaPoint() const
{
    return Screen::FromWorld(Rummy51EntireMeldView::Instance()->Object()->Position());
}

void Rummy51Player::ExpectScreenEqualsServer()
{
    TablePlayer::ExpectScreenEqualsServer();
    ExpectMeldsEqualServer();
    EXPECT_EQ(TableViews::Hand()->AuxiliaryHand()->ChildCount(), 0);
}

void Rummy51Player::ExpectMeldsEqualServer() const
{
    const server::Round round = Match().round;
    // Ends the comparison if the counts differ; otherwise an extra meld on the screen would go
    // unnoticed by the loop.
    ASSERT_EQ(Rummy51EntireMeldView::Instance()->GetAllMeldViews().size(), round.melds.size());
    for (const auto& [id, cards] : round.melds) {
        const auto view = MeldView(id);
        EXPECT_EQ(CodesOf(view->Cards()), server::ToText(cards));
        // Works both ways: ids with the own seat's letter must be in PlayerRow, and other ids must
        // not.
        EXPECT_EQ(view->Object()->Parent()->Name() == "PlayerRow", id.starts_with(LetterOf(OwnSeat())));
    }
}
