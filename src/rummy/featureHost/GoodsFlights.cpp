#include "rummy/featureHost/GoodsFlights.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/base/SceneUtils.h"
#include "engine/core/Jobs.h"
#include "rummy/featureHost/HostedFeature.h"

namespace rummy {

namespace {

constexpr int mostComets = 5;

Ref<SceneObject> GetGemTarget()
{
    if (const auto counter = HostedFeature::CounterOnTop(GoodsListType::MiniGameGems))
        return counter;
    if (const auto box = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Gems))
        return box->Coin_box_target();
    return SceneUtils::GetRootGameObject("RightTopMarker");
}

}

void GoodsFlights::ShowGemsComet(const Ref<SceneObject>& origin, BalanceHold gems, Callback<> done,
                                 bool showGemBox, Vector2 gemBoxOffset)
{
    if (gems.Gems() < 1)
        return engine::Post(done);
    const auto overlay =
        OverlaysManager::Instance()->ShowCometOverlay(done, showGemBox, showGemBox, gemBoxOffset);
    if (!overlay)
        return;
    overlay->BlockRaycasts();
    CometOverlay::Flight flight = CometOverlay::ToGemBox();
    if (!showGemBox)
        flight.target_object = GetGemTarget();
    if (!flight.target_object)
        return OverlaysManager::Instance()->HideOverlay(overlay);
    flight.num_objects = int(std::min<int64_t>(gems.Gems(), mostComets));
    flight.start_object = origin;
    flight.path_points = {{0.6F, 0.6F}};
    flight.flight_time = 1;
    flight.held = gems.TakeAll();
    flight.comet_scale_factor = 1.5F;
    flight.comet_scale_timing = 0.5F;
    flight.comet_scale_delay = 0.5F;
    overlay->FlyComets(std::move(flight));
}

void GoodsFlights::ShowItemComet(const Ref<SceneObject>& origin, const IMSGoodsList& goods,
                                 const Ref<SceneObject>& target, Callback<> done)
{
    PrizeFlight::FlyIcons({.num_objects = mostComets,
                           .start_object = origin,
                           .target_object = target,
                           .path_points = {{0.3F, 0.5F}},
                           .between_items_delay = 0.15F,
                           .comet_scale_factor = 0.5F,
                           .comet_scale_timing = 2},
                          goods, std::move(done));
}

}
