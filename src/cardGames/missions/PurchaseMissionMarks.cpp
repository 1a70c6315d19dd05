/*
 * Shows or hides the purchase mission's mark on an offer, and lets the popup refresh when that
 * mission's status changes. Whether the mark is shown is worked out anew on each SetUpBC call, so
 * an update function that calls it picks up an expired or finished mission.
 */
#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/missions/Mission.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/models/ModelManager.h"

// Offers mark the goods that advance the purchase mission.
namespace cardGames {

namespace {

// Returns null if there is none, or if it has ended.
std::shared_ptr<Mission> LivePurchaseMission()
{
    const auto mission = ModelManager::Instance()->GetMission(Mission::MissionTypes::PurchaseOnly);
    const bool isLive =
        mission && !mission->IsExpired() && !MissionController::IsMissionFinished(mission->Status());
    return isLive ? mission : nullptr;
}

}

void IMSPopup::SetUpBC(const std::vector<Ref<SceneObject>>& bcIndicators, bool isBCGoods)
{
    // Other goods skip the lookup and get a null mission, which switches their indicators off
    // through the same loop.
    const auto mission = isBCGoods ? LivePurchaseMission() : nullptr;
    for (const auto& indicator : bcIndicators) {
        if (!indicator)
            continue;
        indicator->SetActive(mission != nullptr);
        if (const auto image = indicator->GetBelow<ui::Image>(true); image && mission && mission->assetSprite)
            image->SetSprite(mission->assetSprite);
    }
}

void IMSPopup::FollowPurchaseMission(std::function<void()> update)
{
    // Runs once at once for the initial state, and has to come before the move below, which hands
    // the function over to the event.
    update();
    if (const auto mission = ModelManager::Instance()->GetMission(Mission::MissionTypes::PurchaseOnly))
        mission->MissionStatusChanges.Add(this, std::move(update));
}

}
