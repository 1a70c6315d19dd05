/*
 * Turns the player's pointer gestures into gin moves. A press stores the card under the pointer
 * and the area where the gesture began, and a tap or a drag then reads that start area to tell a
 * draw, a pick-up and a discard apart. While a card is dragged, the current area follows the
 * pointer, and the fan takes the card in or lets it go when the hand's border is crossed. The
 * release combines both areas with the game state, and sends a move, throws the card or puts it
 * back into the fan.
 */
#include "rummy/table/gin/TableAnimationsView.h"

#include "common/popups/ToastManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyTable.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hand/HandView.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(TableAnimationsView)

void TableAnimationsView::HideAndDestroyToRefresh(bool hideAndDestroyEverything)
{
    passKnockView->Hide(true);
    BaseTableAnimationView::HideAndDestroyToRefresh(hideAndDestroyEverything);
}

void TableAnimationsView::HandleEndRoundReconnect()
{
    BaseTableAnimationView::HandleEndRoundReconnect();
    passKnockView->Refresh();
}

void TableAnimationsView::PressKnockFromTutorial(const Ref<SceneObject>& button)
{
    // The button must have a PassKnockButtonView above it, as the result is used at once.
    const auto view = button->GetAbove<PassKnockButtonView>();
    view->OnClick();
    view->OnPassOrKnock();
}

// --- presses and taps

void TableAnimationsView::HandlePress(const Pointer& event)
{
    BaseTableAnimationView::HandlePress(event);
    // A press during a drag must not replace the start area, because HandleDragEnd still chooses
    // the move by it.
    if (!m_table || !AcceptsGesture() || draggedCard)
        return;
    // The card of the press before is kept so that Tap can demand the same card twice. Pressing A,
    // B, B leaves B in both fields, while A, empty table, A leaves null in the previous one and
    // counts as no double tap.
    m_previousCard = std::exchange(m_pressedCard, event->hit ? event->hit->GetAbove<CardView>() : nullptr);
    m_dragStartArea = OverDeckArea(event) ? DragArea::Deck : UpdateDragArea(event);
    m_currentDragArea = m_dragStartArea;
}

void TableAnimationsView::Tap(const Pointer& event)
{
    const bool mayDraw = IsIn(PlayerTurnDraw);
    if (m_dragStartArea == DragArea::Hand) {
        if (event->clickCount >= 2 && m_pressedCard && m_pressedCard == m_previousCard &&
            IsIn(PlayerTurnDiscard))
            ThrowCard(m_pressedCard, true);
    } else if (m_dragStartArea == DragArea::Deck && mayDraw) {
        // The top card is stored as seen only if the deck view reports that the click was taken.
        if (deckView->HandleClick())
            RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
    } else if (m_dragStartArea == DragArea::Pile && mayDraw && pileView->IsTopCardAJoker()) {
        // This branch has to precede the general pile branch, which would otherwise pass the tap
        // on as a click.
        ToastManager::Instance()->ShowOneLinerToast("A joker that was discarded stays on the pile");
        pileView->ShakeCard();
    } else if (m_dragStartArea == DragArea::Pile && (mayDraw || IsIn(PlayerPass))) {
        pileView->HandleClick(false);
    } else if (m_dragStartArea != DragArea::None) {
        // Reached by a tap in the wrong state, such as one on the deck during PlayerPass, when
        // only the pile can be clicked. Taps in the hand end in the first branch and get no
        // explanation.
        ExplainWrongMove(m_dragStartArea);
    }
}

// --- drags

void TableAnimationsView::HandleDragStart(const Pointer& event)
{
    // The branches below rely on this check: the first uses the pressed card directly, and the
    // last takes every start area other than hand and deck for the pile.
    if (!WantsDrag(*event))
        return;
    const auto sounds = RummySoundsController::Instance();
    if (m_dragStartArea == DragArea::Hand) {
        GripCard(m_pressedCard->Object(), event->pressPosition);
        isDraggingInHand = true;
        sounds->playPlayerPickCardFromHand();
    } else if (m_dragStartArea == DragArea::Deck) {
        LiftStockCard(event);
    } else {
        pileView->TurnOffShinyCard();
        draggedCard = pileView->GetTopCard();
        AttachCardToPointer(event, false);
        sounds->playPickUpCardFromPile();
    }
}

void TableAnimationsView::HandleDrag(const Pointer& event)
{
    if (!draggedCard || !SetDraggedPosition(event))
        return;
    if (m_dragStartArea == DragArea::Hand && !m_canDiscardFromHandOnly)
        handView->KeepBelowDragBarrier(draggedCard);
    // Reacting to a change of area only keeps the reparenting and meld detection in EnterArea from
    // running at every pointer move.
    if (const DragArea area = UpdateDragArea(event); area != m_currentDragArea)
        EnterArea(area);
}

void TableAnimationsView::EnterArea(DragArea area)
{
    const DragArea left = std::exchange(m_currentDragArea, area);
    // The new area is already stored here, so a stock card going from deck to pile is recorded
    // although the fan has nothing to do.
    if (area != DragArea::Hand && left != DragArea::Hand)
        return;
    isDraggingInHand = area == DragArea::Hand;
    // A hand card that may not be discarded by dragging gets neither call when it leaves the hand
    // area. It stays a child of the fan, where HandleDrag holds it below the barrier.
    if (isDraggingInHand)
        handView->SlideCardInToFan(draggedCard);
    else if (m_dragStartArea != DragArea::Hand || m_canDiscardFromHandOnly)
        handView->SlideCardOutOfFan(draggedCard);
    handView->DetectMelds();
}

void TableAnimationsView::HandleDragEnd(const Pointer& event)
{
    // A reconnect rebuilds the table, the dragged card included.
    if (!draggedCard || GameController::Instance()->IsInReconnect())
        return;
    if (IsCancelled(event))
        return CancelDragOnPopupShown(true);
    if (m_dragStartArea == DragArea::Deck) {
        DropStockCard();
    } else if (m_dragStartArea == DragArea::Pile) {
        passKnockView->Hide(false);
        TakeDraggedCard([] { PlayerMoves::Instance()->SendPickUpCardFromDiscardPile(); });
    } else {
        DropHandCard();
    }
}

void TableAnimationsView::DropStockCard()
{
    const auto game = GameController::Instance();
    // Any other drop is a plain draw, even one far from the hand.
    if (m_currentDragArea != DragArea::Pile || !IsIn(PlayerTurnDraw))
        return TakeDraggedCard([game] { PlayerMoves::Instance()->SendDrawCardFromDeck(); });
    // The local keeps hold of the card, which is still to be thrown after the drag is forgotten.
    const auto card = draggedCard;
    ForgetDraggedCard();
    passKnockView->OverrideHideButton();
    game->PhaseToDiscard();
    // No separate draw is sent on this path, since one message covers draw and discard. The melds
    // are collected when the callback runs, not when the card is released.
    ThrowCardFromAnywhere(card, true, [game] {
        PlayerMoves::Instance()->SendDrawDiscard(HandArranger::Instance()->ReportMelds());
    });
}

void TableAnimationsView::DropHandCard()
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    // Any place outside the hand counts as a discard, not just the pile.
    if (m_currentDragArea != DragArea::Hand && IsIn(PlayerTurnDiscard))
        return ThrowCardFromAnywhere(card, false);
    // The player has tried to discard before drawing, so the prompt appears and the card returns
    // to the fan below.
    if (m_currentDragArea == DragArea::Pile && IsIn(PlayerTurnDraw))
        AskForDraw();
    handView->SlideCardInToFan(card);
    handView->ArrangeHand();
    handView->DetectMelds();
    RummySoundsController::Instance()->cardDragged();
}

}
