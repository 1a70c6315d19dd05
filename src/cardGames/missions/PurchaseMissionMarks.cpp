#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/missions/Mission.h"
#include "cardGames/models/ModelManager.h"

// Offers mark the goods that advance the purchase mission.
namespace cardGames {

namespace {

bool IsPurchaseMissionLive()
{
    const auto mission = ModelManager::Instance()->GetMission(Mission::MissionTypes::PurchaseOnly);
    return mission && !mission->IsExpired() && mission->Status() != MissionStatus::Completed &&
           mission->Status() != MissionStatus::Awarded;
}

}

void IMSPopup::SetUpBC(const std::vector<Ref<SceneObject>>& bcIndicators, bool isBCGoods)
{
    for (const auto& indicator : bcIndicators)
        if (indicator)
            indicator->SetActive(isBCGoods && IsPurchaseMissionLive());
}

void IMSPopup::FollowPurchaseMission(std::function<void()> update)
{
    update();
    if (const auto mission = ModelManager::Instance()->GetMission(Mission::MissionTypes::PurchaseOnly))
        mission->MissionStatusChanges.Add(this, std::move(update));
}

}
