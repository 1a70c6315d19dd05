#include "cardGames/rewards/CardGameCometManager.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/models/User.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "engine/scene/Members.h"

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
    m_collectiblesView->OnFlyComets.Remove(this, &CardGameCometManager::FlyComets);
    m_collectiblesView->OnCometsTrailExtraActionSet.Remove(this,
                                                           &CardGameCometManager::AddExtraActionOnComplete);
}

void CardGameCometManager::AddExtraActionOnComplete(const std::function<void()>& action)
{
    OnTrailComplete.Add(this, action);
}

void CardGameCometManager::FlyComets(int64_t new_balance, const Ref<SceneObject>& coins_emitter)
{
    if (new_balance < 0)
        return TrailCompleted(); // the server gave none
    // Other coins may arrive while these fly, so the balance is set before the flight.
    auto& player = *ModelManager::Instance()->m_user;
    const int64_t old_balance = player.GetCoins();
    player.SetCoins(new_balance);

    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    const auto text = flight.text_object;
    if (!text || !flight.target_object)
        return TrailCompleted();
    text->SetAmount(old_balance);
    flight.start_object = coins_emitter;
    flight.amount = new_balance - old_balance;
    flight.comet_scale_timing = 0.3F;
    flight.CometsFlightDone = [text, self = Ref(this)] {
        if (text)
            text->SetModelBalance(BalanceCoinTextbox::BalanceType::Coins);
        if (self)
            self->TrailCompleted();
    };
    OverlaysManager::Instance()->ShowCometOverlay()->FlyComets(std::move(flight));
}

void CardGameCometManager::TrailCompleted()
{
    std::exchange(OnTrailComplete, {}).Raise();
}

}
