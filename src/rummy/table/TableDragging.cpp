// The part of BaseTableAnimationView that keeps a card under the pointer, and ends drags that the table
// interrupts.
#include "rummy/table/BaseTableAnimationView.h"

#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/PopupManager.h"
#include "engine/scene/Screen.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

using engine::Screen;

namespace {

std::optional<Vector3> PointOn(const SceneObject& plane, Vector2 screenPoint)
{
    const auto point = Screen::OntoPlane(plane, screenPoint);
    return point ? std::optional(plane.ToWorld(Vector3(*point))) : std::nullopt;
}

}

// --- areas

bool BaseTableAnimationView::IsConnected()
{
    return GameServerManager::Instance()->connected && !Reconnection::Instance()->IsInReconnect();
}

bool BaseTableAnimationView::AcceptsGesture(const Pointer& event)
{
    return event->button == 0 && !PopupManager::Instance()->IsPopupShown() && IsConnected();
}

// Holding the stock or the pile has no meaning of its own, so a slow click takes the card too.
bool BaseTableAnimationView::IsTap(double pressTime) const
{
    return m_dragStartArea == DragArea::Deck || m_dragStartArea == DragArea::Pile ||
           Clock::Now() - pressTime <= m_clickWindow + Clock::slack;
}

// A drag that begins on a button reaches the table without its press.
void BaseTableAnimationView::OnTouched(const Pointer& event)
{
    if (event->button == 0 && !draggedCard) {
        ResetDrag();
        PreventClickThisFrame();
    }
}

bool BaseTableAnimationView::IsOver(const SceneObject& area, const Pointer& event)
{
    const auto point = Screen::OntoPlane(area, event->position);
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

void BaseTableAnimationView::GripCard(const Ref<SceneObject>& card, Vector2 screenPoint)
{
    m_attach.Stop();
    motion::StopAllOf(card.Get());
    draggedCard = card;
    m_pointer = PointOn(*Object(), screenPoint).value_or(card->Position());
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
        m_grip = grip * float(share);
        PlaceDraggedCard();
    });
}

void BaseTableAnimationView::FlipCardFromDeck(const Ref<SceneObject>& card)
{
    card->Get<CardView>()->TurnOver(true, quickTransformTime);
}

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
    m_attach.Stop();
    if (const auto view = draggedCard ? draggedCard->Get<CardView>() : nullptr)
        view->SetHeld(false);
    draggedCard = nullptr;
    isDraggingInHand = false;
}

void BaseTableAnimationView::CancelAllDragging()
{
    ForgetDraggedCard();
    m_isDragging = false;
}

void BaseTableAnimationView::TakeDraggedCard(Action send)
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    if (m_currentDragArea != DragArea::Hand)
        return MoveCardToHand(card, std::move(send));
    GameController::Instance()->WaitForCommand();
    send();
    card->Get<CardView>()->EnableRaycasting(true);
    handView->KeepMeldsTogether(card);
    handView->ArrangeHand();
    handView->DetectMelds();
}

void BaseTableAnimationView::ReturnDraggedCardToPile()
{
    const auto card = draggedCard;
    ForgetDraggedCard();
    card->Get<CardView>()->ShowBackgroundIndication(false);
    TranslateCard(card, pileView->pileHolder, {GetDiscardPileHeight(false), GetDiscardedRotation()}, {});
    handView->DetectMelds();
}

void BaseTableAnimationView::StopActiveDragging(bool returnCardToPlace)
{
    const auto card = draggedCard;
    if (!card || m_dragStartArea == DragArea::None)
        return;
    if (m_dragStartArea == DragArea::Pile && returnCardToPlace)
        return ReturnDraggedCardToPile();
    ForgetDraggedCard();
    if (m_dragStartArea != DragArea::Hand)
        return card->Destroy();
    handView->SlideCardInToFan(card);
    handView->ArrangeHand();
}

// A card from the stock has been seen, so it cannot go back: its draw goes ahead.
void BaseTableAnimationView::CancelDragOnPopupShown(bool popupShown)
{
    if (popupShown)
        PreventClickThisFrame();
    if (!popupShown || !draggedCard || GameController::Instance()->GameEnded())
        return;
    if (m_dragStartArea == DragArea::Deck)
        TakeDraggedCard([] { PlayerMoves::Instance()->SendDrawCardFromDeck(); });
    else
        StopActiveDragging(true);
}

void BaseTableAnimationView::HandleDragOnAutoPass()
{
    if (draggedCard && m_dragStartArea == DragArea::Deck)
        LogError("The player has drawn a card in a turn that only allows a pass");
    StopActiveDragging(true);
    m_isDragging = false;
    if (passKnockView)
        passKnockView->OnAutoPassPlayed();
}

}
