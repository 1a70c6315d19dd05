/*
 * Links a view on which coins are won to the coin flight. While the component is enabled, one
 * event of the view starts a flight and the other queues actions, which run together when the
 * flight reports its end.
 */
#include "cardGames/rewards/CardGameCometManager.h"

#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/PrizeFlight.h"

namespace cardGames {

REGISTER_COMPONENT(CardGameCometManager, m_collectiblesView)

void CardGameCometManager::OnEnabled()
{
    m_collectiblesView->OnFlyComets.Add(this, &CardGameCometManager::FlyComets);
    m_collectiblesView->OnCometsTrailExtraActionSet.Add(this,
                                                        &CardGameCometManager::AddExtraActionOnComplete);
}

void CardGameCometManager::OnDisabled()
{
    // Mirrors OnEnabled pair by pair; a handler left behind would be added a second time at the
    // next enabling.
    m_collectiblesView->OnFlyComets.Remove(this, &CardGameCometManager::FlyComets);
    m_collectiblesView->OnCometsTrailExtraActionSet.Remove(this,
                                                           &CardGameCometManager::AddExtraActionOnComplete);
}

void CardGameCometManager::AddExtraActionOnComplete(const std::function<void()>& action)
{
    m_onTrailComplete.Add(this, action);
}

void CardGameCometManager::FlyComets(int64_t newBalance, const Ref<SceneObject>& coinsEmitter)
{
    PrizeFlight::album.Fly(coinsEmitter, Balances::Set({.coins = newBalance}),
                           {this, &CardGameCometManager::TrailCompleted});
}

void CardGameCometManager::TrailCompleted()
{
    // The list is emptied before it is raised, so each action runs once, and one that is added
    // during the raise waits for the next flight.
    std::exchange(m_onTrailComplete, {}).Raise();
}

}
