/*
 * Orders the shared list of boosters in the model hub in place.
 */
#include "dormant/cardGames/rewards/BoostersController.h"

#include "cardGames/models/ModelManager.h"

namespace cardGames {

void BoostersController::SortBoostersList()
{
    // Expiry 100 with priority 1 comes before expiry 200 with priority 9.
    std::ranges::sort(ModelManager::Instance()->boosters, [](const Booster& a, const Booster& b) {
        return a.expiry != b.expiry ? a.expiry < b.expiry : a.priority > b.priority;
    });
}

}
