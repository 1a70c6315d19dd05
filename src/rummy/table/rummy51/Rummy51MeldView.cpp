#include "rummy/table/rummy51/Rummy51MeldView.h"

#include "rummy/table/rummy51/MeldRowLayout.h"

namespace rummy {

using motion::Ease;

namespace {

constexpr double contractionTime = 0.4;
constexpr double delayBetweenCards = 0.05;
// How far a slot looks out from under the end of a meld. Two of them fit between the closest melds.
constexpr float slotReach = 32;

}

REGISTER_COMPONENT(Rummy51MeldView, m_meldHolder, leftHighlight, rightHighlight, jokerHighlight)

void Rummy51MeldView::InsertCards(const CardViews& cards, int index)
{
    for (const auto& card : cards) {
        card->Object()->SetParent(m_meldHolder);
        card->Object()->SetSiblingIndex(index++);
        card->EnableRaycasting(false);
        card->ShowMeldIndication(false);
        m_arriving.push_back(card);
    }
}

void Rummy51MeldView::RepositionMeldCards(const MeldRowLayout& row, size_t index, bool atOnce)
{
    DisableHighlightSlots();
    const CardViews cards = Cards();
    m_cardScale = row.scale;
    m_step = row.scale * row.step;

    // The meld's own rectangle moves at once, so that it can be aimed at while the cards are on their way.
    const float width = row.WidthOf(index);
    const Vector3 shift = Vector3(row.LeftOf(index) + width / 2, 0) - Object()->LocalPosition();
    Object()->SetLocalPosition(Object()->LocalPosition() + shift);
    Object()->SetSize({width, row.scale * MeldRowLayout::cardHeight});

    m_places.clear();
    const float first = -row.OffsetOf(index, int(cards.size()) - 1) / 2;
    double delay = 0;
    for (const auto& card : cards) {
        m_places.push_back(first + row.OffsetOf(index, int(m_places.size())));
        const Vector3 place(m_places.back(), 0);
        const Ref object = card->Object();
        motion::StopAllOf(object.Get());
        if (atOnce) {
            object->SetLocalPosition(place);
            object->SetLocalRotation({});
            object->SetLocalScale(m_cardScale);
            continue;
        }
        object->SetLocalPosition(object->LocalPosition() - shift);
        const bool isArriving = std::ranges::count(m_arriving, card) > 0;
        MoveCard(card, place, isArriving ? std::exchange(delay, delay + delayBetweenCards) : 0);
    }
    // Arriving cards pass over the hand. The meld's other cards go with them, to keep their order.
    if (!atOnce && !m_arriving.empty()) {
        for (const auto& card : cards) {
            card->SetInFlight(true);
            motion::Sequence(card.Get())
                .Pause(delay + contractionTime)
                .Then(card.Get(), &CardView::SetInFlight, false)
                .Play();
        }
    }
    m_arriving.clear();
}

void Rummy51MeldView::MoveCard(const Ref<CardView>& card, Vector3 place, double delay)
{
    const Ref object = card->Object();
    motion::Move(object, place, contractionTime).Delay(delay).Ease(Ease::InOutSine);
    motion::Rotate(object, 0, contractionTime).Delay(delay).Ease(Ease::InOutSine);
    motion::Scale(object, m_cardScale, contractionTime).Delay(delay).Ease(Ease::InOutSine);
}

void Rummy51MeldView::PlayBurst()
{
    Get<motion::Animator>()->Play("burst", 0);
}

// --- drop slots

void Rummy51MeldView::ShowSlot(AddToMeldMode mode, int jokerIndex)
{
    const Ref<Rummy51Highlight> slot = Slots()[size_t(mode)];
    slot->meldId = meldId;
    slot->mode = mode;
    slot->jokerIndex = jokerIndex;
    const float x = mode == AddToMeldMode::LEFT    ? m_places.front() - slotReach
                    : mode == AddToMeldMode::Right ? m_places.back() + slotReach
                                                   : m_places.at(size_t(jokerIndex));
    slot->Object()->SetLocalPosition({x, 0});
    slot->Object()->SetLocalScale(m_cardScale);
    // The cards after a joker cover all of it but its index, and the slot is no wider than what shows.
    if (mode == AddToMeldMode::TakeJoker) {
        const bool isLast = jokerIndex + 1 == std::ssize(m_places);
        const float width = isLast ? MeldRowLayout::cardWidth : m_step / m_cardScale;
        slot->Object()->SetWidth(width);
        slot->Object()->SetLocalPosition({x - m_cardScale * (MeldRowLayout::cardWidth - width) / 2, 0});
    }
    slot->Object()->SetActive(true);
}

void Rummy51MeldView::DisableHighlightSlots()
{
    for (const auto& slot : Slots())
        slot->Object()->SetActive(false);
}

}
