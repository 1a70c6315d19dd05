/*
 * Starts one flight for the coins and gems and one for each other kind of goods whose target is on
 * the screen. Fly ties them to a shared token, whose release reports the end, and FlyIcons turns
 * one kind into a few comets.
 */
#include "cardGames/rewards/GoodsFlight.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/ItemCometOverlay.h"
#include "engine/core/Jobs.h"

namespace cardGames {

namespace {

constexpr int mostIcons = 3; // of one kind

}

void GoodsFlight::Fly(const Ref<SceneObject>& from, const IMSGoodsList& goods, BalanceHold credited,
                      Callback<> done, const CoinFlight& coins)
{
    // The last flight to end releases it.
    const std::shared_ptr<const void> landed(nullptr, [done](const void*) { engine::Post(done); });
    // The body is empty because the captured copy does the work: a flight keeps the token alive
    // through its callback. The deleter runs although the pointer is null, and the local copy
    // holds it back until all flights are started.
    const auto release = [landed] {};
    coins.Fly(from, std::move(credited), Unowned(release));
    for (const auto& [kind, count] : goods.GetGoodsTypeList()) {
        const auto* place = count > 0 ? Places.Find(kind) : nullptr;
        const Ref<SceneObject> target = place ? (*place)() : nullptr;
        if (target)
            FlyIcons({.num_objects = mostIcons,
                      .start_object = from,
                      .target_object = target,
                      .between_items_delay = 0.15F,
                      .comet_scale_factor = 1.2F,
                      .comet_scale_timing = 0.4F},
                     goods.Entry(kind, 0), Unowned(release));
    }
}

void GoodsFlight::FlyIcons(CometOverlay::Flight flight, const IMSGoodsList& goods, Callback<> done)
{
    const auto leading = goods.GetTypeFromGoods();
    // Under a limit of 3, an amount of 2 sends 2 icons and an amount of 50 sends 3.
    flight.num_objects = int(std::min<int64_t>(goods.GetAmount(), flight.num_objects));
    if (flight.num_objects < 1 || !flight.target_object)
        return engine::Post(done);

    flight.comet_prefab = Template::Find("rewards/ItemComet");
    // The lambda owns a copy of the goods, since it may outlive the caller's list.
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
