#pragma once

#include "common/comm/QueueLock.h"
#include "engine/ui/Receivers.h"
#include "rummy/table/CardView.h"
#include "rummy/table/TableFollower.h"

namespace rummy {

class BaseHandView;
class DrawFromDeckButtonView;
class MeldManager;
class PassKnockButtonView;
class PickFromDiscardButtonView;
class ShuffleView;

// Turns the player's gestures into moves and flies the cards between stock, pile and hand. Its animations set
// the pace of a match: each holds a lock of the Game queue until it ends, so that the next message waits.
//
// Each game derives its own view. The drag support is in TableDragging.cpp, the flights in TableFlights.cpp.
// ShuffleView shows the deal and the opponent's moves, and RoundEndView the end of a round.
class BaseTableAnimationView : public TableFollower,
                               public ui::PressReceiver,
                               public ui::ReleaseReceiver,
                               public ui::DragReceiver {
    COMPONENT(BaseTableAnimationView)

public:
    using Action = std::function<void()>;
    using Pointer = ui::PointerEventPointer;
    enum class DragArea { None, Deck, Pile, Hand, Meld };

    static constexpr double translationTime = 0.35;

    // --- following the table
    void StopListeningToTableEvents() override;
    void RematchRefresh();
    // Clears the table before it is rebuilt from the model.
    virtual void HideAndDestroyToRefresh(bool hideAndDestroyEverything);
    virtual void HandleReconnect(const CardsList& cards, const CardsList& discardPile);
    virtual void HandleEndRoundReconnect();
    void BetweenRoundsReconnect();
    static bool IsConnected();
    void ShowPassTutorial();
    virtual void PressKnockFromTutorial(const Ref<SceneObject>& button) = 0;

    // --- cards and piles
    Card GetCardFromModel(int index) const; // of the player's hand, or none
    Ref<CardView> MakeCard(const Ref<SceneObject>& parent) const;
    CardViews GetCardsView(const CardsList& cards, const Ref<SceneObject>& parent) const;
    void SetDiscardPile(const CardsList& pile);
    static float GetDiscardedRotation();
    void ShowDeck(bool show);
    void HideDeckAndPile(); // for the end of a round

    // --- the pointer; a tutorial forwards gestures to these
    // The drag of a card begins as soon as the card may be taken.
    bool WantsDrag(const ui::PointerEvent& event) const override;
    void OnPointerDown(const Pointer& event) override { HandlePress(event); }
    void OnBeginDrag(const Pointer& event) override { HandleDragStart(event); }
    void OnDrag(const Pointer& event) override { HandleDrag(event); }
    void OnPointerUp(const Pointer& event) override { HandleRelease(event); }
    void OnEndDrag(const Pointer& event) override { HandleDragEnd(event); }
    virtual void HandlePress(const Pointer& event);
    virtual void HandleDragStart(const Pointer&) {}
    virtual void HandleDrag(const Pointer&) {}
    virtual void HandleRelease(const Pointer& event);
    virtual void HandleDragEnd(const Pointer&) {}

    bool OverHandArea(const Pointer& event) const;
    bool OverPileArea(const Pointer& event) const;
    bool OverDeckArea(const Pointer& event) const;
    virtual void StopActiveDragging(bool returnCardToPlace);
    void HandleDragOnAutoPass();
    void ForgetGesture(); // also a tap that still waits
    void BlockDiscard();
    void CancelAllDragging() { ForgetDraggedCard(); }

    // --- the player's moves
    virtual void MoveCardToHand(const Ref<SceneObject>& card, Action onLanded);
    virtual void ThrowCard(const Ref<CardView>& card, bool sendDiscardCommand, Action onLanded = {});
    void ThrowCard(Card card, bool sendDiscardCommand, Action onLanded = {});
    // With `autoDiscard` the message is left to `onThrowDone`.
    void ThrowCardFromAnywhere(const Ref<SceneObject>& card, bool autoDiscard, Action onThrowDone = {});

    // Flies the card of a draw that was sent without knowing it, and calls back when the hand has settled.
    virtual void ShowDrawnCard(Card card, Action shown);

    // Lays a lasting card on the pile in place of an animated one.
    virtual void PutRealCardInDiscardPile(const Ref<CardView>& card, bool handlePassOwnership);

    // --- the start of a round
    virtual void EnableMeldViewArea(bool /*enable*/, bool /*isFadeIn*/) {}
    // Takes what the game does between the deal and the first turn, and then calls the action.
    virtual void PlayStartGameTurnAnimation(Action action);

    Ref<DrawFromDeckButtonView> deckView;
    Ref<PickFromDiscardButtonView> pileView;
    Ref<PassKnockButtonView> passKnockView; // only at the gin table
    Ref<BaseHandView> handView;
    Ref<rummy::MeldManager> meldManager; // only at the gin table
    Ref<rummy::ShuffleView> shuffleView;
    Ref<SceneObject> opponentHolder; // where the opponent's cards come from

    Ref<SceneObject> draggedCard;
    Ref<SceneObject> cardInTransit;
    bool isDraggingInHand = false;

    Event<> OnMeldAdded;
    Event<> OnPlayerSwitch;
    Event<> OnCardAdd;

protected:
    static constexpr double quickTransformTime = 0.15;
    static constexpr float discardPileMaxRot = 10;
    static constexpr float cardThickness = 0.2F;
    static constexpr float cardYOffsetOfPointer = 10;

    void OnFieldsSet() override;
    void Subscribe() override;
    void Unsubscribe() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;

    // The parts of a reconnect that both games share.
    void ResumeListening();
    void RebuildCards(const CardsList& cards, const CardsList& discardPile);

    // --- gestures
    // Whether the player may move: without a popup, and with a standing connection.
    static bool AcceptsGesture();
    virtual bool IsTap(const ui::PointerEvent& event) const; // at its release
    virtual void Tap(const Pointer&) {}
    // Whether a gesture that began where this one did is only early, because the last move still plays.
    virtual bool MustWait() const;
    // Whether the stock or the pile gives the player a card now.
    bool MayTakeFrom(DragArea area) const;
    void ExplainWrongMove(DragArea area);
    static void AskForDraw();
    static bool IsOver(const SceneObject& area, Vector2 screenPoint);
    static bool IsOver(const SceneObject& area, const Pointer& event)
    {
        return IsOver(area, event->position);
    }
    // Whether a drag was interrupted, or ends outside the window. That is not a drop.
    static bool IsCancelled(const Pointer& event) { return !event->hit; }
    // Whether the table plays something that leaves the player nothing to decide. A press then hurries it.
    virtual bool PlaysByItself() const;
    virtual DragArea UpdateDragArea(const Pointer& event);
    // Returns the point of the table under the pointer, or nullopt if there is none.
    virtual std::optional<Vector3> SetDraggedPosition(const Pointer& event);
    // Begins a drag of the stock's top card. If the server hides it, draws it as a tap does and returns
    // false.
    bool LiftStockCard(const Pointer& event);
    void GripCard(const Ref<SceneObject>& card, Vector2 screenPoint); // it keeps its distance to the pointer
    void AttachCardToPointer(const Pointer& event, bool flip);        // the dragged card glides under it
    void ForgetDraggedCard();
    // Completes a take from the stock or the pile, and calls `send` when the card is in the fan.
    void TakeDraggedCard(Action send);
    virtual void CancelDragOnPopupShown(bool popupShown);

    // --- flights
    // Where a flight ends, in the units of its new parent.
    struct Landing {
        Vector3 position{};
        float tilt = 0;
        float scale = 1;
    };
    void TranslateCard(const Ref<SceneObject>& card, const Ref<SceneObject>& toHolder, const Landing& landing,
                       Action onLanded);
    void FlipCardFromDeck(const Ref<SceneObject>& card);
    void StopAllTweens(); // of the flights and the fan, without their completions
    Vector3 GetDiscardPileHeight(bool fromModel) const;
    Ref<CardView> ShowDiscardedCard(Card card);
    void HideOldMonopolyItems(const Ref<CardView>& topCard);

    DragArea m_dragStartArea = DragArea::None;
    DragArea m_currentDragArea = DragArea::None;
    bool m_canDiscardFromHandOnly = false;
    Ref<CardView> m_pressedCard;
    Ref<CardView> m_previousCard; // of the press before, to tell a double tap from taps on two cards
    Event<> m_onMoveCardToHand;   // the card has landed

private:
    Routine TapWhenReady(Pointer event);
    void SetHandNumOfCards();
    void ValidateNumberOfCardsInHand();
    void StartPassTutorial(RummyGameState state);
    Ref<CardView> LayOnPile(Card card, CardView::Options options);
    void ReturnDraggedCardToPile();
    void PlaceDraggedCard();

    TemplatePointer m_cardTemplate;

    Vector3 m_pointer; // on the table, in world units
    Vector3 m_grip;    // from there to the dragged card
    motion::Tween m_attach;
    Routine m_tap; // that waits for the end of the last move
};

}
