/*
 * Computes where the cards of a fanned hand rest and restores the order its player chose.
 * MakeFanSlots turns a card count into positions and tilts along an arc, and NearestSlot and
 * TiltAt look those slots up by horizontal position. InRememberedOrder deals with cards alone.
 */
#include "rummy/table/hand/FanLayout.h"

#include "common/base/Log.h"
#include "rummy/rules/IRummyRules.h"

#include <numbers>

namespace rummy {

namespace {

constexpr float depthPerCard = -0.2F;

}

FanSlots MakeFanSlots(const IRummyRules& rules, int count)
{
    const double radius = rules.HandSpreadRadius();
    const double spread = rules.GetSpread(count);
    double divisor = rules.HandAngleMulti();
    FanSlots slots;
    for (int i = 0; i < count; ++i) {
        // A pair is drawn together a little, the second card more than the first.
        if (count == 2)
            divisor += 0.1;
        // With five cards and a spread of 20, the angles before the division are -10, -5, 0, 5 and
        // 10. A single card is set apart because count - 1 would be zero.
        const double degrees = count == 1 ? 0 : (spread / (count - 1) * i - spread / 2) / divisor;
        const double angle = degrees * std::numbers::pi / 180;
        slots.push_back({{float(radius * std::sin(angle)), float(radius * (std::cos(angle) - 1)),
                          depthPerCard * float(i)},
                         float(-degrees)});
    }
    return slots;
}

int NearestSlot(const FanSlots& slots, float x)
{
    const auto distance = [x](const FanSlot& slot) { return std::abs(slot.position.x - x); };
    // Of two equally near slots the left one wins. Without slots the result is 0, which is no
    // valid index.
    return int(std::ranges::min_element(slots, {}, distance) - slots.begin());
}

float TiltAt(const FanSlots& slots, float x)
{
    if (slots.empty())
        return 0;
    const auto right = std::ranges::find_if(slots, [x](const FanSlot& slot) { return slot.position.x >= x; });
    if (right == slots.begin())
        return slots.front().tilt;
    if (right == slots.end())
        return slots.back().tilt;
    const FanSlot& left = right[-1];
    // As the slots run from left to right, left.x < x <= right.x holds here and the divisor is
    // above zero.
    return std::lerp(left.tilt, right->tilt, (x - left.position.x) / (right->position.x - left.position.x));
}

CardsList InRememberedOrder(const CardsList& hand, const CardsList& remembered)
{
    if (remembered.empty())
        return hand;
    if (hand.size() > remembered.size()) {
        LogWarning("The remembered order has fewer cards than the hand");
        return hand;
    }
    // Each card is taken out when it is found, because two packs hold equal cards.
    CardsList added = hand;
    CardsList ordered;
    for (const Card card : remembered)
        if (added.Remove(card))
            ordered.push_back(card);
    // With equal sizes a leftover is a new card: A B C remembered and D A C held gives A C D. A
    // longer list has to cover the whole hand, so a leftover there means that the two do not
    // match.
    if (remembered.size() > hand.size() && !added.empty()) {
        LogWarning("The remembered order has other cards than the hand");
        return hand;
    }
    return ordered += added;
}

}
