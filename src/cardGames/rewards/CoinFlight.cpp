/*
 * Sends a credited reward to the header as up to two flights, one of coins and one of gems, each
 * on its own comet overlay. Fly divides the hold between them, and FlyTo applies the timing, scale
 * and path of the chosen style. Both share one token, whose release posts the caller's callback.
 */
#include "cardGames/rewards/CoinFlight.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/core/Jobs.h"

namespace cardGames {

const CoinFlight CoinFlight::Standard{1.5F, 3, 1, 0.5F, {{0, 0}, {0.8F, 0.4F}}};
const CoinFlight CoinFlight::Bonus{0.75F, 2, 0.3F, 0.3F, {{0.4F, 0.4F}}};
// Without path points the comets fly straight to the box.
const CoinFlight CoinFlight::Album{0.75F, 2, 0.3F, 0.3F, {}};
const CoinFlight CoinFlight::Invite{1, 2, 0.5F, 0.5F, {{0.5F, 0.4F}}};
const CoinFlight CoinFlight::Purchase{1, 1.5F, 0.5F, 0.5F, {{0.6F, 0.6F}}};

// A shared_ptr with a deleter runs it even for a null pointer, once the last copy is gone. If
// nothing flies, the local copy is the last, and `done` is posted as Fly returns.
void CoinFlight::Fly(const Ref<SceneObject>& from, BalanceHold credited, Callback<> done) const
{
    // The last flight to end releases it.
    const std::shared_ptr<const void> landed(nullptr, [done](const void*) { engine::Post(done); });
    BalanceHold flying = credited.TakeAll();
    if (const int64_t coins = flying.Coins(); coins > 0)
        FlyTo(CometOverlay::ToCoinBox(), from, coins, flying.Split(coins), landed);
    if (const int64_t gems = flying.Gems(); gems > 0)
        FlyTo(CometOverlay::ToGemBox(), from, gems, flying.Split(0, gems), landed);
}

void CoinFlight::FlyTo(CometOverlay::Flight flight, const Ref<SceneObject>& from, int64_t amount,
                       BalanceHold flying, const std::shared_ptr<const void>& landed) const
{
    if (!flight.target_object)
        return;
    // Has to be read before the hold is moved into the flight.
    const bool areGems = flying.Gems() > 0;
    // No more comets than units: 3 gems fly as 3 comets, 800 coins as the preset 5.
    flight.num_objects = int(std::min<int64_t>(amount, flight.num_objects));
    flight.start_object = from;
    flight.held = std::move(flying);
    flight.flight_time = time;
    flight.comet_scale_factor = scale;
    flight.comet_scale_timing = scaleTime;
    flight.comet_scale_delay = scaleDelay;
    flight.path_points = path;
    const auto overlays = OverlaysManager::Instance();
    // Does nothing when called. It exists for its captured copy of the token, which holds back
    // `done` for as long as the closure lives.
    const auto release = [landed] {};
    if (const auto overlay = overlays->ShowCometOverlay(Unowned(release), false, !areGems))
        overlay->FlyComets(std::move(flight));
    if (areGems)
        overlays->FixCoinBoxDepth(true, true);
}

}
