#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

class IRummyRules;

// Where a card rests in the fan, in the fan's own units, and its tilt in degrees.
struct FanSlot {
    Vector3 position;
    float tilt = 0;
};
using FanSlots = std::vector<FanSlot>; // from left to right

// The slots of a hand of that size, on the arc that the rules give.
FanSlots MakeFanSlots(const IRummyRules& rules, int count);

// The slot that is nearest to a horizontal position, and the tilt of the arc there.
int NearestSlot(const FanSlots& slots, float x);
float TiltAt(const FanSlots& slots, float x);

// The cards of `hand` in the order that the player had given them. Cards that are new come last.
CardsList InRememberedOrder(const CardsList& hand, const CardsList& remembered);

}
