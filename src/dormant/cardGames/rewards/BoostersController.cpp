#include "dormant/cardGames/rewards/BoostersController.h"

#include "cardGames/models/ModelManager.h"

namespace cardGames {

void BoostersController::SortBoostersList()
{
    std::ranges::sort(ModelManager::Instance()->m_boosters, [](const Booster& a, const Booster& b) {
        return a.m_expiry != b.m_expiry ? a.m_expiry < b.m_expiry : a.m_priority > b.m_priority;
    });
}

}
