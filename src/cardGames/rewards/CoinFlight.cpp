#include "cardGames/rewards/CoinFlight.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/core/Jobs.h"

namespace cardGames {

const CoinFlight CoinFlight::Standard{1.5F, 3, 1, 0.5F, {{0, 0}, {0.8F, 0.4F}}};
const CoinFlight CoinFlight::Bonus{0.75F, 2, 0.3F, 0.3F, {{0.4F, 0.4F}}};
const CoinFlight CoinFlight::Invite{1, 2, 0.5F, 0.5F, {{0.5F, 0.4F}}};
const CoinFlight CoinFlight::Purchase{1, 1.5F, 0.5F, 0.5F, {{0.6F, 0.6F}}};

void CoinFlight::Fly(const Ref<SceneObject>& from, int64_t amount, Callback<> done) const
{
    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    flight.num_objects = int(std::min<int64_t>(amount, flight.num_objects));
    flight.start_object = from;
    flight.amount = amount;
    Fly(std::move(flight), std::move(done));
}

void CoinFlight::Fly(CometOverlay::Flight flight, Callback<> done) const
{
    const auto finish = [done] { engine::Post(done); };
    if (!flight.target_object || flight.num_objects <= 0)
        return finish();

    flight.flight_time = time;
    flight.comet_scale_factor = scale;
    flight.comet_scale_timing = scaleTime;
    flight.comet_scale_delay = scaleDelay;
    flight.path_points = path;
    if (const auto overlay = OverlaysManager::Instance()->ShowCometOverlay(Unowned(finish)))
        overlay->FlyComets(std::move(flight));
}

}
