/*
 * Lays out the player's cards as a fan in which the order of the child objects is the order of the
 * hand. The number of cards selects a list of slots, and each card heads for the slot of its own
 * index, by a tween when the hand is arranged or by small steps in each frame. Dragging changes a
 * card's index, after which the new order goes into the model and the melds are detected again.
 * Clearing and rebuilding lock the hand, which stops sorting and the work per frame until it is
 * unlocked. The slots of a size must exist before cards can be placed by it.
 */
#include "rummy/table/hand/BaseHandView.h"

#include "cardGames/table/MarkedCards.h"
#include "common/base/Log.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Theme.h"
#include "rummy/match/GameController.h"
#include "rummy/match/Reconnection.h"
#include "rummy/rules/GinHand.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/hand/HandArranger.h"

#include <numbers>

namespace rummy {

namespace {

constexpr float inSlotDistance = 0.001F;
constexpr float dragBarrierShare = 0.995F; // of the hand area's height
constexpr double dealingTime = 0.28;
constexpr double straighteningTime = 0.1;

Ref<BaseTableAnimationView> AnimationView()
{
    // Null while there is no factory, a case that ArrangeHand allows for.
    const auto factory = RummyGTFactory::Instance();
    return factory ? factory->GetAnimationView() : nullptr;
}

}

REGISTER_COMPONENT(BaseHandView, m_cardTemplate, m_cardScale, m_maxStep, m_auxiliaryHand, m_handArea,
                   m_cardsOriginPoint, m_meldsIndicationSprites)

void BaseHandView::OnCreated()
{
    // Frames stay off until UnlockHand turns them on.
    SetEnabled(false);
    MarkedCards::Changed.Add(this, &BaseHandView::RefreshMarks);
}

// --- reading

CardsList BaseHandView::GetCardsInHand(bool updateModel)
{
    // Every read replaces the remembered order, even one that leaves the model alone, and
    // GiveCardsToClient later rebuilds the fan from it.
    m_currentHand.clear();
    for (const auto& card : Cards())
        m_currentHand.push_back(card->cardModel);
    if (updateModel)
        GameController::Instance()->UpdateCardsOrderInHand(m_currentHand);
    return m_currentHand;
}

Ref<CardView> BaseHandView::GetCardViewFromCard(Card card) const
{
    for (const auto& view : Cards())
        if (view->cardModel == card)
            return view;
    // A missing view means that the fan and the caller disagree about the hand, so the table is
    // requested anew before the throw.
    Reconnection::Instance()->ReconnectForRefresh(false);
    throw Error("tried to retrieve card that is not in hand: " + card.ToString());
}

// --- slots

void BaseHandView::SetDefaultPositionsAndRotations(int handSize)
{
    // Slots are built once for each size and then reused.
    if (!m_slots.contains(handSize))
        m_slots[handSize] = MakeFanSlots(*GameController::Instance()->rummyRules, handSize);
}

void BaseHandView::InitSpecialHandSize(int size)
{
    const int defaultSize = GameController::Instance()->rummyRules->DefaultHandSize();
    currNumOfCardsInHand = baseHandSize = size;
    // The size plus one is for the turn, when a drawn card is held as well.
    for (const int count : {size, size + 1}) {
        // The slots for the default size and for one more must already exist, or `at` throws. With
        // a default of 10 and a size of 7, seven cards take slots 2 to 8 of the 11, as (11 - 7) /
        // 2 is 2, and eight cards take slots 1 to 8 of the 10. Choosing by parity keeps both
        // centred.
        const FanSlots& whole = m_slots.at(defaultSize + count % 2);
        const auto first = whole.begin() + (std::ssize(whole) - count) / 2;
        m_slots.try_emplace(count, first, first + count);
    }
}

const FanSlots& BaseHandView::SlotsFor(int handSize) const
{
    // Being static, the empty list can be returned by reference, and callers test for it with
    // `empty`.
    static const FanSlots none;
    const auto found = m_slots.find(handSize);
    return found == m_slots.end() ? none : found->second;
}

FanSlot BaseHandView::GetTargetPositionAndRotationForIndex(int handSize, int index) const
{
    const FanSlots& slots = SlotsFor(handSize);
    return index >= 0 && index < std::ssize(slots) ? slots[size_t(index)] : FanSlot();
}

// --- locking

void BaseHandView::LockHand()
{
    m_allowHandArrangement = false;
}

void BaseHandView::UnlockHand()
{
    // Needed besides the flag, because OnCreated and the end of a game switch the whole component
    // off.
    SetEnabled(true);
    m_allowHandArrangement = true;
}

void BaseHandView::NormalSortingOrder()
{
    Get<ui::Canvas>()->SetTestsHits(true);
}

void BaseHandView::TopSortingOrder()
{
    Get<ui::Canvas>()->SetTestsHits(false);
}

void BaseHandView::ChangeSortingOrder(int order)
{
    Get<ui::Canvas>()->SetOrder(order);
    // One order higher, so cards that have left the fan are drawn above it.
    m_auxiliaryHand->Get<ui::Canvas>()->SetOrder(order + 1);
}

// --- filling and clearing

Ref<CardView> BaseHandView::MakeCard(Card card, const Ref<SceneObject>& parent) const
{
    const auto view = m_cardTemplate->Make<CardView>(parent);
    view->SetCard(card);
    return view;
}

void BaseHandView::GiveCardToClient()
{
    // The number of cards already in the fan serves as the index of the next one: with four cards
    // there, index 4 asks for the fifth.
    const Card card = AnimationView()->GetCardFromModel(NumOfCardsInHand());
    if (card.IsNone())
        return;
    const auto view = MakeCard(card, m_cardsOriginPoint);
    view->ShowBack();
    view->TurnOver(true, dealingTime);
    view->Object()->SetParent(Object());
    // The count in use is not raised during the deal, so the card flies straight to the slot that
    // it will have in the full hand.
    MoveCardToPosition(view->Object(), -1, {}, dealingTime);
}

Ref<CardView> BaseHandView::AddCardToHand(Card card)
{
    const auto view = MakeCard(card, Object());
    view->Object()->SetLocalScale(m_cardScale);
    MoveCardToPosition(view->Object(), -1, {}, handArrangementTime);
    return view;
}

void BaseHandView::GiveCardsToClient(const CardsList& hand)
{
    // Set before any card is added, because MoveCardToPosition picks the slots by this count.
    currNumOfCardsInHand = int(hand.size());
    LockHand();
    m_currentHand =
        m_currentHand.empty() ? HandArranger::OptimalOrder(hand) : InRememberedOrder(hand, m_currentHand);
    for (const Card card : m_currentHand)
        AddCardToHand(card);
    UnlockNextFrame();
}

Routine BaseHandView::UnlockNextFrame()
{
    co_await NextFrame();
    UnlockHand();
    DetectMelds();
}

void BaseHandView::ClearHand(bool rememberLastHand)
{
    LockHand();
    // A pending arrangement would read the empty fan into the model.
    motion::StopAllOf(this);
    // Also drops a pending UnlockNextFrame, which would otherwise unlock the hand just locked
    // here.
    StopAllRoutines();
    for (const auto& holder : {HandTransform(), m_auxiliaryHand})
        for (const auto& card : holder->Children())
            card->Destroy();
    if (!rememberLastHand)
        m_currentHand.clear();
}

// --- placing

void BaseHandView::SetOrder(const CardsList& order)
{
    CardViews unplaced = Cards();
    // Sending each card to the end in turn produces the wanted order: for a fan C A B and the
    // order A B C, the fan becomes C B A, then C A B, then A B C. A placed view is struck off the
    // list, so equal cards find different views, and cards without a view are skipped.
    for (const Card card : order) {
        const auto view = std::ranges::find(unplaced, card, [](const auto& each) { return each->cardModel; });
        if (view == unplaced.end())
            continue;
        (*view)->Object()->SetLastSibling();
        unplaced.erase(view);
    }
    for (const auto& view : unplaced)
        view->Object()->SetParent(m_auxiliaryHand);
}

void BaseHandView::SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone)
{
    Log("The hand is sorted");
    if (!m_allowHandArrangement)
        return;
    SetOrder(sortedOrder);
    const auto done = [this, sortDone = std::move(sortDone)] {
        // If other code has locked the hand meanwhile, that code unlocks it.
        if (m_allowHandArrangement)
            UnlockHand();
        // Runs even if the hand was locked in the meantime; only the unlocking is left out then.
        if (sortDone)
            sortDone();
    };
    ArrangeHand(-1, done, detectMeldsOnDone, false);
}

void BaseHandView::ArrangeHand(int ignoreCard, Action onHandArranged, bool detectMeldsOnDone, bool undoAnim)
{
    // Updated first, since the slots for all the moves below depend on it.
    currNumOfCardsInHand = NumOfCardsInHand();
    // The loop itself holds one count, so that an empty fan completes too.
    const auto pending = std::make_shared<int>(1);
    const auto placed = [=, this] {
        // Whoever brings the count to zero finishes the arrangement. With two cards in place and
        // one moving, the first two raise it to 2 and drop it to 1 at once, the third leaves it at
        // 2, the call after the loop makes it 1, and the end of the tween makes it 0.
        if (--*pending > 0)
            return;
        if (onHandArranged)
            onHandArranged();
        if (detectMeldsOnDone)
            DetectMelds();
    };
    const auto view = AnimationView();
    for (const auto& card : Object()->Children()) {
        // The dragged card belongs to the pointer, and a tween would pull it away.
        if (card->SiblingIndex() == ignoreCard || (view && card == view->draggedCard))
            continue;
        ++*pending;
        MoveCardToPosition(card, -1, placed, undoAnim ? 0 : handArrangementTime);
    }
    placed();
}

void BaseHandView::MoveCardToPosition(const Ref<SceneObject>& card, int position, Action onMoveDone,
                                      double tweenTime)
{
    if (position == -1)
        position = card->SiblingIndex();
    const FanSlots& slots = SlotsFor(currNumOfCardsInHand);
    bool isMoving = false;
    // A bad position is only logged. As nothing moves then, `onMoveDone` still runs at once, and
    // ArrangeHand does not wait forever.
    if (position < 0 || position >= std::ssize(slots)) {
        LogError(Format("tried to move card to position: {0} in hand size of: {1}", position,
                        currNumOfCardsInHand));
    } else {
        const FanSlot& slot = slots[size_t(position)];
        isMoving = (card->LocalPosition() - slot.position).Length() > inSlotDistance;
        const double seconds = isMoving ? tweenTime : 0;
        // Older tweens on this card would pull against the new ones.
        motion::StopAllOf(card.Get());
        const motion::Tween placing = motion::Move(card, slot.position, seconds).Ease(m_placingEase);
        if (const auto view = card->Get<CardView>())
            view->placing = placing;
        motion::Rotate(card, slot.tilt, seconds).Ease(m_placingEase);
        motion::Scale(card, m_cardScale, seconds).Ease(m_placingEase);
    }
    if (!onMoveDone)
        return;
    // The wait belongs to the fan, not to the card. A later placement, which stops the card's
    // tweens, therefore does not swallow the callback, whereas ClearHand, which stops those of the
    // fan, does.
    if (isMoving)
        motion::Sequence(this).Pause(tweenTime).Then(this, std::move(onMoveDone)).Play();
    else
        onMoveDone();
}

void BaseHandView::ResetCardsPositions()
{
    const FanSlots& slots = SlotsFor(currNumOfCardsInHand);
    // The smaller count is the limit, as the fan may hold more or fewer cards than the size in use
    // has slots.
    for (int i = 0; i < std::min(NumOfCardsInHand(), int(slots.size())); ++i)
        Object()->Child(i)->SetLocalPosition(slots[size_t(i)].position);
}

// --- dragging

int BaseHandView::FindDraggedCardIndex(const Ref<SceneObject>& card) const
{
    const FanSlots& slots = SlotsFor(NumOfCardsInHand());
    // Only the horizontal position matters, so lifting a card does not change its index. Without
    // slots it keeps the one it has.
    return slots.empty() ? card->SiblingIndex() : NearestSlot(slots, card->LocalPosition().x);
}

int BaseHandView::DragCardInHand(const Ref<SceneObject>& card)
{
    const int index = FindDraggedCardIndex(card);
    card->SetLocalRotation({0, 0, TiltAt(SlotsFor(NumOfCardsInHand()), card->LocalPosition().x)});
    // The model and the melds are touched only when the card passes into another slot, although
    // this runs in every frame of a drag.
    if (index != card->SiblingIndex()) {
        card->SetSiblingIndex(index);
        GetCardsInHand(true);
        DetectMelds();
    }
    return index;
}

void BaseHandView::SlideCardInToFan(const Ref<SceneObject>& card)
{
    Log("A card moves into the hand");
    // The card must be a child before it is given an index, because both the count and the sibling
    // order come from the fan.
    if (card->Parent() != Object())
        card->SetParent(Object());
    DragCardInHand(card);
}

void BaseHandView::SlideCardOutOfFan(const Ref<SceneObject>& card)
{
    Log("A card is dragged out of the hand");
    card->SetParent(m_auxiliaryHand);
    motion::Rotate(card, 0, straighteningTime);
    // DetectMelds visits only cards in the fan, so the highlight of one that leaves has to be
    // removed here.
    if (const auto view = card->Get<CardView>())
        view->ShowMeldIndication(false);
}

void BaseHandView::KeepBelowDragBarrier(const Ref<SceneObject>& card) const
{
    const Rect area = engine::Screen::BoundsOf(*m_handArea);
    // For an area that starts at y = 100 and is 400 high, the barrier is at 100 + 398 = 498 on the
    // screen, just inside the upper edge. Only the height is capped, so the card still follows the
    // pointer sideways.
    const float barrier = engine::Screen::ToWorld({0, area.y + area.height * dragBarrierShare}).y;
    Vector3 position = card->Position();
    if (position.y <= barrier)
        return;
    position.y = barrier;
    card->SetPosition(position);
}

// --- each frame

void BaseHandView::OnFrame()
{
    if (!m_allowHandArrangement)
        return;
    // Unlocking the hand switches the frames on again.
    if (GameController::Instance()->GameEnded())
        return SetEnabled(false);
    const auto view = AnimationView();
    // While cards are dealt, the fan is not yet the size that its slots are for.
    if (SlotsFor(NumOfCardsInHand()).empty())
        return;
    if (!view->isDraggingInHand)
        Settle(view->draggedCard);
    else if (view->draggedCard)
        FollowDrag(view->draggedCard);
    else
        LogWarning("tried to handle hand with null dragged card");
}

void BaseHandView::FollowDrag(const Ref<SceneObject>& dragged)
{
    // Comes before the loop because it may reorder the children, and the loop relies on the new
    // indices.
    const int gap = DragCardInHand(dragged);
    const FanSlots& slots = SlotsFor(NumOfCardsInHand());
    for (int i = 0; i < NumOfCardsInHand(); ++i) {
        if (i == gap)
            continue;
        SceneObject& card = *Object()->Child(i);
        FanSlot aim = slots[size_t(i)];
        if (std::abs(i - gap) == 1) {
            const float angle = aim.tilt * std::numbers::pi_v<float> / 180;
            // The neighbours of the gap rise along their own tilt rather than straight up. At a
            // tilt of 0 the shift is (0, 32), and at 30 degrees about (-16, 27.7).
            aim.position = aim.position + Vector3(-std::sin(angle), std::cos(angle)) * neighborsExtraHeight;
        }
        StepTowards(card, aim);
    }
}

void BaseHandView::Settle(const Ref<SceneObject>& dragged)
{
    // A dragged card can still be a child here when it has left the hand area but may not leave
    // the fan. It is held below the barrier and goes on choosing its index.
    if (dragged && dragged->Parent() == Object()) {
        KeepBelowDragBarrier(dragged);
        DragCardInHand(dragged);
    }
    const FanSlots& slots = SlotsFor(NumOfCardsInHand());
    for (int i = 0; i < NumOfCardsInHand(); ++i) {
        const auto card = Object()->Child(i);
        const auto view = card->Get<CardView>();
        // Selected cards keep their place, and cards under a running tween are left to it, so the
        // two kinds of motion do not compete.
        if (card != dragged && view && !view->isSelected && !view->placing.IsRunning())
            StepTowards(*card, slots[size_t(i)]);
    }
}

void BaseHandView::StepTowards(SceneObject& card, const FanSlot& slot) const
{
    const Vector3 way = slot.position - card.LocalPosition();
    const float distance = way.Length();
    if (distance <= inSlotDistance)
        return;
    // The same share applies to way and tilt. With a step of 5 and a distance of 20 it is 0.25, so
    // the card moves 5 and makes a quarter of the remaining turn. From 5 or less it lands exactly
    // in the slot.
    const float share = std::min(m_maxStep / distance, 1.F);
    // Brings the angle into the range from -180 to 180, so that 350 counts as -10 and the card
    // turns the short way.
    const float tilt = std::remainder(card.LocalRotation().z, 360.F);
    card.SetLocalPosition(share < 1 ? card.LocalPosition() + way * share : slot.position);
    card.SetLocalRotation({0, 0, std::lerp(tilt, slot.tilt, share)});
}

// --- melds and marks

void BaseHandView::DetectMelds()
{
    if (!allowMeldDetection)
        return;
    // Reading the fan first puts its order into the model and makes the indices of the melds match
    // the positions of the cards.
    const GinHand hand = HandArranger::Instance()->GetMeldsInHand(GetCardsInHand(true), true);
    const CardViews cards = Cards();
    std::vector<SpritePointer> highlights(cards.size());
    m_cardsInMelds = 0;
    for (size_t meld = 0; meld < hand.melds.size(); ++meld) {
        const int length = int(hand.melds[meld].size());
        // A meld covers neighbouring cards from its start index: a start of 3 and a length of 4
        // mark cards 3 to 6. Entries left null switch the highlight off below.
        std::fill_n(highlights.begin() + hand.meldsIdx[meld], length, m_meldsIndicationSprites.at(meld));
        m_cardsInMelds += length;
    }
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i]->ShowMeldIndication(highlights[i] != nullptr, highlights[i]);
}

void BaseHandView::HideAllMeldIndications()
{
    for (const auto& card : Cards())
        card->ShowMeldIndication(false);
    // Stays off until someone allows detection again, so later arrangements do not bring the
    // highlights back.
    allowMeldDetection = false;
}

void BaseHandView::ResetSelectedCards()
{
    for (const auto& card : Cards())
        card->isSelected = false;
}

void BaseHandView::RefreshMarks()
{
    for (const auto& card : Cards())
        card->RefreshMark();
}

void BaseHandView::UseMarkedCards(const std::vector<CardsList>& melds)
{
    const CardsList used = MarkedCards::UsedIn(melds);
    // Melds may name cards that are not in this fan, and those are passed over.
    for (const auto& card : Cards())
        if (used.Contains(card->cardModel))
            card->PlayMarkUsed();
}

}
