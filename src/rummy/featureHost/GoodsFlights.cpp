/*
 * Animates goods flying from a place on the screen to where their balance is shown. Gems get an
 * overlay of their own with a single configured flight, which takes over the held balance; other
 * goods go to PrizeFlight as icons. Both paths limit the number of flying objects, which therefore
 * says little about the amount won.
 */
#include "rummy/featureHost/GoodsFlights.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/base/SceneUtils.h"
#include "engine/core/Jobs.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

namespace {

constexpr int mostComets = 5;

// Tries the counter of the feature on top, then the header's gem box, and last a marker in the
// scene. The result may still be null, which the caller checks.
Ref<SceneObject> GetGemTarget()
{
    if (const auto counter = HostedFeature::CounterOnTop(GoodsListType::MiniGameGems))
        return counter;
    if (const auto box = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Gems))
        return box->CoinBoxTarget();
    return SceneUtils::GetRootGameObject("RightTopMarker");
}

}

void GoodsFlights::ShowGemsComet(const Ref<SceneObject>& origin, BalanceHold gems, Callback<> done,
                                 bool showGemBox, Vector2 gemBoxOffset)
{
    // `done` is posted, not called here, so that the caller finishes its own work first.
    if (gems.Gems() < 1)
        return engine::Post(done);
    const auto overlay = CometOverlay::Open(done, showGemBox, showGemBox, gemBoxOffset);
    if (!overlay)
        return;
    overlay->BlockRaycasts();
    CometOverlay::Flight flight = CometOverlay::ToGemBox();
    if (!showGemBox)
        flight.targetObject = GetGemTarget();
    // The overlay is open and blocks touches by now, so it has to be hidden again when there is
    // nowhere to fly to.
    if (!flight.targetObject)
        return OverlaysManager::Instance()->HideOverlay(overlay);
    // 3 gems fly as 3 comets, 250 as 5. Taking the minimum in 64 bits keeps a large amount from
    // overflowing the int.
    flight.numObjects = int(std::min<int64_t>(gems.Gems(), mostComets));
    flight.startObject = origin;
    flight.pathPoints = {{0.6F, 0.6F}};
    flight.flightTime = 1;
    flight.held = gems.TakeAll();
    flight.cometScaleFactor = 1.5F;
    flight.cometScaleTiming = 0.5F;
    flight.cometScaleDelay = 0.5F;
    overlay->FlyComets(std::move(flight));
}

void GoodsFlights::ShowItemComet(const Ref<SceneObject>& origin, const IMSGoodsList& goods,
                                 const Ref<SceneObject>& target, Callback<> done)
{
    PrizeFlight::FlyIcons({.numObjects = mostComets,
                           .startObject = origin,
                           .targetObject = target,
                           .pathPoints = {{0.3F, 0.5F}},
                           .betweenItemsDelay = 0.15F,
                           .cometScaleFactor = 0.5F,
                           .cometScaleTiming = 2},
                          goods, std::move(done));
}

}
