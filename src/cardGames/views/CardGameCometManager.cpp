/*
 * Turns a win of coins into a flight of comets to the lobby's coin box. While enabled, it listens
 * to the collectibles view, which asks for flights and can hand in actions to run after them. The
 * model takes the new balance at once, while the text starts from the old one. The actions run
 * when the flight is done, or right away if none can be shown.
 */
#include "cardGames/views/CardGameCometManager.h"

#include "cardGames/controllers/CardGamesPopupManager.h"
#include "cardGames/controllers/OverlaysManager.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/models/User.h"
#include "cardGames/views/CometOverlay.h"
#include "engine/scene/Members.h"

namespace cardGames::views {

using controllers::CardGamesPopupManager;
using controllers::OverlaysManager;
using engine::Ref;
using engine::SceneObject;

REGISTER_COMPONENT(CardGameCometManager)

void CardGameCometManager::Describe(engine::Members<CardGameCometManager>& members)
{
    members.Field("m_collectiblesView", &CardGameCometManager::m_collectiblesView);
}

void CardGameCometManager::OnEnabled()
{
    m_collectiblesView->OnFlyComets.Add(this, &CardGameCometManager::FlyComets);
    m_collectiblesView->OnCometsTrailExtraActionSet.Add(this,
                                                        &CardGameCometManager::AddExtraActionOnComplete);
}

void CardGameCometManager::OnDisabled()
{
    // Mirrors OnEnabled pair by pair, so that a disabled manager starts no flights and collects no
    // actions.
    m_collectiblesView->OnFlyComets.Remove(this, &CardGameCometManager::FlyComets);
    m_collectiblesView->OnCometsTrailExtraActionSet.Remove(this,
                                                           &CardGameCometManager::AddExtraActionOnComplete);
}

void CardGameCometManager::AddExtraActionOnComplete(const std::function<void()>& action)
{
    // The action waits for the next TrailCompleted and runs once, so it has to be added before the
    // flight it belongs to is done.
    OnTrailComplete.Add(this, action);
}

void CardGameCometManager::FlyComets(int64_t new_balance, const Ref<SceneObject>& coins_emitter)
{
    // Other coins may come while these fly, so the balance is set before and not after.
    auto& player = *models::ModelManager::Instance()->m_user;
    // Must be read before SetCoins, as the text and the amount both start from it: from 1000 to
    // 1250, the text shows 1000 and the flight brings 250.
    const int64_t old_balance = player.GetCoins();
    player.SetCoins(new_balance);

    const auto popups = CardGamesPopupManager::Instance();
    const auto overlays = OverlaysManager::Instance();
    const auto text = popups ? popups->Lobby_coins_balance() : nullptr;
    const auto overlay =
        text && overlays ? overlays->ShowOverlay<CometOverlay>("CometOverlay", true) : nullptr;
    // An overlay exists only if popups and text do, so both are used below without another check.
    // Without one the waiting actions still have to run, or whatever depends on them would never
    // go on.
    if (!overlay)
        return TrailCompleted();
    text->SetAmount(old_balance);
    overlay->FlyComets({
        .comet_prefab = popups->Coins_trails_prefab(),
        .num_objects = 5,
        .start_object = coins_emitter,
        .target_object = popups->Lobby_flight_target(),
        .between_items_delay = 0.15F,
        .flight_time = 0.75F,
        .text_object = text,
        .amount = new_balance - old_balance,
        .animation_controller = popups->Lobby_coins_animator(),
        .comet_scale_factor = 2,
        .comet_scale_timing = 0.3F,
        .comet_scale_delay = 0.3F,
        .CometsFlightDone =
            [text, self = Ref(this)] {
                // Takes the balance from the model and not from new_balance, since another win may
                // have changed it during the flight.
                if (text)
                    text->SetModelBalance(BalanceCoinTextbox::BalanceType::Coins);
                if (self)
                    self->TrailCompleted();
            },
    });
}

void CardGameCometManager::TrailCompleted()
{
    // The event is emptied before it is raised. Each action thus runs once, and one that is added
    // by a running action waits for the next flight.
    std::exchange(OnTrailComplete, {}).Raise();
}

}
