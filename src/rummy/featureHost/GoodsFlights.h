#pragma once

#include "common/goods/IMSGoodsList.h"
#include "foundation/BalanceHold.h"
#include "foundation/Callback.h"

namespace rummy {

// Flies goods that the player owns already. `done` comes in a later frame in any case, also if there is
// nothing to fly.
struct GoodsFlights {
    // Gems fly to the feature's own counter, if it has one, or else to the header's gem box. With
    // `showGemBox` they fly to a box that is shown for them, at an offset from its usual corner.
    static void ShowGemsComet(const Ref<SceneObject>& origin, BalanceHold gems, Callback<> done = {},
                              bool showGemBox = true, Vector2 gemBoxOffset = {});
    // Flies up to five icons of the leading kind of goods. A list of only coins has none.
    static void ShowItemComet(const Ref<SceneObject>& origin, const IMSGoodsList& goods,
                              const Ref<SceneObject>& target, Callback<> done = {});
};

}
