#include "rummy/featureHost/GoodsFlights.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/ItemCometOverlay.h"
#include "common/base/SceneUtils.h"
#include "engine/core/Jobs.h"
#include "rummy/featureHost/HostedFeature.h"

namespace rummy {

namespace {

constexpr int mostComets = 5;

Ref<SceneObject> GetGemTarget()
{
    const auto* feature = HostedFeature::OnTop();
    if (feature && feature->gemCometTarget)
        if (const auto target = feature->gemCometTarget())
            return target;
    if (const auto box = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Gems))
        return box->Coin_box_target();
    return SceneUtils::GetRootGameObject("RightTopMarker");
}

// Completes the flight's course, and shows it.
void FlyItems(CometOverlay::Flight flight, const IMSGoodsList& goods, Callback<> done)
{
    const auto leading = goods.GetTypeFromGoods();
    flight.num_objects = int(std::min<int64_t>(goods.GetAmount(), flight.num_objects));
    if (flight.num_objects < 1 || !flight.target_object)
        return engine::Post(done);

    flight.comet_prefab = Template::Find("rewards/ItemComet");
    flight.cometsInstantiated = [leading, goods = std::make_shared<IMSGoodsList>(goods)](const auto& comet) {
        comet->template Get<ItemCometOverlay>()->goodView->Init(goods, leading.type, leading.index, true,
                                                                true);
    };
    if (const auto overlay = OverlaysManager::Instance()->ShowCometOverlay(done, false, false)) {
        overlay->BlockRaycasts();
        overlay->FlyComets(std::move(flight));
    }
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
    FlyItems({.num_objects = mostComets,
              .start_object = origin,
              .target_object = target,
              .path_points = {{0.3F, 0.5F}},
              .between_items_delay = 0.15F,
              .comet_scale_factor = 0.5F,
              .comet_scale_timing = 2},
             goods, std::move(done));
}

void GoodsFlights::ShowItemCometToAvatar(const Ref<SceneObject>& origin, const IMSGoodsList& goods,
                                         Callback<> done)
{
    const auto popups = CardGamesPopupManager::Instance();
    const auto avatar = IsGameSceneActive() ? nullptr : popups->LobbyAvatarContainer;
    if (avatar)
        popups->SetAvatarContainerOnTop(true);
    const auto landed = [done, avatar] {
        if (avatar)
            CardGamesPopupManager::Instance()->SetAvatarContainerOnTop(false);
        done();
    };
    FlyItems({.start_object = origin,
              .target_object = avatar ? avatar : SceneUtils::GetRootGameObject("LeftTopMarker"),
              .path_points = {{-0.6F, 0.6F}},
              .initial_delay = 0.2F,
              .flight_time = 0.75F},
             goods, Unowned(landed));
}

}
