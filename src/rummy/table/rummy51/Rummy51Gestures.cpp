// The part of TableAnimationsViewRummy51 that reads taps and drags.
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

#include "common/popups/ToastManager.h"
#include "engine/scene/Screen.h"
#include "rummy/match/MatchServices.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/hand/Rummy51HandView.h"
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"
#include "rummy/table/rummy51/Rummy51Hints.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"

namespace rummy {

using enum RummyGameState;

namespace {

constexpr float stepInGroup = 76;
constexpr float shareOfSizeOverMelds = 0.6F; // so that the dragged cards hide less of them
constexpr double discardBoxDelay = 1;        // a card that has just left the stock is not lost by accident

void AskForSingleDiscard()
{
    ToastManager::Instance()->ShowInstantToast("Choose one card to discard");
}

}

// --- areas

bool TableAnimationsViewRummy51::OverMeldArea(const Pointer& event) const
{
    return IsOver(*m_meldAreaBox, event);
}

bool TableAnimationsViewRummy51::OverDiscardArea(const Pointer& event) const
{
    return Clock::Now() >= m_discardBoxOpensAt && IsOver(*m_discardBoxPosition, event);
}

BaseTableAnimationView::DragArea TableAnimationsViewRummy51::UpdateDragArea(const Pointer& event)
{
    if (const DragArea area = BaseTableAnimationView::UpdateDragArea(event); area != DragArea::None)
        return area;
    return OverMeldArea(event) ? DragArea::Meld : OverDiscardArea(event) ? DragArea::Pile : DragArea::None;
}

std::string TableAnimationsViewRummy51::GetCurrentMeldOver(const Pointer& event) const
{
    for (const auto& meld : m_entireMeldViewHolder->GetAllMeldViews())
        if (IsOver(*meld->Object(), event))
            return meld->meldId;
    return {};
}

// A slot is narrow, so the whole of its meld counts too. Of several slots the nearest wins.
Ref<Rummy51Highlight> TableAnimationsViewRummy51::SlotUnder(const Pointer& event) const
{
    Ref<Rummy51Highlight> nearest;
    float shortest = INFINITY;
    for (const auto& slot : m_melds->GetAllHighlights()) {
        const SceneObject& place = *slot->Object();
        const float distance = std::abs(engine::Screen::FromWorld(place.Position()).x - event->position.x);
        if (distance < shortest && (IsOver(place, event) || IsOver(*place.Parent(), event))) {
            shortest = distance;
            nearest = slot;
        }
    }
    return nearest;
}

// --- what is allowed

bool TableAnimationsViewRummy51::AcceptsInput() const
{
    return m_table && !m_pending && !IsHuntWorking() && !IsGoingOutWorking() && IsConnected();
}

// A move that the server has not answered yet decides what the next one may be.
bool TableAnimationsViewRummy51::MustWait() const
{
    return m_pending || BaseTableAnimationView::MustWait();
}

bool TableAnimationsViewRummy51::WantsDrag(const ui::PointerEvent& event) const
{
    return AcceptsInput() && BaseTableAnimationView::WantsDrag(event);
}

// --- presses and taps

void TableAnimationsViewRummy51::HandlePress(const Pointer& event)
{
    BaseTableAnimationView::HandlePress(event);
    if (!m_table || !AcceptsGesture() || draggedCard)
        return;
    m_discardBoxOpensAt = 0; // It was closed to the drag before.
    const auto card = event->hit ? event->hit->GetAbove<CardView>() : nullptr;
    const bool isOverSource = OverDeckArea(event) || OverPileArea(event); // where a card may fly back from
    const bool isInHand = card && card->Object()->Parent() == m_hand->HandTransform() && !isOverSource;
    m_previousCard = std::exchange(m_pressedCard, isInHand ? card : nullptr);
    m_dragStartArea = m_currentDragArea = isInHand              ? DragArea::Hand
                                          : OverDeckArea(event) ? DragArea::Deck
                                                                : UpdateDragArea(event);
    m_tapAndHoldTimer.Stop();
    m_hasHeld = false;
    if (isInHand)
        m_tapAndHoldTimer = TapAndHoldTimer();
}

bool TableAnimationsViewRummy51::IsTap(const ui::PointerEvent& event) const
{
    return BaseTableAnimationView::IsTap(event) && !m_hasHeld;
}

void TableAnimationsViewRummy51::HandleRelease(const Pointer& event)
{
    m_tapAndHoldTimer.Stop();
    BaseTableAnimationView::HandleRelease(event);
}

void TableAnimationsViewRummy51::Tap(const Pointer& event)
{
    if (!AcceptsInput() || (m_dragStartArea == DragArea::Hand && !m_pressedCard))
        return;
    if (m_dragStartArea == DragArea::Hand)
        return TapCard(event->clickCount >= 2 && m_pressedCard == m_previousCard);
    const CardViews selected = m_selection->currSelected;
    if (!selected.empty()) {
        // The selected cards go where the player points.
        if (IsIn(PlayerTurnDiscard) && m_dragStartArea == DragArea::Meld)
            AddMeldOnTableV2(WithIndices(selected), event);
        else if (IsIn(PlayerTurnDiscard) && m_dragStartArea == DragArea::Pile)
            selected.size() == 1 ? ThrowCard(selected.front(), true) : AskForSingleDiscard();
    } else if (m_dragStartArea == DragArea::Deck ||
               (m_dragStartArea == DragArea::Pile && IsOver(*pileView->PileArea(), event->pressPosition))) {
        MayTakeFrom(m_dragStartArea) ? TakeCardByTap() : ExplainWrongMove(m_dragStartArea);
    }
}

void TableAnimationsViewRummy51::TapCard(bool isSecondTap)
{
    if (IsIn(PlayerTurnDraw))
        return AskForDraw();
    if (!IsIn(PlayerTurnDiscard))
        return;
    if (isSecondTap)
        return ThrowCard(m_pressedCard, true);
    if (m_pressedCard->isSelected) {
        m_selection->DeselectCards(m_pressedCard);
    } else {
        m_selection->SelectCard(m_pressedCard);
        Sounds().playCardSelected();
    }
    ShowPotentialHighlights(m_selection->currSelected);
}

void TableAnimationsViewRummy51::TakeCardByTap()
{
    const bool fromDeck = m_dragStartArea == DragArea::Deck;
    const auto card = fromDeck ? deckView->HandleClick() : pileView->HandleClick(true);
    m_hints->StopDeckBlink();
    if (!card)
        return;
    if (fromDeck)
        RummyStateController::Instance()->SetLastSeenTopDeckCard(m_table->topDeckCard);
    m_table->GetPlayer(GameController::client)->AddCardToHand(card->Get<CardView>()->cardModel, fromDeck);
}

void TableAnimationsViewRummy51::ShowDrawnCard(Card card, Action shown)
{
    BaseTableAnimationView::ShowDrawnCard(card, std::move(shown));
    m_table->GetPlayer(GameController::client)->AddCardToHand(card, true);
}

Routine TableAnimationsViewRummy51::TapAndHoldTimer()
{
    co_await RealSeconds(m_tapHoldTime); // A slow frame counts its game time before the release is seen.
    m_previousCard = nullptr;            // A press that was held is no second click.
    m_hasHeld = IsIn(PlayerTurnDraw);
    if (m_hasHeld)
        AskForDraw();
    else if (IsIn(PlayerTurnDiscard) && AcceptsInput())
        SetMeldOnTapAndHold();
}

void TableAnimationsViewRummy51::SetMeldOnTapAndHold()
{
    const CardViews before = m_selection->currSelected;
    // A player who holds a selected card is about to drag the selection.
    if (before.size() > 1 && std::ranges::count(before, m_pressedCard) > 0)
        return;
    const std::vector<CardViews> melds = m_hand->HighlightedMelds();
    const auto isOfCard = [this](const CardViews& meld) {
        return std::ranges::count(meld, m_pressedCard) > 0;
    };
    const auto meld = std::ranges::find_if(melds, isOfCard);
    if (meld == melds.end())
        return;
    m_hasHeld = true;
    m_selection->DeselectAllCards();
    HideHighlights();
    // The meld goes in as a whole, because its first cards alone need not pass the rule of selection.
    for (const auto& card : *meld)
        card->isSelected = true;
    for (const auto& card : *meld)
        m_selection->SelectCard(card);
    Sounds().playMeldSelected();
}

// --- the beginning of a drag

void TableAnimationsViewRummy51::HandleDragStart(const Pointer& event)
{
    m_tapAndHoldTimer.Stop();
    if (!WantsDrag(*event))
        return;
    if (m_dragStartArea == DragArea::Hand)
        BeginHandDrag(event);
    else
        DragAndAdd(event, m_dragStartArea == DragArea::Pile);
    ShowPotentialHighlights(m_dragged.cards);
}

void TableAnimationsViewRummy51::BeginHandDrag(const Pointer& event)
{
    Sounds().playPlayerPickCardFromHand();
    if (m_pressedCard->isSelected && m_selection->currSelected.size() > 1) {
        m_dragged = WithIndices(m_selection->currSelected);
        GripCard(CreateDraggedCardHolder(), event->pressPosition);
        m_hand->ArrangeHand(-1, {}, false, false);
        return;
    }
    m_selection->ClearCurrSelectedCards();
    m_dragged = WithIndices({m_pressedCard});
    GripCard(m_pressedCard->Object(), event->pressPosition);
    m_hand->ArrangeHand();
    isDraggingInHand = true;
    m_currentDragArea = DragArea::Hand;
}

// The cards gather around the one that the player holds.
Ref<SceneObject> TableAnimationsViewRummy51::CreateDraggedCardHolder()
{
    const auto holder = SceneObject::Make("SelectedCards", m_hand->AuxiliaryHand());
    holder->SetPosition(m_pressedCard->Object()->Position());
    holder->SetLocalScale(m_hand->CardScale());
    const CardViews& cards = m_dragged.cards;
    const float step = stepInGroup / m_hand->CardScale();
    float x = -step * float(std::ranges::find(cards, m_pressedCard) - cards.begin());
    for (const auto& view : cards) {
        const Ref card = view->Object();
        motion::StopAllOf(card.Get());
        card->SetParent(holder);
        motion::Move(card, {std::exchange(x, x + step), 0}, quickTransformTime);
        motion::Rotate(card, 0, quickTransformTime);
    }
    return holder;
}

// The move is sent as the drag begins, so the card can go straight to a meld or to the pile.
void TableAnimationsViewRummy51::DragAndAdd(const Pointer& event, bool fromPile)
{
    if (fromPile) {
        draggedCard = pileView->GetTopCard();
        AttachCardToPointer(event, false);
    } else if (!LiftStockCard(event)) {
        return;
    }
    m_dragged = {{draggedCard->Get<CardView>()}, {m_hand->NumOfCardsInHand()}};
    m_table->SetState(PlayerTurnDrawToDiscard);
    if (fromPile) {
        Sounds().playPickUpCardFromPile();
        return Moves().SendPickUpCardFromDiscardPile();
    }
    m_discardBoxOpensAt = Clock::Now() + discardBoxDelay;
    Moves().SendDrawCardFromDeck();
}

// --- during a drag

void TableAnimationsViewRummy51::HandleDrag(const Pointer& event)
{
    if (!draggedCard || !SetDraggedPosition(event))
        return;
    if (const DragArea area = UpdateDragArea(event); area != m_currentDragArea)
        EnterArea(area);
    const auto aimed = SlotUnder(event);
    for (const auto& slot : m_melds->GetAllHighlights())
        slot->EnableHighlightIndication(slot == aimed);
}

void TableAnimationsViewRummy51::EnterArea(DragArea area)
{
    const DragArea left = std::exchange(m_currentDragArea, area);
    const bool isSingle = m_dragged.cards.size() == 1;
    if (isSingle && (area == DragArea::Hand || left == DragArea::Hand)) {
        isDraggingInHand = area == DragArea::Hand;
        isDraggingInHand ? m_hand->SlideCardInToFan(draggedCard) : m_hand->SlideCardOutOfFan(draggedCard);
        m_hand->DetectMelds();
    }
    motion::Scale(draggedCard, m_hand->CardScale() * (area == DragArea::Meld ? shareOfSizeOverMelds : 1),
                  quickTransformTime);

    const bool wouldDiscard = isSingle && area == DragArea::Pile && m_dragStartArea != DragArea::Pile &&
                              (IsIn(PlayerTurnDiscard) || IsIn(PlayerTurnDrawToDiscard));
    m_hints->ShowOverDiscard(wouldDiscard);
    if (wouldDiscard)
        m_hints->StopDiscardHelpAnimation();
}

// The table cannot change while the player holds a card in the own turn, so this runs once for each card.
void TableAnimationsViewRummy51::ShowPotentialHighlights(const CardViews& cards)
{
    HideHighlights();
    if (cards.size() != 1 || !(IsIn(PlayerTurnDiscard) || IsIn(PlayerTurnDrawToDiscard)))
        return;
    if (IsContractMet())
        m_melds->HighlightAllMelds(cards.front()->cardModel);
    if (m_melds->GetAllHighlights().empty() && IsIn(PlayerTurnDiscard))
        m_hints->PlayDiscardHelpAnimation();
}

void TableAnimationsViewRummy51::HideHighlights()
{
    m_melds->DisableAllHighlights();
    m_hints->StopDiscardHelpAnimation();
    m_hints->ShowOverDiscard(false);
}

void TableAnimationsViewRummy51::StopDiscardHelpAnimation()
{
    m_hints->StopDiscardHelpAnimation();
}

// --- the end of a drag

void TableAnimationsViewRummy51::HandleDragEnd(const Pointer& event)
{
    // A reconnect rebuilds the table, the dragged cards included.
    if (!draggedCard || Game().IsInReconnect())
        return;
    if (IsCancelled(event))
        return CancelDragOnPopupShown(true);
    const TakenCards taken = ReleaseDraggedCards();
    const bool mayMove = IsIn(PlayerTurnDiscard) && IsConnected();
    if (m_currentDragArea == DragArea::Hand)
        return DropInHand(taken);
    if (mayMove && m_currentDragArea == DragArea::Meld)
        return AddMeldOnTableV2(taken, event);
    // The card that was just taken from the pile does not go straight back.
    if (mayMove && m_currentDragArea == DragArea::Pile && m_dragStartArea != DragArea::Pile &&
        taken.cards.size() == 1)
        return Discard(taken);

    if (IsIn(PlayerTurnDraw))
        AskForDraw();
    else if (mayMove && m_currentDragArea == DragArea::Pile && taken.cards.size() > 1)
        AskForSingleDiscard();
    else if (m_table->IsOpponentTurn() && m_currentDragArea != DragArea::None)
        ToastManager::Instance()->ShowInstantToast("It's almost your turn");
    MoveCardsBackToHandView(taken);
}

// Ends the drag and leaves the cards where they are. A drawn card now belongs to the player.
TableAnimationsViewRummy51::TakenCards TableAnimationsViewRummy51::ReleaseDraggedCards()
{
    const auto holder = draggedCard;
    ForgetDraggedCard();
    m_pressedCard = nullptr; // a drag is not the first half of a double tap
    const TakenCards taken = std::exchange(m_dragged, {});
    if (taken.cards.size() > 1) {
        for (const auto& card : taken.cards)
            card->Object()->SetParent(m_hand->AuxiliaryHand());
        holder->Destroy();
    }
    if (IsIn(PlayerTurnDrawToDiscard)) {
        Game().PhaseToDiscard();
        m_table->GetPlayer(GameController::client)
            ->AddCardToHand(taken.cards.front()->cardModel, m_dragStartArea == DragArea::Deck);
    }
    return taken;
}

// A single card goes into the nearest place of the fan. A group goes in where its first card is.
void TableAnimationsViewRummy51::DropInHand(TakenCards taken)
{
    const Ref first = taken.cards.front()->Object();
    const auto isToItsLeft = [&](const auto& card) {
        return card->Object()->Position().x < first->Position().x;
    };
    int index = taken.cards.size() == 1 ? m_hand->DragCardInHand(first)
                                        : int(std::ranges::count_if(m_hand->Cards(), isToItsLeft));
    for (int& each : taken.indices)
        each = index++;
    MoveCardsBackToHandView(taken);
    Sounds().cardDragged();
}

// A card from the stock or the pile has already been taken, so every interrupted drag ends in the hand.
void TableAnimationsViewRummy51::StopActiveDragging(bool)
{
    if (!draggedCard)
        return;
    MoveCardsBackToHandView(ReleaseDraggedCards());
    ForgetGesture();
}

void TableAnimationsViewRummy51::CancelDragOnPopupShown(bool popupShown)
{
    if (popupShown && !Game().GameEnded())
        StopActiveDragging(true);
}

}
