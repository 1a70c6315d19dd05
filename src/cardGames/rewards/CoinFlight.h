#pragma once

#include "cardGames/rewards/CometOverlay.h"
#include "foundation/Callback.h"

namespace cardGames {

// The manner in which the coins or gems of a reward fly to their box in the header. Times are in seconds.
struct CoinFlight {
    static const CoinFlight Standard; // the hourly and the daily bonus
    static const CoinFlight Bonus;    // codes, referrals and other bonuses
    static const CoinFlight Album;
    static const CoinFlight Invite;
    static const CoinFlight Purchase;

    // Takes what is held and flies the coins and the gems to the header, which counts them up. `done` comes
    // in a later frame, also if there is nothing to fly, no box to fly to, or the flight is cut short.
    void Fly(const Ref<SceneObject>& from, BalanceHold credited, Callback<> done = {}) const;

    float time;
    float scale;
    float scaleTime;
    float scaleDelay;
    std::vector<Vector2> path;

private:
    void FlyTo(CometOverlay::Flight flight, const Ref<SceneObject>& from, int64_t amount, BalanceHold flying,
               const std::shared_ptr<const void>& landed) const;
};

}
