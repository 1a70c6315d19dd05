#include "rummy/table/gin/MeldView.h"

#include "engine/ui/Canvas.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/TableView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

using motion::Ease;

namespace {

// The player's cards hover for a moment before they fly, those further right for longer.
constexpr double meldTimeInAir = 0.165;
constexpr double pauseAfterHover = 0.125;
constexpr double delayBetweenDescendingCardsInMeld = 0.08;
constexpr double playerFlightTime = 0.25;
constexpr double playerPause = 0.05;
constexpr double opponentFlightTime = 0.3;
constexpr double opponentPause = 0.035;

constexpr float relativeEndLiftOffPoint = 0.2F; // of the way to its slot
constexpr float liftOffHeight = 300;
constexpr double shiftInHandTime = 0.17;
constexpr double highlightDelay = 0.2;

}

REGISTER_COMPONENT(MeldView)

void MeldView::OnCreated()
{
    if (const auto screen = TableView::Instance())
        screen->OnCardsFolded.Add(this, &MeldView::Remove);
}

Vector3 MeldView::SlotOf(int index) const
{
    const float step = (Object()->Width() - cardWidth) / float(std::max(NumOfCardsInMeld() - 1, 1));
    return {cardWidth / 2 + step * float(index), 0, -float(index + 1)};
}

// --- laying it out

void MeldView::Init(CardViews cardsInMeld, double delay, int sortingOrder, bool oppoMeld, Action animDone)
{
    Get<ui::Canvas>()->SetOrder(sortingOrder);
    m_cardViews = std::move(cardsInMeld);
    for (const auto& card : m_cardViews) {
        motion::StopAllOf(card->Object());
        card->Object()->SetParent(Object());
        card->EnableRaycasting(false);
    }
    BuildMeld(delay, oppoMeld, std::move(animDone));
}

Routine MeldView::BuildMeld(double delay, bool oppoMeld, Action animDone)
{
    if (delay > 0)
        co_await Seconds(delay);
    const int count = NumOfCardsInMeld();
    for (int started = 0; started < count; ++started) {
        const int index = oppoMeld ? started : count - 1 - started;
        if (index == 0) {
            const auto sounds = RummySoundsController::Instance();
            oppoMeld ? sounds->playOppSeriesReveal() : sounds->playPlayerSeriesReveal();
        }
        MoveCard(index, oppoMeld, [=] {
            if (index == 0 && animDone)
                animDone();
        });
        co_await Seconds(oppoMeld ? opponentPause : playerPause);
    }
}

void MeldView::MoveCard(int index, bool oppoMeld, Action landed)
{
    const Ref card = m_cardViews[size_t(index)]->Object();
    const double start =
        oppoMeld ? 0 : meldTimeInAir + delayBetweenDescendingCardsInMeld * index + pauseAfterHover;
    const double time = oppoMeld ? opponentFlightTime : playerFlightTime;
    motion::Sequence(this)
        .Insert(start,
                motion::Move(card, SlotOf(index), time).Ease(oppoMeld ? Ease::OutQuint : Ease::OutQuart))
        .Join(motion::Scale(card, 1, time).Ease(oppoMeld ? Ease::OutQuad : Ease::OutQuart))
        .Join(motion::Rotate(card, 0, time).Ease(Ease::OutQuart))
        .Then(this, std::move(landed))
        .Play();
}

// --- laying off

Routine MeldView::AddCardToMeld(Ref<CardView> card, bool attachToLeft, double delay, Action animDone)
{
    card->DisableMeldIndication();
    co_await Seconds(delay);
    RummySoundsController::Instance()->playAddToMeld();

    const Ref object = card->Object();
    const int index = attachToLeft ? 0 : NumOfCardsInMeld();
    motion::StopAllOf(object.Get());
    object->SetParent(Object());
    object->SetSiblingIndex(index);
    m_cardViews.insert(m_cardViews.begin() + index, card);
    for (int i = 0; i < NumOfCardsInMeld(); ++i)
        if (i != index)
            motion::Move(m_cardViews[size_t(i)], SlotOf(i), shiftInHandTime).Ease(Ease::InOutSine);

    const Vector3 from = object->LocalPosition();
    const Vector3 liftOff =
        from + (SlotOf(index) - from) * relativeEndLiftOffPoint + Vector3(0, 0, -liftOffHeight);
    const SpritePointer highlight = RummyGTFactory::Instance()->GetHandView()->GetMeldAddingCardMaterial();
    card->SetInFlight(true);
    motion::Sequence(this)
        .Append(motion::Move(object, liftOff, liftOffTime).Ease(Ease::OutSine))
        .Join(motion::Rotate(object, 0, liftOffTime).Ease(Ease::OutSine))
        .Append(motion::Move(object, SlotOf(index), landInMeldTime).Ease(Ease::InQuad))
        .CallAt(highlightDelay, this, [card, highlight] { card->ShowMeldIndication(true, highlight); })
        .Then(this,
              [card, animDone] {
                  card->SetInFlight(false);
                  if (animDone)
                      animDone();
              })
        .Play();
}

}
