/*
 * Lays cards out on an arc and lets the player drag one through them. The children of m_cards are
 * the resting cards in order; a dragged card moves to m_above, while m_gap remembers its place. A
 * press chooses the card, the start of a drag lifts it, OnFrame moves it and the gap, and the end
 * of the drag offers it to listeners or puts it back. Arrange sends the resting cards to their
 * places after each change.
 */
#include "app/proving/CardFan.h"

#include "engine/data/Format.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"

#include <numbers>

namespace app::proving {

using namespace engine;
using cardGames::Card;
using cardGames::CardsList;

namespace {

// Of the way to the pointer, in a frame; and how a fast card leans.
constexpr float pursuit = 0.55F;
// Degrees for each unit moved sideways in a frame: 20 units give 9 degrees, and from about 31
// units on mostLean is the limit.
constexpr float lean = 0.45F;
constexpr float mostLean = 14;
constexpr float leaning = 0.2F;

constexpr float ToRadians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

}

REGISTER_COMPONENT(CardFan)

void CardFan::Describe(Members<CardFan>& members)
{
    members.Field("radius", &CardFan::m_radius)
        .Field("step", &CardFan::m_step)
        .Field("scale", &CardFan::m_scale)
        .Field("reach", &CardFan::m_reach)
        .Field("cards", &CardFan::m_cards)
        .Field("count", &CardFan::m_count)
        .Field("above", &CardFan::m_above)
        .Event("take", &CardFan::OnTaken)
        .Event("makeRoom", &CardFan::OnMadeRoom);
}

std::vector<Ref<ProvingCard>> CardFan::Cards() const
{
    std::vector<Ref<ProvingCard>> cards;
    for (const auto& child : m_cards->Children())
        cards.push_back(child->Get<ProvingCard>());
    // The limit matters if cards were given away during the drag and the gap now lies past the
    // end.
    if (m_held)
        cards.insert(cards.begin() + std::min(m_gap, int(cards.size())), m_held);
    return cards;
}

CardsList CardFan::Codes() const
{
    CardsList codes;
    for (const auto& card : Cards())
        codes.push_back(card->Card());
    return codes;
}

Ref<ProvingCard> CardFan::Find(Card code) const
{
    for (const auto& card : Cards())
        if (card->Card() == code)
            return card;
    return {};
}

void CardFan::Take(const Ref<ProvingCard>& card)
{
    card->Object()->SetParent(m_cards.Get());
    Arrange();
}

Ref<ProvingCard> CardFan::Give(Card code)
{
    const auto card = Find(code);
    // Letting go here ends the drag: OnFrame stops moving the card, and OnEndDrag finds nothing to
    // put back.
    if (card == m_held) {
        card->SetHeld(false);
        m_held = {};
    }
    card->Object()->SetParent(Object());
    Arrange();
    return card;
}

void CardFan::Order(const CardsList& codes)
{
    // Moving the named cards to the end in turn leaves the others in front: A B C D ordered by C A
    // becomes B D C A.
    for (Card code : codes)
        if (const auto card = Find(code))
            card->Object()->SetLastSibling();
    Arrange();
}

Lie CardFan::LieOf(int index, int count) const
{
    // The middle of the hand is at 0 degrees. With five cards, a step of 2 and a radius of 1000,
    // the first is at -4 degrees, about 70 units left and 2.4 down, turned by 4.
    const float degrees = (float(index) - float(count - 1) / 2) * m_step;
    const float angle = ToRadians(degrees);
    return {{m_radius * std::sin(angle), m_radius * (std::cos(angle) - 1)}, -degrees, m_scale};
}

void CardFan::Arrange()
{
    const auto cards = m_cards->Children();
    const bool hasGap = m_held && !m_away;
    // With four resting cards and a gap at 2, they take places 0, 1, 3 and 4 of five. Once the
    // dragged card is away, they close up.
    const int places = int(cards.size()) + hasGap;
    for (int i = 0; i < int(cards.size()); ++i)
        cards[size_t(i)]->Get<ProvingCard>()->GoTo(*m_cards, LieOf(i + (hasGap && i >= m_gap), places),
                                                   "card-to-hand");
    if (m_count)
        m_count->SetText(data::Format(m_count->Pattern(), cards.size()));
}

// --- the dragged card

void CardFan::OnTouched(const ui::PointerEventPointer& event)
{
    if (!m_held)
        m_touched = event->hit->GetAbove<ProvingCard>();
}

void CardFan::OnBeginDrag(const ui::PointerEventPointer& event)
{
    const auto point = Screen::OntoPlane(*m_above, event->pressPosition);
    if (m_held || !m_touched || !point)
        return;
    SceneObject* card = m_touched->Object();
    // Read before the card changes its parent, which takes it out of this order.
    m_gap = card->SiblingIndex();
    m_away = false;
    m_held = m_touched;
    m_drag = event;
    // A motion still running would pull against OnFrame.
    motion::StopAllOf(card);
    card->SetParent(m_above.Get());
    // Measured under the new parent, in whose plane the point lies too.
    m_grip = card->LocalPosition().Flat() - *point;
    m_held->SetHeld(true);
    OnTaken.Raise();
}

// It hurries after the pointer and leans into its way, while the others make room.
void CardFan::OnFrame()
{
    if (!m_held)
        return;
    SceneObject* card = m_held->Object();
    const auto point = Screen::OntoPlane(*m_above, m_drag->position);
    if (!point)
        return;
    const Vector2 before = card->LocalPosition().Flat();
    const Vector2 way = (*point + m_grip - before) * pursuit;
    const Vector2 place = before + way;
    card->SetLocalPosition(Vector3(place));
    const float turn = card->LocalRotation().z;
    card->SetLocalRotation({0, 0, turn + (std::clamp(-way.x * lean, -mostLean, mostLean) - turn) * leaning});

    const int others = m_cards->ChildCount();
    // Reverses LieOf for small angles: at radius 1000 and step 2 a place is about 35 units wide,
    // so with four others an x of 70 gives slot 4, the last.
    const float slot = place.x / (m_radius * ToRadians(m_step)) + float(others) / 2;
    const int gap = std::clamp(int(std::lround(slot)), 0, others);
    const bool away = place.y > m_reach;
    // While the card is away the gap does not matter, but leaving or returning always rearranges
    // the hand.
    if (std::exchange(m_away, away) == away && (away || gap == m_gap))
        return;
    if (!away)
        m_gap = gap;
    Arrange();
    OnMadeRoom.Raise();
}

void CardFan::OnEndDrag(const ui::PointerEventPointer& event)
{
    if (event != m_drag)
        return;
    m_drag = nullptr;
    // Raised while the card is still held, so that a listener can take it with Give.
    if (m_held && m_away)
        OnThrown.Raise(m_held->Card());
    // Nobody took it.
    const auto card = std::exchange(m_held, {});
    if (!card)
        return;
    card->SetHeld(false);
    card->Object()->SetParent(m_cards.Get());
    card->Object()->SetSiblingIndex(m_gap);
    Arrange();
    OnOrdered.Raise();
}

void CardFan::OnPointerClick(const ui::PointerEventPointer& event)
{
    // The count must be exactly 2, so a third quick click does not throw the card again.
    if (!event->dragging && event->clickCount == 2 && m_touched)
        OnThrown.Raise(m_touched->Card());
}

}
