#include "cardGames/rewards/CoinFlight.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/core/Jobs.h"

namespace cardGames {

const CoinFlight CoinFlight::Standard{1.5F, 3, 1, 0.5F, {{0, 0}, {0.8F, 0.4F}}};
const CoinFlight CoinFlight::Bonus{0.75F, 2, 0.3F, 0.3F, {{0.4F, 0.4F}}};
const CoinFlight CoinFlight::Album{0.75F, 2, 0.3F, 0.3F, {}};
const CoinFlight CoinFlight::Invite{1, 2, 0.5F, 0.5F, {{0.5F, 0.4F}}};
const CoinFlight CoinFlight::Purchase{1, 1.5F, 0.5F, 0.5F, {{0.6F, 0.6F}}};

void CoinFlight::Fly(const Ref<SceneObject>& from, BalanceHold credited, Callback<> done) const
{
    BalanceHold flying = credited.TakeAll();
    const bool areGems = flying.Coins() <= 0;
    const int64_t amount = areGems ? flying.Gems() : flying.Coins();
    CometOverlay::Flight flight = areGems ? CometOverlay::ToGemBox() : CometOverlay::ToCoinBox();
    const auto finish = [done] { engine::Post(done); };
    if (!flight.target_object || amount <= 0)
        return finish();

    flight.num_objects = int(std::min<int64_t>(amount, flight.num_objects));
    flight.start_object = from;
    flight.held = std::move(flying);
    flight.flight_time = time;
    flight.comet_scale_factor = scale;
    flight.comet_scale_timing = scaleTime;
    flight.comet_scale_delay = scaleDelay;
    flight.path_points = path;
    const auto overlays = OverlaysManager::Instance();
    if (const auto overlay = overlays->ShowCometOverlay(Unowned(finish), false, !areGems))
        overlay->FlyComets(std::move(flight));
    if (areGems)
        overlays->FixCoinBoxDepth(true, true);
}

}
