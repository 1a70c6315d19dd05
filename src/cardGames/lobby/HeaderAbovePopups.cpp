#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Log.h"
#include "engine/ui/Canvas.h"

namespace cardGames {

namespace {

using BalanceType = BalanceCoinTextbox::BalanceType;

// Returns null if there is no such box on the screen.
Ref<SceneObject> BoxOf(BalanceType type)
{
    const auto counter = BalanceCoinTextbox::Shown(type);
    const auto canvas = counter ? counter->Object()->GetAbove<ui::Canvas>() : nullptr;
    return canvas ? canvas->Object() : nullptr;
}

}

void CardGamesPopupManager::SetOnTop(const Ref<SceneObject>& part, bool onTop, const char* name)
{
    if (!part && onTop)
        LogWarning(Format("no lobby {0} canvas found, it might be an error", name));
    if (!part)
        return;
    part->Get<ui::Canvas>()->SetOverrides(onTop);
    if (const auto group = part->Get<ui::CanvasGroup>()) {
        group->SetIgnoresParents(onTop);
        group->SetTakesInput(!onTop);
    }
}

void CardGamesPopupManager::SetCoinBoxOnTop(bool onTop)
{
    SetOnTop(BoxOf(BalanceType::Coins), onTop, "coins box");
}

void CardGamesPopupManager::SetGemOnTop(bool onTop)
{
    SetOnTop(BoxOf(BalanceType::Gems), onTop, "Gems box");
}

void CardGamesPopupManager::SetAvatarContainerOnTop(bool onTop)
{
    SetOnTop(lobbyAvatarContainer, onTop, "AvatarContainer");
}

}
