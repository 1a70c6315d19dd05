#pragma once

#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/services/Registry.h"
#include "common/goods/IMSGoodsList.h"
#include "foundation/Callback.h"

namespace cardGames {

// The manner in which a prize flies from where it was won to where the player keeps it: coins and gems to
// their boxes in the header, and each other kind of goods to its place. Times are in seconds.
struct PrizeFlight {
    static const PrizeFlight standard; // the hourly and the daily bonus
    static const PrizeFlight bonus;    // codes, referrals and other bonuses
    static const PrizeFlight album;
    static const PrizeFlight invite;
    static const PrizeFlight purchase;

    // Takes what is held and flies all of it, with the goods that were credited together with the coins. The
    // header counts up as they land. `done` comes in a later frame, also if there is nothing to fly, no place
    // to fly to, or the flight is cut short.
    void Fly(const Ref<SceneObject>& from, BalanceHold credited, Callback<> done = {}) const;

    // The object that a kind of goods flies to, or null while it is not on the screen. Goods without a place
    // fly to the player's portrait, which is the place of items.
    static inline Registry<GoodsListType, std::function<Ref<SceneObject>()>> places;
    // Flies icons of the leading kind of goods along the course of the flight, one for each good but no more
    // than the flight has. A list of only coins has none.
    static void FlyIcons(CometOverlay::Flight flight, const IMSGoodsList& goods, Callback<> done);

    float time;
    float scale;
    float scaleTime;
    float scaleDelay;
    std::vector<Vector2> path;

private:
    using Landing = std::shared_ptr<const void>; // is released when the last part of the prize has landed

    void FlyCoins(const Ref<SceneObject>& from, int64_t amount, BalanceHold flying,
                  const Landing& landed) const;
    void FlyGems(const Ref<SceneObject>& from, int64_t amount, BalanceHold flying,
                 const Landing& landed) const;
    CometOverlay::Flight Course(CometOverlay::Flight flight, const Ref<SceneObject>& from, int64_t amount,
                                BalanceHold flying) const;
};

}
