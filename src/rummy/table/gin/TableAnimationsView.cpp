#include "rummy/table/gin/TableAnimationsView.h"

#include "common/popups/ToastManager.h"
#include "engine/scene/Screen.h"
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
        return !m_couldKnock                   ? "Your turn: discard a card"
               : m_table->maximumDeadwood == 0 ? "Your turn: sort your hand, and you can go gin"
                                               : "Your turn: sort your hand, and you can knock";
    return passKnockView->OffersGin() ? "Your turn: go gin!" : "Your turn: discard a card, or knock";
}

// --- presses and taps

void TableAnimationsView::HandlePress(const Pointer& event)
{
    BaseTableAnimationView::HandlePress(event);
    if (!m_table || !AcceptsGesture() || draggedCard)
        return;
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
        if (deckView->HandleClick())
            RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
    } else if (m_dragStartArea == DragArea::Pile && mayDraw && pileView->IsTopCardAJoker()) {
        ToastManager::Instance()->ShowOneLinerToast("A joker that was discarded stays on the pile");
        pileView->ShakeCard();
    } else if (m_dragStartArea == DragArea::Pile && (mayDraw || IsIn(PlayerPass))) {
        pileView->HandleClick(false);
    } else if (m_dragStartArea != DragArea::None) {
        ExplainWrongMove(m_dragStartArea);
    }
}

// --- drags

void TableAnimationsView::HandleDragStart(const Pointer& event)
{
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

// A card that still covers the hand is being sorted, wherever the player has gripped it.
BaseTableAnimationView::DragArea TableAnimationsView::UpdateDragArea(const Pointer& event)
{
    const DragArea area = BaseTableAnimationView::UpdateDragArea(event);
    const bool coversHand =
        draggedCard && IsOver(*handView->HandArea(), engine::Screen::FromWorld(draggedCard->Position()));
    return area == DragArea::None && coversHand ? DragArea::Hand : area;
}

void TableAnimationsView::HandleDrag(const Pointer& event)
{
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
        const bool isOnKnock =
            IsIn(PlayerTurnDiscard) && passKnockView->IsShown() && IsOver(*passKnockView->Object(), event);
        DropHandCard(isOnKnock && m_currentDragArea == DragArea::None);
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

// Whoever drops a card on the button means to end the round, and not to throw the card away.
void TableAnimationsView::DropHandCard(bool isOnKnock)
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    if (isOnKnock)
        ToastManager::Instance()->ShowOneLinerToast("Click the button to end the round");
    else if (m_currentDragArea != DragArea::Hand && IsIn(PlayerTurnDiscard))
        return ThrowCardFromAnywhere(card, false);
    if (m_currentDragArea == DragArea::Pile && IsIn(PlayerTurnDraw))
        AskForDraw();
    handView->SlideCardInToFan(card);
    HandView::Instance()->OnCardMovedByPlayer();
    handView->ArrangeHand();
    handView->DetectMelds();
    RummySoundsController::Instance()->cardDragged();
}

}
