#pragma once

#include "rummy/rules/Meld.h"
#include "rummy/table/CardView.h"
#include "rummy/table/hand/FanLayout.h"

namespace rummy {

// The player's cards as a fan: its children from left to right. The order in the player's model follows the
// fan, never the other way round.
class BaseHandView : public Component {
    COMPONENT(BaseHandView)

public:
    using Action = std::function<void()>;

    static constexpr double handArrangementTime = 0.22;
    static constexpr float neighborsExtraHeight = 32;
    static constexpr float maxStep = 5;

    // --- reading
    CardViews Cards() const { return CardsUnder(*Object()); }
    int NumOfCardsInHand() const { return Object()->ChildCount(); }
    // With `updateModel` the fan overwrites the player's hand in the model: never ask for that during the
    // deal.
    virtual CardsList GetCardsInHand(bool updateModel);
    // Asks the server for the table again and throws if the fan does not hold the card.
    Ref<CardView> GetCardViewFromCard(Card card) const;
    virtual std::vector<Meld> GetMeldList() const { return {}; }

    Ref<SceneObject> HandTransform() const { return Object(); }
    const Ref<SceneObject>& HandArea() const { return m_handArea; }
    const Ref<SceneObject>& AuxiliaryHand() const { return m_auxiliaryHand; }
    float CardScale() const { return m_cardScale; }

    // --- slots
    virtual void SetDefaultHandSize() = 0;
    // For variants with fewer cards: their slots are the middle ones of the default fan.
    void InitSpecialHandSize(int size);
    void ResetCurrentHandSize() { currNumOfCardsInHand = baseHandSize; }
    // The middle of the fan if there is no such slot.
    FanSlot GetTargetPositionAndRotationForIndex(int handSize, int index) const;

    // --- locking: nothing is sorted, dragged or settled in a locked hand
    bool HandArrangementAllowed() const { return m_allowHandArrangement; }
    void LockHand();
    void UnlockHand();
    void ResetHand() { UnlockHand(); }
    void NormalSortingOrder(); // the cards take the pointer
    void TopSortingOrder();    // they ignore it
    void ChangeSortingOrder(int order);

    // --- filling and clearing
    void GiveCardToClient(); // deals the next card of the model's hand
    // Rebuilds the fan at once, in the remembered order where that still fits. A restart has forgotten it,
    // and then the hand is sorted.
    void GiveCardsToClient(const CardsList& hand);
    Ref<CardView> AddCardToHand(Card card);
    virtual void ClearHand(bool rememberLastHand);
    void OverrideCurrentHand(CardsList hand) { m_currentHand = std::move(hand); }

    // --- placing
    // A locked hand stays as it is and does not call `sortDone`.
    virtual void SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone);
    // Sends every card but the one at `ignoreCard` to its slot; `undoAnim` puts them there at once.
    virtual void ArrangeHand(int ignoreCard, Action onHandArranged, bool detectMeldsOnDone, bool undoAnim);
    void ArrangeHand() { ArrangeHand(-1, {}, true, false); }
    // Position -1 is the card's own index. `onMoveDone` comes also when a later placement takes the card
    // over.
    virtual void MoveCardToPosition(const Ref<SceneObject>& card, int position, Action onMoveDone,
                                    double tweenTime);
    void ResetCardsPositions();

    // --- dragging
    // Gives the card the index and the tilt of the slot that it is over, and returns that index.
    int DragCardInHand(const Ref<SceneObject>& card);
    int FindDraggedCardIndex(const Ref<SceneObject>& card) const;
    virtual void SlideCardInToFan(const Ref<SceneObject>& card);
    virtual void SlideCardOutOfFan(const Ref<SceneObject>& card);
    void KeepBelowDragBarrier(const Ref<SceneObject>& card) const;

    // --- melds and marks
    virtual void DetectMelds();
    void AllowMeldDetection(bool allow) { allowMeldDetection = allow; }
    void HideAllMeldIndications(); // and stops detecting them
    void ResetSelectedCards();
    const SpritePointer& GetMeldAddingCardMaterial() const { return m_meldsIndicationSprites.back(); }
    // Plays the effect of the marked cards that these melds use up.
    void UseMarkedCards(const std::vector<CardsList>& melds);
    int CardsInMelds() const { return m_cardsInMelds; } // as last highlighted

    int currNumOfCardsInHand = 13; // the hand size whose slots are in use
    int baseHandSize = 13;         // between turns
    bool allowMeldDetection = true;

protected:
    void OnCreated() override;
    void OnFrame() override;

    void SetDefaultPositionsAndRotations(int handSize);
    const FanSlots& SlotsFor(int handSize) const; // empty if the size has none

    // The two halves of a frame: with a card dragged inside the fan, and without.
    virtual void FollowDrag(const Ref<SceneObject>& dragged);
    virtual void Settle(const Ref<SceneObject>& dragged);

    Ref<SceneObject> m_auxiliaryHand; // holds cards that have left the fan
    Ref<SceneObject> m_handArea;
    Ref<SceneObject> m_cardsOriginPoint;
    std::vector<SpritePointer> m_meldsIndicationSprites; // by meld; the last one marks added cards
    motion::Ease m_placingEase = motion::Ease::InOutSine;

private:
    Ref<CardView> MakeCard(Card card, const Ref<SceneObject>& parent) const;
    void SetOrder(const CardsList& order); // Cards that it lacks leave the fan.
    void StepTowards(SceneObject& card, const FanSlot& slot) const;
    void RefreshMarks();
    Routine UnlockNextFrame();

    TemplatePointer m_cardTemplate;
    float m_cardScale = 1;
    float m_maxStep = maxStep; // how far a settling card moves in a frame
    std::map<int, FanSlots> m_slots;
    CardsList m_currentHand; // the order last read; it outlives a reconnect
    bool m_allowHandArrangement = true;
    int m_cardsInMelds = 0;
};

}
