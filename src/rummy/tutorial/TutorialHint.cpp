/*
 * Loops a tap or drag animation over the table and shades the cards it is not about. The pose is
 * derived wholly from the time since the hint was enabled, so nothing carries over between loops.
 * From and To are worked out in every frame, so the pointer follows cards and spots that move.
 */
#include "rummy/tutorial/TutorialHint.h"

#include "rummy/table/TableViews.h"

namespace rummy {

namespace {

constexpr double tapTime = 1.4;
constexpr double dragTime = 2.6;
const Vector3 raisedFinger{14, -18, 0};
constexpr Vector2 besideCaption{0.3F, -0.12F}; // in parts of a spot's size, from its middle
constexpr Colour shade{0.52F, 0.5F, 0.47F, 1};

// Rises smoothly from 0 to 1 between two times.
float Ramp(double time, double from, double to)
{
    // Clamped, then eased: between 0.3 and 0.55, a time of 0.425 gives 0.5, and times outside give
    // 0 or 1.
    const auto part = float(std::clamp((time - from) / (to - from), 0.0, 1.0));
    return part * part * (3 - 2 * part);
}

}

REGISTER_COMPONENT(TutorialHint, m_gesture, m_spot, m_slot, m_litCards, m_pointer, m_finger, m_ring)

// --- positions

Vector3 TutorialHint::SpotPosition() const
{
    const auto object = ObjectAt(m_spot);
    if (!object)
        return {};
    const Rect area = object->Rectangle();
    // A tap lands at 0.8 of the width and 0.38 of the height, a drag in the middle.
    const Vector2 part = m_gesture == Gesture::Tap ? besideCaption : Vector2();
    return object->ToWorld(
        {area.x + area.width * (0.5F + part.x), area.y + area.height * (0.5F + part.y), 0});
}

Vector3 TutorialHint::From() const
{
    if (m_gesture != Gesture::DragToSpot)
        return SpotPosition();
    // If the hand lacks the first lit card, the drag both begins and ends at the spot.
    for (const auto& card : TableViews::Hand()->Cards())
        if (card->cardModel == CardsList(m_litCards).at(0))
            return card->Object()->ToWorld({-card->Object()->Width() / 4, 0, 0});
    return SpotPosition();
}

Vector3 TutorialHint::To() const
{
    if (m_gesture != Gesture::DragToHand)
        return SpotPosition();
    const auto hand = TableViews::Hand();
    // Asks for the layout of a hand with one more card, as it will be after the drop.
    return hand->Object()->ToWorld(
        hand->GetTargetPositionAndRotationForIndex(hand->baseHandSize + 1, m_slot).position);
}

// --- showing

void TutorialHint::OnLateFrame()
{
    const bool isAtTable = bool(TableViews::Hand());
    m_pointer->SetActive(isAtTable && m_gesture != Gesture::None);
    if (!isAtTable)
        return;
    ShadeOtherCards();
    const double age = Clock::Now() - m_shownAt;
    if (m_gesture == Gesture::Tap)
        ShowTap(std::fmod(age, tapTime));
    else
        ShowDrag(std::fmod(age, dragTime));
}

void TutorialHint::ShowTap(double time)
{
    // The difference of two ramps is a pulse: up by 0.55, held until 0.75, down by 1.1.
    const float pressed = Ramp(time, 0.3, 0.55) - Ramp(time, 0.75, 1.1);
    const float spread = Ramp(time, 0.5, 1.2);
    m_pointer->SetPosition(From());
    m_finger->SetLocalPosition(raisedFinger * (1 - pressed));
    m_ring->Object()->SetLocalScale(0.3F + spread);
    // Before the ring spreads, 1 - spread would be 1 and show it too early.
    m_ring->SetAlpha(spread > 0 ? 1 - spread : 0);
}

void TutorialHint::ShowDrag(double time)
{
    // Grips by 0.5, travels from 0.7 to 1.8 and lets go by 2.3. The pointer has faded out by 2.6,
    // so its jump back is not seen.
    const float held = Ramp(time, 0.2, 0.5) - Ramp(time, 2, 2.3);
    m_pointer->SetPosition(From() + (To() - From()) * Ramp(time, 0.7, 1.8));
    m_pointer->Get<ui::CanvasGroup>()->SetAlpha(Ramp(time, 0, 0.2) - Ramp(time, 2.3, dragTime));
    m_finger->SetLocalPosition(raisedFinger * (1 - held));
    m_ring->Object()->SetLocalScale(0.6F);
    m_ring->SetAlpha(held);
}

void TutorialHint::ShadeOtherCards()
{
    // A filled list means that the shading is done. While no lit card is in the hand it stays
    // empty, and the next frame tries again.
    if (m_litCards.empty() || !m_shaded.empty())
        return;
    const CardsList lit(m_litCards);
    const auto isLit = [&](const auto& card) { return lit.Contains(card->cardModel); };
    const auto& hand = TableViews::Hand()->Cards();
    if (std::ranges::none_of(hand, isLit)) // The server has dealt others.
        return;
    for (const auto& card : hand)
        if (!isLit(card))
            m_shaded.emplace_back(card)->SetTint(shade);
}

void TutorialHint::OnDisabled()
{
    // Emptying the list lets the next showing shade anew. A card may be gone by now, hence the
    // test.
    for (const auto& card : std::exchange(m_shaded, {}))
        if (card)
            card->SetTint({});
}

}
