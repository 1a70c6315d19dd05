#pragma once

#include "cardGames/rewards/CometOverlay.h"
#include "foundation/Callback.h"

namespace cardGames {

// The manner in which the coins of a reward fly to the coin box. Times are in seconds.
struct CoinFlight {
    static const CoinFlight Standard; // the hourly and the daily bonus
    static const CoinFlight Bonus;    // codes, referrals and other bonuses
    static const CoinFlight Invite;
    static const CoinFlight Purchase;

    // The coin box counts up by the amount, which the model must already hold. `done` comes in a later frame,
    // also if there is no box or the flight is cut short.
    void Fly(const Ref<SceneObject>& from, int64_t amount, Callback<> done = {}) const;
    // The same for a flight whose comets, target and counter the caller has chosen.
    void Fly(CometOverlay::Flight flight, Callback<> done) const;

    float time;
    float scale;
    float scaleTime;
    float scaleDelay;
    std::vector<Vector2> path;
};

}
