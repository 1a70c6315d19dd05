#pragma once

#include "cardGames/rewards/CoinFlight.h"
#include "cardGames/services/Registry.h"
#include "common/goods/IMSGoodsList.h"
#include "foundation/Callback.h"

namespace cardGames {

// Flies a whole prize, which the player owns already, to where it is kept: coins and gems to their boxes in
// the header, and all other goods to their places.
struct GoodsFlight {
    // The object that each kind of goods flies to, or null while it is not on the screen. Such goods stay
    // where they are.
    static inline Registry<GoodsListType, std::function<Ref<SceneObject>()>> Places;

    // `done` comes in a later frame, once everything has landed, and also if there is nothing to fly.
    static void Fly(const Ref<SceneObject>& from, const IMSGoodsList& goods, BalanceHold credited,
                    Callback<> done = {}, const CoinFlight& coins = CoinFlight::Bonus);
    // Flies icons of the leading kind of goods along the course of the flight, one for each good but no more
    // than the flight has. A list of only coins has none.
    static void FlyIcons(CometOverlay::Flight flight, const IMSGoodsList& goods, Callback<> done);
};

}
