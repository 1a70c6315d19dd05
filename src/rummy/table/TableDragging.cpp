// The part of BaseTableAnimationView that tells which gestures are moves, keeps a card under the pointer, and
// ends drags that the table interrupts.
#include "rummy/table/BaseTableAnimationView.h"

#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/PopupManager.h"
#include "common/popups/ToastManager.h"
#include "engine/scene/Screen.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

using engine::Screen;
using enum RummyGameState;

namespace {

constexpr float slide = 20; // A hand that clicks on a card may move it by less than this.
constexpr double longestWait = 3;

float Way(const ui::PointerEvent& event)
{
    return (event.position - event.pressPosition).Length();
}

// Gives the point in world space, or nothing if the screen point has no counterpart on the plane.
std::optional<Vector3> PointOn(const SceneObject& plane, Vector2 screenPoint)
{
    const auto point = Screen::OntoPlane(plane, screenPoint);
    return point ? std::optional(plane.ToWorld(Vector3(*point))) : std::nullopt;
}

}

// --- areas

bool BaseTableAnimationView::IsConnected()
{
    return GameServerManager::Instance()->connected && !GameController::Instance()->IsInReconnect();
}

bool BaseTableAnimationView::AcceptsGesture()
{
    return !PopupManager::Instance()->IsPopupShown() && IsConnected();
}

// Only on a card of the hand does a click that ends elsewhere mean something else.
bool BaseTableAnimationView::IsTap(const ui::PointerEvent& event) const
{
    return m_dragStartArea != DragArea::Hand || Way(event) < slide;
}

void BaseTableAnimationView::HandlePress(const Pointer&)
{
    // A tap from the last press may still be waiting for its moment. It is dropped here, or it
    // would act in the middle of the new gesture.
    ForgetGesture();
}

void BaseTableAnimationView::ForgetGesture()
{
    m_dragStartArea = DragArea::None;
    m_tap.Stop();
}

void BaseTableAnimationView::HandleRelease(const Pointer& event)
{
    if (event->mayClick && !IsCancelled(event) && IsTap(*event))
        m_tap = TapWhenReady(event);
}

// The player's clock runs from the moment in which the opponent's card leaves the hand.
Routine BaseTableAnimationView::TapWhenReady(Pointer event)
{
    const auto isReady = [this] { return !MustWait(); };
    if (!isReady())
        co_await Until(isReady, longestWait);
    // Asked only now, because a popup may have opened or the connection may have dropped during
    // the wait.
    if (AcceptsGesture())
        Tap(event);
}

bool BaseTableAnimationView::MustWait() const
{
    // A gesture that began in the hand waits for a card in flight and for an unanswered move. One
    // that began elsewhere waits only until the opponent's discard has been shown.
    return m_dragStartArea == DragArea::Hand ? cardInTransit || IsIn(WaitingForAck)
                                             : shuffleView->IsOpponentDiscarding();
}

bool BaseTableAnimationView::MayTakeFrom(DragArea area) const
{
    if (area == DragArea::Deck)
        return IsIn(PlayerTurnDraw) && deckView->IsInteractable();
    // The pile needs a card to give. Apart from the PlayerPass state, it is open only while the
    // pile view calls it an alternative to the stock.
    return area == DragArea::Pile && pileView->IsInteractable() && pileView->GetTopCard() &&
           (IsIn(PlayerPass) || pileView->IsAlternativeToStock());
}

bool BaseTableAnimationView::WantsDrag(const ui::PointerEvent& event) const
{
    if (!AcceptsGesture() || draggedCard || MustWait())
        return false;
    if (m_dragStartArea != DragArea::Hand)
        return MayTakeFrom(m_dragStartArea);
    // The same limit separates taps from drags in the hand, so one movement is never both: 12
    // across and 16 down make a way of 20, which is a drag and no longer a tap. The parent is
    // compared because the pressed card may have left the hand since.
    return Way(event) >= slide && m_pressedCard &&
           m_pressedCard->Object()->Parent() == handView->HandTransform() &&
           handView->HandArrangementAllowed() && IsRoundInPlay();
}

void BaseTableAnimationView::ExplainWrongMove(DragArea area)
{
    const auto toasts = ToastManager::Instance();
    // The opponent's turn is tested first. In a state without a message the function returns
    // early, so that nothing shakes without an explanation.
    if (m_table->IsOpponentTurn())
        toasts->ShowOneLinerToast("It's almost your turn");
    else if (IsIn(PlayerPass))
        toasts->ShowOneLinerToast("Take the open card, or pass");
    else if (IsIn(PlayerTurnDiscard))
        toasts->ShowOneLinerToast(area == DragArea::Pile ? "Drag a card here, or double-click it"
                                                         : "Discard a card first");
    else
        return;
    area == DragArea::Deck ? deckView->ShakeCard() : pileView->ShakeCard();
}

void BaseTableAnimationView::AskForDraw()
{
    ToastManager::Instance()->ShowInstantToast("Take a card from the stock or the pile first");
}

bool BaseTableAnimationView::IsOver(const SceneObject& area, Vector2 screenPoint)
{
    // The point is in the area's own coordinates, as is the rectangle, so the test also holds for
    // an area that is tilted or scaled.
    const auto point = Screen::OntoPlane(area, screenPoint);
    return point && area.Rectangle().Contains(*point);
}

bool BaseTableAnimationView::OverHandArea(const Pointer& event) const
{
    return IsOver(*handView->HandArea(), event);
}

bool BaseTableAnimationView::OverPileArea(const Pointer& event) const
{
    return IsOver(*pileView->PileArea(), event);
}

bool BaseTableAnimationView::OverDeckArea(const Pointer& event) const
{
    return IsOver(*deckView->DeckArea(), event);
}

BaseTableAnimationView::DragArea BaseTableAnimationView::UpdateDragArea(const Pointer& event)
{
    // Where the two areas overlap, the hand wins. The deck is not a place to drop a card, so a
    // card above it counts as being nowhere.
    if (OverHandArea(event))
        return DragArea::Hand;
    return OverPileArea(event) ? DragArea::Pile : DragArea::None;
}

void BaseTableAnimationView::BlockDiscard()
{
    if (m_currentDragArea == DragArea::Pile)
        m_currentDragArea = DragArea::None;
}

// --- following the pointer

bool BaseTableAnimationView::LiftStockCard(const Pointer& event)
{
    // Without a known top card there is nothing to show under the pointer. The gesture is then
    // treated as a click on the deck, and false tells the caller that no drag has begun.
    if (m_table->topDeckCard.IsNone()) {
        deckView->HandleClick();
        return false;
    }
    draggedCard = deckView->InstantiateCard(m_table->topDeckCard, false);
    AttachCardToPointer(event, true);
    RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
    return true;
}

void BaseTableAnimationView::GripCard(const Ref<SceneObject>& card, Vector2 screenPoint)
{
    // Both the old grip tween and the card's own tweens have to end first, or they would go on
    // moving the card against the pointer.
    m_attach.Stop();
    motion::StopAllOf(card.Get());
    draggedCard = card;
    // If the pointer misses the plane, the card's own position stands in for it and the grip
    // becomes zero.
    m_pointer = PointOn(*Object(), screenPoint).value_or(card->Position());
    // The offset from the pointer to the card, which keeps the card from jumping when it is
    // gripped. A card at (300, 200) under a pointer at (310, 190) has the grip (-10, 10).
    m_grip = Vector3((card->Position() - m_pointer).Flat());
    if (const auto view = card->Get<CardView>())
        view->SetHeld(true);
}

void BaseTableAnimationView::AttachCardToPointer(const Pointer& event, bool flip)
{
    GripCard(draggedCard, event->position);
    draggedCard->SetParent(handView->AuxiliaryHand());
    motion::Rotate(draggedCard, 0, quickTransformTime);
    motion::Scale(draggedCard, handView->CardScale(), quickTransformTime);
    if (flip)
        FlipCardFromDeck(draggedCard);
    // The grip shrinks, rather than the card flying to a point, because the pointer moves on meanwhile.
    m_attach = motion::Count(this, 1, 0, quickTransformTime, [this, grip = m_grip](double share) {
        // The share runs from 1 to 0 and scales the grip as it was at the start: (-10, 10) is (-5,
        // 5) at a share of 0.5. Placing the card here moves it even while the pointer rests.
        m_grip = grip * float(share);
        PlaceDraggedCard();
    });
}

void BaseTableAnimationView::FlipCardFromDeck(const Ref<SceneObject>& card)
{
    card->Get<CardView>()->TurnOver(true, quickTransformTime);
}

// When the pointer is off the plane, the card stays where it was and the caller gets no point.
std::optional<Vector3> BaseTableAnimationView::SetDraggedPosition(const Pointer& event)
{
    const auto point = PointOn(*Object(), event->position);
    if (point) {
        m_pointer = *point;
        PlaceDraggedCard();
    }
    return point;
}

void BaseTableAnimationView::PlaceDraggedCard()
{
    if (draggedCard)
        draggedCard->SetPosition(m_pointer + m_grip + Vector3(0, cardYOffsetOfPointer));
}

// --- ending a drag

void BaseTableAnimationView::ForgetDraggedCard()
{
    // The grip tween places whatever draggedCard holds, so it must not outlive this drag and pull
    // at the next card.
    m_attach.Stop();
    if (const auto view = draggedCard ? draggedCard->Get<CardView>() : nullptr)
        view->SetHeld(false);
    draggedCard = nullptr;
    isDraggingInHand = false;
}

// Completes the taking of a card from the stock or the pile. Over the hand the card is already in
// place, so the move is sent at once; from elsewhere the card flies in first and the move is sent
// when it lands.
void BaseTableAnimationView::TakeDraggedCard(Action send)
{
    // Copied, because ForgetDraggedCard clears the member. The other functions that end a drag do
    // the same.
    const auto card = draggedCard;
    ForgetDraggedCard();
    if (m_currentDragArea != DragArea::Hand)
        return MoveCardToHand(card, std::move(send));
    // Needed only on this path, since MoveCardToHand makes the same call itself.
    GameController::Instance()->WaitForCommand();
    send();
    card->Get<CardView>()->EnableRaycasting(true);
    handView->ArrangeHand();
    handView->DetectMelds();
}

void BaseTableAnimationView::ReturnDraggedCardToPile()
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    card->Get<CardView>()->ShowBackgroundIndication(false);
    // The landing action is empty: nothing was sent for this card, so nothing has to be sent when
    // it is back.
    TranslateCard(card, pileView->pileHolder, {GetDiscardPileHeight(false), GetDiscardedRotation()}, {});
    handView->DetectMelds();
}

// Ends a drag without making a move. Where the card goes depends on where the drag began: a hand
// card slides back into the fan, a pile card flies back if returnCardToPlace is set, and a card
// taken from elsewhere is destroyed. Does nothing without a dragged card or a start area.
void BaseTableAnimationView::StopActiveDragging(bool returnCardToPlace)
{
    const auto card = draggedCard;
    if (!card || m_dragStartArea == DragArea::None)
        return;
    if (m_dragStartArea == DragArea::Pile && returnCardToPlace)
        return ReturnDraggedCardToPile();
    ForgetDraggedCard();
    // Reached by a stock card, and by a pile card that is not to return. Both are views made or
    // lifted for the drag, with no place in the fan.
    if (m_dragStartArea != DragArea::Hand)
        return card->Destroy();
    handView->SlideCardInToFan(card);
    handView->ArrangeHand();
}

// A card from the stock has been seen, so it cannot go back: its draw goes ahead.
void BaseTableAnimationView::CancelDragOnPopupShown(bool popupShown)
{
    // With no card in hand there may still be a tap waiting, which must not act once the popup has
    // closed.
    if (popupShown && !draggedCard)
        ForgetGesture();
    if (!popupShown || !draggedCard || GameController::Instance()->GameEnded())
        return;
    // The lambda is sent now or on landing, depending on the area the card is over.
    if (m_dragStartArea == DragArea::Deck)
        TakeDraggedCard([] { PlayerMoves::Instance()->SendDrawCardFromDeck(); });
    else
        StopActiveDragging(true);
}

void BaseTableAnimationView::HandleDragOnAutoPass()
{
    if (draggedCard && m_dragStartArea == DragArea::Deck)
        LogError("The player has drawn a card in a turn that only allows a pass");
    // Any card from the stock is destroyed here, while one from the pile flies back.
    StopActiveDragging(true);
    if (passKnockView)
        passKnockView->OnAutoPassPlayed();
}

}
