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
#include "rummy/table/hand/HandHints.h"
#include "rummy/table/hand/HandView.h"

namespace rummy {

using enum RummyGameState;

namespace {

constexpr auto notYet = "It is not your turn yet";

void Toast(const std::string& text)
{
    ToastManager::Instance()->ShowOneLinerToast(text);
}

bool IsPrimary(const ui::PointerEvent& event)
{
    return event.button == 0;
}

}

REGISTER_COMPONENT(TableAnimationsView)

void TableAnimationsView::OnFirstFrame()
{
    BaseTableAnimationView::OnFirstFrame();
    HandArranger::Instance()->OnHandSorted.Add(
        this, [this] { m_couldKnock = HandHints::WouldSortingAllowKnock(handView->GetCardsInHand(false)); });
}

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
    const auto view = button->GetAbove<PassKnockButtonView>();
    view->OnClick();
    view->OnPassOrKnock();
}

std::string TableAnimationsView::DiscardNotice() const
{
    if (!passKnockView->IsShown())
        return m_couldKnock ? "Your turn: sort your hand, and you can knock" : "Your turn: discard a card";
    return passKnockView->OffersGin() ? "Your turn: go gin!" : "Your turn: discard a card, or knock";
}

// --- what is allowed

void TableAnimationsView::ExplainWrongMove(DragArea area)
{
    if (m_table->IsOpponentTurn())
        Toast(notYet);
    else if (IsIn(PlayerPass))
        Toast("Take the open card, or pass");
    else if (IsIn(PlayerTurnDiscard))
        Toast("Discard a card first");
    else
        return;
    area == DragArea::Deck ? deckView->ShakeCard() : pileView->ShakeCard();
}

bool TableAnimationsView::MayTakeFromStock()
{
    if (!IsIn(PlayerTurnDraw)) {
        ExplainWrongMove(DragArea::Deck);
        return false;
    }
    if (!deckView->IsInteractable() || shuffleView->IsOpponentDiscarding()) {
        Toast(notYet);
        return false;
    }
    return true;
}

bool TableAnimationsView::MayTakeFromPile()
{
    if (!IsIn(PlayerTurnDraw) && !IsIn(PlayerPass)) {
        ExplainWrongMove(DragArea::Pile);
        return false;
    }
    if (!pileView->IsInteractable() || shuffleView->IsOpponentDiscarding()) {
        Toast(notYet);
        return false;
    }
    if (IsIn(PlayerTurnDraw) && pileView->IsTopCardAJoker()) {
        Toast("A joker that was discarded stays on the pile");
        pileView->ShakeCard();
        return false;
    }
    return bool(pileView->GetTopCard());
}

// --- presses and taps

void TableAnimationsView::HandlePress(const Pointer& event)
{
    if (!m_table || !AcceptsGesture(event) || draggedCard)
        return;
    m_previousCard = std::exchange(m_pressedCard, event->hit ? event->hit->GetAbove<CardView>() : nullptr);
    m_dragStartArea = OverDeckArea(event) ? DragArea::Deck : UpdateDragArea(event);
    m_currentDragArea = m_dragStartArea;
    m_clickDownTime = m_dragStartArea == DragArea::None ? std::nullopt : std::optional(Clock::Now());
}

void TableAnimationsView::HandleRelease(const Pointer& event)
{
    if (!IsPrimary(*event))
        return;
    const bool isTap = m_clickDownTime && IsTap(*m_clickDownTime);
    PreventClickThisFrame();
    if (isTap && !m_isDragging && !event->dragging && IsConnected())
        Tap(event);
}

void TableAnimationsView::Tap(const Pointer& event)
{
    switch (m_dragStartArea) {
    case DragArea::Hand:
        if (event->clickCount >= 2 && m_pressedCard && m_pressedCard == m_previousCard &&
            IsIn(PlayerTurnDiscard))
            ThrowCard(m_pressedCard, true);
        break;
    case DragArea::Pile:
        if (MayTakeFromPile())
            pileView->HandleClick(false);
        break;
    case DragArea::Deck:
        if (MayTakeFromStock() && deckView->HandleClick())
            RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
        break;
    default:
        break;
    }
}

// --- drags

void TableAnimationsView::HandleDragStart(const Pointer& event)
{
    if (!AcceptsGesture(event) || draggedCard)
        return;
    if (m_dragStartArea == DragArea::Deck)
        BeginStockDrag(event);
    else if (m_dragStartArea == DragArea::Pile)
        BeginPileDrag(event);
    else if (m_dragStartArea == DragArea::Hand)
        BeginHandDrag(event);
    m_isDragging = bool(draggedCard);
}

void TableAnimationsView::BeginStockDrag(const Pointer& event)
{
    if (!MayTakeFromStock())
        return;
    draggedCard = deckView->InstantiateCard({}, false);
    AttachCardToPointer(event, true);
    RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
}

void TableAnimationsView::BeginPileDrag(const Pointer& event)
{
    if (!MayTakeFromPile())
        return;
    if (pileView->IsTopCardPassedOn()) {
        Toast("Draw a card from the stock");
        return pileView->ShakeCard();
    }
    pileView->TurnOffShinyCard();
    draggedCard = pileView->GetTopCard();
    AttachCardToPointer(event, false);
    RummySoundsController::Instance()->playPickUpCardFromPile();
}

void TableAnimationsView::BeginHandDrag(const Pointer& event)
{
    if (!m_pressedCard || m_pressedCard->Object()->Parent() != handView->HandTransform())
        return;
    if (!handView->HandArrangementAllowed() || cardInTransit || IsIn(WaitingForAck) || IsRoundOver())
        return;
    GripCard(m_pressedCard->Object(), event->pressPosition);
    isDraggingInHand = true;
    RummySoundsController::Instance()->playPlayerPickCardFromHand();
}

void TableAnimationsView::HandleDrag(const Pointer& event)
{
    if (!IsPrimary(*event))
        return;
    // A quick player grabs a card while the last one still flies. The drag then begins as soon as it may.
    if (!m_isDragging && m_dragStartArea == DragArea::Hand)
        HandleDragStart(event);
    if (!draggedCard || !SetDraggedPosition(event))
        return;
    if (m_dragStartArea == DragArea::Hand && !m_canDiscardFromHandOnly)
        handView->KeepBelowDragBarrier(draggedCard);
    if (const DragArea area = UpdateDragArea(event); area != m_currentDragArea)
        EnterArea(area);
}

void TableAnimationsView::EnterArea(DragArea area)
{
    const DragArea left = std::exchange(m_currentDragArea, area);
    if (area != DragArea::Hand && left != DragArea::Hand)
        return;
    isDraggingInHand = area == DragArea::Hand;
    if (isDraggingInHand)
        handView->SlideCardInToFan(draggedCard);
    else if (m_dragStartArea != DragArea::Hand || m_canDiscardFromHandOnly)
        handView->SlideCardOufOfFan(draggedCard);
    handView->DetectMelds();
}

void TableAnimationsView::HandleDragEnd(const Pointer& event)
{
    if (!IsPrimary(*event))
        return;
    m_isDragging = false;
    // A reconnect rebuilds the table, the dragged card included.
    if (!draggedCard || Reconnection::Instance()->IsInReconnect())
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
    if (m_currentDragArea != DragArea::Pile || !IsIn(PlayerTurnDraw))
        return TakeDraggedCard([game] { PlayerMoves::Instance()->SendDrawCardFromDeck(); });
    const auto card = draggedCard;
    ForgetDraggedCard();
    passKnockView->OverrideHideButton();
    game->PhaseToDiscard();
    ThrowCardFromAnywhere(card, true, [game] {
        PlayerMoves::Instance()->SendDrawDiscard(HandArranger::Instance()->ReportMelds());
    });
}

void TableAnimationsView::DropHandCard()
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    if (m_currentDragArea != DragArea::Hand && IsIn(PlayerTurnDiscard))
        return ThrowCardFromAnywhere(card, false);
    handView->SlideCardInToFan(card);
    HandView::Instance()->OnCardMovedByPlayer();
    handView->ArrangeHand();
    handView->DetectMelds();
    RummySoundsController::Instance()->cardDragged();
}

}
